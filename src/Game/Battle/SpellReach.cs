using Ostrel.Game.Battle.Figures;
using Ostrel.Logic.Battle.Engine.Components;

namespace Ostrel.Game.Battle;

/// <summary>
/// Shows whom a spell would hit while the player chooses its place: they stand in the light, and the ring is grey where there is nobody.
/// Some spells strike a second later, when quick ones have walked on.
/// </summary>
/// <param name="session">The battle.</param>
/// <param name="spell">What is thrown.</param>
/// <param name="range">Its reach to either side, in units of the battlefield.</param>
internal sealed class SpellReach(IBattleSession session, EffectStats spell, float range)
{
    private readonly List<SceneObject> marks = [];

    /// <summary>Null for a card that needs nobody there: it calls somebody, or waits on the ground.</summary>
    /// <param name="session">The battle.</param>
    /// <param name="button">The card.</param>
    public static SpellReach? Of(IBattleSession session, int button)
    {
        var lookup = session.BattleLogic.Lookup;
        return lookup.EffectStats.Has(button) && lookup.EffectStats[button] is { Positional: false, Type: not EffectStats.SUMMON_UNIT, Range: > 0 } spell
            ? new SpellReach(session, spell, spell.Range * lookup.Logic.LogicToVisualScale)
            : null;
    }

    /// <summary>Units only: no spell hurts a leader.</summary>
    public bool IsAnybodyAt(float x) => At(x).Any();

    public void Show(float x)
    {
        var shown = 0;
        foreach (var figure in At(x))
        {
            if (shown == marks.Count) marks.Add(Root.Instance.Res.Instantiate(Paths.EffectDir + "SpellTarget"));
            marks[shown].ActiveSelf = true;
            marks[shown++].Transform.Position = figure.Transform.Position;
        }

        foreach (var mark in marks.Skip(shown)) mark.ActiveSelf = false;
    }

    public void Hide()
    {
        foreach (var mark in marks.Where(static mark => mark.Alive())) mark.Destroy();
        marks.Clear();
    }

    private IEnumerable<Visual> At(float x) => session.BattleVisual.Manager.VisualEntities.Where(figure =>
        figure is { Type: Visual.VisType.Unit, Health: > 0 } && figure.Side == (spell.Friendly ? CombatSide.Player : CombatSide.Enemy) && MathF.Abs(session.BattleLogic.ForeseePlace(figure.Id, spell) - x) <= range);
}
