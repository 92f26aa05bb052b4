using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Battle.Engine.Input;

namespace Ostrel.Balance;

/// <summary>Two players without any plan: each waits for a card drawn at random, then for a moment, and presses it.</summary>
internal sealed class CarefreePlayers(BattleLogic battle, Random random)
{
    private const int LongestPauseMs = 1500;
    private const float FarthestPlace = 5;

    private readonly Hand[] hands = [new(battle.PlayerId), new(battle.EnemyId)];

    /// <summary>Called after each frame.</summary>
    public void Live()
    {
        if (battle.GameOver) return;
        random.Shuffle(hands);
        foreach (var hand in hands)
        {
            var cards = battle.GetBattleModel(hand.Character)!.UnitButtons;
            hand.Next ??= cards[random.Next(cards.Count)];
            if (!hand.Next.Available) continue;
            hand.PressTime ??= battle.PlayTime + random.Next(LongestPauseMs);
            if (battle.PlayTime < hand.PressTime) continue;
            if (battle.Lookup.Stats[hand.Next.Entity] is { EffectOnly: true } or { Placeable: true }) hand.Next.InternalUse(Aim(hand));
            else hand.Next.InternalUse();
            (hand.Next, hand.PressTime) = (null, null);
        }
    }

    /// <summary>A spell at the foremost of those it is meant for, a unit somewhere before the own character.</summary>
    private float Aim(Hand hand)
    {
        var lookup = battle.Lookup;
        var side = lookup.Team[hand.Character];
        var ahead = side == CombatSide.Player ? 1 : -1;
        if (!lookup.Stats[hand.Next!.Entity].EffectOnly) return lookup.Position[hand.Character] + ahead * random.NextSingle() * FarthestPlace;
        var target = lookup.TargetMemory.FirstUnit(lookup.EffectStats[hand.Next.Entity].Friendly ? side : Tools.FlipSide(side));
        return lookup.Position[target] + ahead * (random.NextSingle() - 0.5f);
    }

    private sealed class Hand(int character)
    {
        public int Character => character;

        public IBattleUiButtonModel? Next { get; set; }

        public int? PressTime { get; set; }
    }
}
