namespace Ostrel.Logic.Player;

/// <summary>The rule on team size: more cards fight while random decks are on.</summary>
public static class RandomDeckSwitcher
{
    private const int TeamSize = 8;

    /// <summary>The text for a player whose team is refused.</summary>
    public const string RefusalText = "STR_TEAM_SIZE_RESTRICTION_8";

    /// <summary>How many slots a team has.</summary>
    public static int TeamSizeIn(IData data) => data.RandomDecks.Enabled ? TeamSize : CardTeams.MaxInTeam;

    /// <summary>
    /// Whether the player may fight: who owns enough cards must bring a full team. The slots on screen count in place of
    /// the stored team when given.
    /// </summary>
    public static bool MeetsCardRequirements(IUser user, int? filledSlots = null)
    {
        if (!user.Data.RandomDecks.Enabled || user.Cards.Count < TeamSize) return true;
        return (filledSlots ?? user.GetTeam(user.Teams.CurrentTeam).Count(card => card is not null)) >= TeamSize;
    }
}
