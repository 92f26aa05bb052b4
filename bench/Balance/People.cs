using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Battle.Engine.Input;
using Ostrel.Logic.Battle.Engine.Opponents;
using Ostrel.Logic.Battle.Rules.Skills;

namespace Ostrel.Balance;

/// <summary>Somebody at one side of a battle, who presses one card at a time and needs a moment for it.</summary>
internal abstract class Person(BattleLogic battle, int character, Random random)
{
    private const int LongestPauseMs = 1500;
    private const float FarthestPlace = 5;

    private IBattleUiButtonModel? next;
    private int pressTime;

    protected Random Random => random;

    protected ComponentLookup Lookup => battle.Lookup;

    protected int Character => character;

    protected CombatSide Side => Lookup.Team[character];

    protected IReadOnlyList<IBattleUiButtonModel> Cards => battle.GetBattleModel(character)!.UnitButtons;

    /// <summary>Called after each frame.</summary>
    public void Live()
    {
        if (battle.GameOver) return;
        if (next is null)
        {
            if (Choose() is not { Available: true } chosen) return;
            (next, pressTime) = (chosen, battle.PlayTime + random.Next(LongestPauseMs));
        }

        if (battle.PlayTime < pressTime) return;
        if (next.Available && Lookup.Stats[next.Entity] is { EffectOnly: true } or { Placeable: true }) next.InternalUse(Aim(next));
        else if (next.Available) next.InternalUse();
        next = null;
        HasPressed();
    }

    /// <summary>The card that he wants to play. As long as it is not ready he is asked again.</summary>
    protected abstract IBattleUiButtonModel? Choose();

    protected virtual void HasPressed()
    {
    }

    /// <summary>A spell at the foremost of those it is meant for, a unit somewhere before the own character.</summary>
    protected virtual float Aim(IBattleUiButtonModel card)
    {
        var ahead = Side == CombatSide.Player ? 1 : -1;
        if (!Lookup.Stats[card.Entity].EffectOnly) return Lookup.Position[character] + ahead * random.NextSingle() * FarthestPlace;
        var target = Lookup.TargetMemory.FirstUnit(Lookup.EffectStats[card.Entity].Friendly ? Side : Tools.FlipSide(Side));
        return Lookup.Position[target] + ahead * (random.NextSingle() - 0.5f);
    }
}

/// <summary>Without any plan: waits for a card drawn at random.</summary>
internal sealed class CarefreePerson(BattleLogic battle, int character, Random random) : Person(battle, character, random)
{
    private IBattleUiButtonModel? drawn;

    protected override IBattleUiButtonModel Choose() => drawn ??= Cards[Random.Next(Cards.Count)];

    protected override void HasPressed() => drawn = null;
}

/// <summary>Presses the keys in turn, whichever can be pressed.</summary>
internal sealed class KeyPresser(BattleLogic battle, int character, Random random) : Person(battle, character, random)
{
    private int pressed;

    protected override IBattleUiButtonModel? Choose()
    {
        for (var i = 0; i < Cards.Count; i++)
        {
            if (Cards[(pressed + i) % Cards.Count] is { Available: true } card)
            {
                pressed = (pressed + i + 1) % Cards.Count;
                return card;
            }
        }

        return null;
    }
}

/// <summary>
/// Does what the lessons teach: keeps his energy while the road is quiet, throws a spell only where it pays, looks how near the danger
/// is, and sends fighters against rangers, rangers against tanks and tanks against fighters.
/// </summary>
internal sealed class Thinker(BattleLogic battle, int character, Random random) : Person(battle, character, random)
{
    private const float WholeLane = 30;
    private const float NearlyFull = 9;

    /// <summary>As near to the own character as this nobody waits for a better card.</summary>
    private const float Danger = 7;

    /// <summary>What a spell must do, as the computer reckons it.</summary>
    private const float WorthASpell = 1.1f;

    private static readonly FilterUnitOnly Units = new();

    private readonly Dictionary<int, PlacementEvaluator> aims = [];
    private readonly List<int> foes = [];
    private readonly List<int> friends = [];

    protected override IBattleUiButtonModel? Choose()
    {
        Lookup.TargetMemory.GetAllTargetsFor(Side, 0, WholeLane, Units, foes);
        Lookup.TargetMemory.GetAllTargetsFor(Tools.FlipSide(Side), 0, WholeLane, Units, friends);
        var ready = Cards.Where(card => card.Available).ToList();
        var spell = ready.Where(card => Lookup.Stats[card.Entity].EffectOnly).Select(card => (Card: card, Worth: Weigh(card)))
            .Where(choice => choice.Worth >= WorthASpell).OrderByDescending(choice => choice.Worth).FirstOrDefault().Card;
        if (spell is not null) return spell;

        var isFull = Lookup.Charging[Character].CurrentCharge >= NearlyFull;
        var nearest = foes.Select(foe => MathF.Abs(Lookup.Position[foe] - Lookup.Position[Character])).DefaultIfEmpty(WholeLane).Min();
        if (!isFull && (foes.Count == 0 || nearest > Danger && Strength(friends) > Strength(foes))) return null;
        return ready.Where(card => !Lookup.Stats[card.Entity].EffectOnly).OrderByDescending(card => Value(card, nearest)).FirstOrDefault();
    }

    protected override float Aim(IBattleUiButtonModel card) => Weigh(card) > 0 ? aims[card.Entity].BestPosition : base.Aim(card);

    private float Weigh(IBattleUiButtonModel card)
    {
        if (!aims.TryGetValue(card.Entity, out var aim)) aims[card.Entity] = aim = new(Lookup, card.Entity, Battles.LaneLength);
        aim.Evaluate(!Lookup.Stats[card.Entity].EffectOnly ? [.. foes.Concat(friends).OrderBy(unit => Lookup.Position[unit])] : Lookup.EffectStats[card.Entity].Friendly ? friends : foes);
        return aim.Weight;
    }

    private float Strength(List<int> units) => units.Sum(unit => Lookup.Stats[unit].Cost * (float)Lookup.Health[unit] / Lookup.Stats[unit].Health);

    private float Value(IBattleUiButtonModel card, float nearest)
    {
        var stats = Lookup.Stats[card.Entity];
        var value = (float)stats.Cost;
        if (foes.Count > 0) value += 4f * foes.Count(foe => Beats(stats.UnitType, Lookup.Stats[foe].UnitType)) / foes.Count;
        if (stats.UnitType == UnitTypes.Tank && !friends.Exists(friend => Lookup.Stats[friend].UnitType == UnitTypes.Tank)) value += 1;
        // Whoever is at the door is stopped now, by somebody who does not shoot from behind it.
        if (nearest < Danger && stats.Ranged) value -= 1;
        return value;
    }

    private static bool Beats(UnitTypes one, UnitTypes other) => (one, other) is
        (UnitTypes.Fighter, UnitTypes.Ranger) or (UnitTypes.Ranger, UnitTypes.Tank) or (UnitTypes.Tank, UnitTypes.Fighter);
}
