using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Battle.Engine.Input;
using Ostrel.Logic.Battle.Rules.Skills;
using static Ostrel.Logic.Battle.Engine.Tools;

namespace Ostrel.Balance;

/// <summary>
/// Does what a good player does: keeps his energy until somebody comes near or it is nearly full, and then sends several at once, those
/// first who are strong against the others on the road, a tank ahead and rangers behind him. Spells wait for a bargain.
/// </summary>
internal sealed class Thinker(BattleLogic battle, int character, Random random) : Person(battle, character, random)
{
    private const float EnoughEnergy = 8;

    /// <summary>Others who are no nearer can wait.</summary>
    private const float Danger = 9;

    /// <summary>Whom a spell strikes must have cost so many times its energy.</summary>
    private const float Bargain = 2;

    /// <summary>What it is worth to slow, freeze, protect or enrage somebody, measured by his end.</summary>
    private const float WorthOfStatus = 0.4f;

    private const float WholeLane = 30;

    /// <summary>Who walks past everybody is never too early.</summary>
    private const string WalksPast = "Express_Delivery";

    private static readonly FilterUnitOnly Units = new();

    private readonly List<int> opponents = [];
    private readonly List<int> friends = [];

    protected override IBattleUiButtonModel? Choose()
    {
        LookAround();
        var cards = Cards.Where(static card => card.Available).ToList();
        if (cards.Find(card => IsSpell(card) && FindSpot(card).Worth >= Bargain * card.Cost) is { } spell) return spell;
        cards.RemoveAll(IsSpell);
        if (cards.Find(card => Lookup.Stats[card.Entity].Perks.Contains(WalksPast)) is { } express) return express;
        var isQuiet = friends.Count == 0 && !opponents.Exists(unit => Math.Abs(Lookup.Position[unit] - Lookup.Position[Character]) < Danger);
        return isQuiet && Lookup.Charging[Character].CurrentCharge < EnoughEnergy ? null : cards.MaxBy(card => Fits(Lookup.Stats[card.Entity].UnitType));
    }

    /// <summary>Those who were under the spell when he chose it may have moved on.</summary>
    protected override float Aim(IBattleUiButtonModel card)
    {
        if (!IsSpell(card)) return base.Aim(card);
        LookAround();
        return FindSpot(card) is { Worth: > 0, Place: var place } ? place : base.Aim(card);
    }

    private void LookAround()
    {
        Lookup.TargetMemory.GetAllTargetsFor(Side, Lookup.Position[Character], WholeLane, Units, opponents);
        Lookup.TargetMemory.GetAllTargetsFor(FlipSide(Side), Lookup.Position[Character], WholeLane, Units, friends);
    }

    private bool IsSpell(IBattleUiButtonModel card) => Lookup.Stats[card.Entity].EffectOnly;

    /// <summary>How well one of this class would do now.</summary>
    private float Fits(UnitTypes type)
    {
        const float tankFirst = 1.5f;
        const float rangerBehind = 1.2f;
        var hasTank = friends.Exists(unit => Lookup.Stats[unit].UnitType == UnitTypes.Tank);
        var place = type == UnitTypes.Tank && !hasTank ? tankFirst : type == UnitTypes.Ranger && hasTank ? rangerBehind : 1;
        return place * opponents.Select(unit => Lookup.Stats[unit].UnitType).Select(other => Strength(type, other) / Strength(other, type)).DefaultIfEmpty(1).Average();
    }

    private float Strength(UnitTypes type, UnitTypes against) => Lookup.GlobalParams.RPSCoefs[type][against];

    /// <summary>The place where a spell does most, and how much energy the others have paid for what it undoes there.</summary>
    private (float Worth, float Place) FindSpot(IBattleUiButtonModel card)
    {
        var spell = Lookup.EffectStats[card.Entity];
        // Who walks will be gone when it strikes.
        var standing = (spell.Friendly ? friends : opponents).FindAll(unit => !Lookup.Moving.Has(unit));
        return standing.Select(center => (Worth: WorthAt(Lookup.Position[center]), Place: Lookup.Position[center])).DefaultIfEmpty().MaxBy(static spot => spot.Worth);

        float WorthAt(float place) => standing.Where(unit => Math.Abs(Lookup.Position[unit] - place) <= spell.Range).Sum(unit => WorthOn(unit, spell));
    }

    private float WorthOn(int unit, EffectStats spell) => Lookup.Stats[unit].Cost * spell.Type switch
    {
        "Lightning" or "FirePillar" or "Meteor" => (float)Math.Min(spell.Power, Lookup.Health[unit]) / Lookup.Stats[unit].Health,
        "Healing" => 1 - (float)Lookup.Health[unit] / Lookup.Stats[unit].Health,
        _ => WorthOfStatus,
    };
}
