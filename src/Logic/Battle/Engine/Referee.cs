using Ostrel.Logic.Battle.Rules;

namespace Ostrel.Logic.Battle.Engine;

/// <summary>Knows the rules of winning, from the local player's side.</summary>
public sealed class Referee(BattleLogic logic, DamageApplicator damage)
{
    private GlobalBattleParams Rules => logic.Lookup.GlobalParams;

    /// <summary>Whether a character's fall is a victory. Where damage counts, the player may fall after doing some.</summary>
    public bool IsWonByFallOf(int character) => character != logic.LocalCharacter || HasDoneCountedDamage();

    /// <summary>In events that count damage or kills, having any is a victory.</summary>
    public bool HasScored() => HasDoneCountedDamage() || Rules.HunterCounter.Enabled && damage.HunterScore > 0;

    /// <summary>Who has won when the time is up: the player above 0, the opponent below 0, nobody at 0.</summary>
    public int GetLead()
    {
        if (!Rules.BattleEggs)
            return HasScored() ? 1 : -1;
        var characters = logic.Lookup.Character;
        return characters[logic.LocalCharacter].Crowns - characters[logic.OpposingCharacter].Crowns;
    }

    /// <summary>The opponent's crowns for a character's lost health: one for each ratio to which it has fallen.</summary>
    public static int CountCrowns(List<float> healthRatios, int health, int fullHealth)
    {
        var crowns = 0;
        foreach (var ratio in healthRatios)
            crowns += health < fullHealth && (float)health / fullHealth <= ratio ? 1 : 0;
        return crowns;
    }

    private bool HasDoneCountedDamage() => Rules.DamageCounter.Enabled && logic.Recording.HasDamage(logic.OpposingCharacter);
}
