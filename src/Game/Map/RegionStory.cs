namespace Ostrel.Game.Map;

/// <summary>The portal at the end of a chapter, as a region shows it.</summary>
public enum FinishButtonLook
{
    /// <summary>This is not the last region, or the player has been through it.</summary>
    Hidden,
    Locked,

    /// <summary>The chapter is won, and the player sees it for the first time.</summary>
    Unlocking,
    Unlocked,
}

/// <summary>
/// What happens on a region once it stands. It is decided in one go, from the player's progress and what this device
/// remembers, and then played in this order.
/// </summary>
/// <param name="IsIntroduced">The player is here for the first time: the missions pop up one by one.</param>
/// <param name="FinishButton">How the portal ends up.</param>
/// <param name="FlagAt">The mission with the player's flag, from the first; null: the flag is elsewhere.</param>
/// <param name="Unlocks">The battle just won has unlocked this mission: the flag moves on to it.</param>
/// <param name="StartsBattle">Then its battle opens by itself, unless someone has called that off.</param>
/// <param name="Wakes">The mission that was just won here: its lights go on.</param>
/// <param name="LeadsOn">It was the last one of the region: the map goes on to the next.</param>
public sealed record RegionStory(bool IsIntroduced, FinishButtonLook FinishButton, string? FlagAt, string? Unlocks, bool StartsBattle, string? Wakes = null, bool LeadsOn = false)
{
    /// <param name="campaign">The player's progress and memory.</param>
    /// <param name="region">The region that is shown.</param>
    /// <param name="wasIntroduced">Whether the player has seen it.</param>
    /// <param name="missionsRepeat">Whether won missions can be played again.</param>
    public static RegionStory Tell(WorldMapUtils campaign, LeagueTierPair region, bool wasIntroduced, bool missionsRepeat)
    {
        var (won, next) = (campaign.GetLastFinishedMissionId(), campaign.GetLastUnlockedMainPathMissionId());
        var unlocks = next is not null
            && campaign.GetLastPlayedMissionSelection() != next
            && campaign.IsMissionSubsequent(won, next)
            && campaign.GetLeagueTierPairForMissionId(next) == region;
        var (leadsOn, finishButton) = (campaign.GetRegionJustWon() == region, FinishButtonOf(campaign, region));
        return new RegionStory(
            !wasIntroduced,
            finishButton,
            unlocks || leadsOn || missionsRepeat ? campaign.GetLastSelectedMissionId() : next,
            unlocks ? next : null,
            unlocks && next != Globals.FirstMissionId,
            campaign.ExistsMissionDefinition(won) && campaign.GetLeagueTierPairForMissionId(won!) == region && (unlocks || leadsOn || finishButton == FinishButtonLook.Unlocking) ? won : null,
            leadsOn);
    }

    private static FinishButtonLook FinishButtonOf(WorldMapUtils campaign, LeagueTierPair region)
    {
        var league = region.LeagueIndex;
        if (region != campaign.GetLastRegion(league) || campaign.IsLeagueFinished(league)) return FinishButtonLook.Hidden;
        if (!campaign.CanFinishLeague(league)) return FinishButtonLook.Locked;
        return campaign.WasUnlockFinishButtonAnimationPlayed() ? FinishButtonLook.Unlocked : FinishButtonLook.Unlocking;
    }
}
