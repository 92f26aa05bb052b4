namespace Ostrel.Game.Ui.Results;

/// <summary>What would help the player to win the next time.</summary>
public enum LoseHint
{
    /// <summary>The shop has something for nothing.</summary>
    FreeStuff,

    /// <summary>A card of the team can rise.</summary>
    PartyLvlUp,

    /// <summary>So can one that is not in the team.</summary>
    InventoryLvlUp,
    Arena,

    /// <summary>More cards, which the shop has too.</summary>
    Grind,
}

/// <summary>Chooses the hint that is shown after a defeat.</summary>
/// <param name="user">The player.</param>
public sealed class LoseHints(IUser user)
{
    public bool IsArenaOpen { get; } = user.IsArenaUnlocked;

    public bool HasCardToLevelUp { get; } = user.HasHeroReadyToLevelUp(currentTeamOnly: false);

    /// <summary>The weakest card of the team that can rise now, the price included.</summary>
    public CardInfo? ReadyCard { get; } = user.GetTeam(user.Teams.CurrentTeam).OfType<CardInfo>()
        .Where(card => card.CanRise && card.NextLevelUpCost <= user.SoftCurrency).MinBy(static card => card.Level);

    /// <param name="isFreeItemReady">In the shop.</param>
    /// <param name="isArenaFight">The battle was lost in the arena.</param>
    /// <param name="random">Decides where several hints fit.</param>
    public LoseHint Choose(bool isFreeItemReady, bool isArenaFight, Random random)
    {
        if (isFreeItemReady) return LoseHint.FreeStuff;
        if (user.HasHeroReadyToLevelUp(currentTeamOnly: true)) return LoseHint.PartyLvlUp;
        var hints = new List<LoseHint> { LoseHint.Grind };
        if (HasCardToLevelUp) hints.Add(LoseHint.InventoryLvlUp);
        if (IsArenaOpen && !isArenaFight) hints.Add(LoseHint.Arena);
        return hints[random.Next(hints.Count)];
    }

    public static string TextOf(LoseHint hint) => hint switch
    {
        LoseHint.FreeStuff => "STR_LOSE_HINT_FREESTUFF",
        LoseHint.PartyLvlUp => "STR_LOSE_HINT_LEVELUP",
        LoseHint.InventoryLvlUp => "STR_LOSE_HINT_CHANGEHERO",
        LoseHint.Arena => "STR_LOSE_HINT_ARENA",
        _ => "STR_LOSE_HINT_GRIND",
    };
}
