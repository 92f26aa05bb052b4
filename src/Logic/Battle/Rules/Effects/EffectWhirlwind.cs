/*
 * Pushes opposing units along the lane. An update that finds no movement on the effect only starts
 * one; otherwise it takes the stretch covered since the last update and carries the units found
 * there to its front edge. Either way the position is stored as progress, from which the next
 * update measures its stretch. Only the duration ends the effect.
 */
using Ostrel.Logic.Battle.Rules.Processors;

namespace Ostrel.Logic.Battle.Rules.Effects;

/// <summary>A hurricane that moves on and carries the enemy units it meets in front of it. Its progress is where it was at
/// the end of the last step, in thousandths.</summary>
public sealed class EffectWhirlwind(ComponentLookup lookup, MovingProcessor moving) : EffectLogic(lookup)
{
    private const float Reach = 20;
    private const float Width = 0.2f;
    private const int CarriedCooldown = 500;

    public override (float Behind, float Ahead) ReachOf(EffectStats stats) =>
        (Width, Math.Min(Reach, Lookup.GlobalParams.HurricaneSpeed * stats.Duration));

    public override void Update(IRunContext context, int effect)
    {
        var side = Lookup.Team[effect];
        var position = Lookup.Position[effect];
        if (Lookup.Moving.Has(effect))
        {
            Carry(effect, ProgressOf(effect) / 1000f, position);
        }
        else
        {
            var speed = Lane.Direction(side) * Lookup.GlobalParams.HurricaneSpeed;
            Lookup.Moving.AddComponent(effect, new(speed, Lane.Ahead(side, position, Reach)));
        }
        Lookup.EffectProgress.SetProgress(effect, (int)(position * 1000));
        Lookup.EffectForwarder.BroadcastEffectMovement(effect, position, Lookup.EffectStats[effect]);
    }

    /// <summary>
    /// Searches Width beyond both ends, so a unit dropped ahead is met again on the next step. For
    /// the player's side, 4 to 5 searches 3.8 to 5.2 and drops at 5.2; the next step, to 6,
    /// searches from 4.8.
    /// </summary>
    private void Carry(int effect, float from, float to)
    {
        var side = Lookup.Team[effect];
        Lookup.TargetMemory.GetAllTargets(
            side, Math.Min(from, to) - Width, Math.Max(from, to) + Width, UnitsOnly, Found);
        // The side is flipped because the units being placed are opponents of the effect.
        var dropPoint = moving.TrimBattleRange(Lane.Ahead(side, to, Width), Tools.FlipSide(side));
        foreach (var unit in Found)
        {
            if (Lookup.Stats[unit].Perks.Contains(Builder.Unmovable)) continue;
            Lookup.Cooldown.AddOrUpdateCooldown(unit, CarriedCooldown);
            Lookup.Moving.Drop(unit);
            Lookup.Position[unit] = dropPoint;
        }
    }

    public override bool IsFinished(IRunContext context, int effect) =>
        IsPast(context, effect, Lookup.EffectStats[effect].Duration);
}
