using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Battle.Engine.Input;

namespace Ostrel.Balance;

/// <summary>Somebody at one side of a battle, who presses one card at a time and needs a moment for it.</summary>
internal abstract class Person(BattleLogic battle, int character, Random random)
{
    private const int LongestPauseMs = 1500;
    private const float FarthestPlace = 5;

    private IBattleUiButtonModel? next;
    private int pressTime;

    protected BattleLogic Battle => battle;

    protected Random Random => random;

    protected ComponentLookup Lookup => battle.Lookup;

    protected int Character => character;

    protected CombatSide Side => Lookup.Team[character];

    protected IReadOnlyList<IBattleUiButtonModel> Cards => battle.GetBattleModel(character)!.UnitButtons;

    /// <summary>Called after each frame.</summary>
    public virtual void Live()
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
