using Ostrel.Game.Ui.Events;

namespace Ostrel.Game.Ui.Home.Landing;

/// <summary>What the home screen offers: the events, the arena and the chapters of the campaign.</summary>
public sealed record LandingModel(IReadOnlyList<EventModel> Events, LandingModel.ArenaModel Arena, IReadOnlyList<LandingModel.LeagueModel> Leagues)
{
    public static LandingModel Load()
    {
        var campaign = Root.User.Campaign;
        return new LandingModel(
            LoadEvents(),
            new ArenaModel(Root.User.IsArenaUnlocked, Root.User.GetTrophies(Root.User.MainArena)),
            [.. Enumerable.Range(1, Root.User.Data.MapProgress.Count).Select(league => LoadLeague(campaign, league))]);
    }

    public static List<EventModel> LoadEvents() => EventModelFactory.CreateEventModels(
        ActiveLiveOpsEvent.Statuses.WAITING, ActiveLiveOpsEvent.Statuses.CLOSING, ActiveLiveOpsEvent.Statuses.ONGOING, ActiveLiveOpsEvent.Statuses.READY);

    /// <summary>The name of a chapter; chapters count from 0 here.</summary>
    public static string GetNameForTheLeague(int index) => Root.User.Data.MapLeagueRewards[index].Name is { Length: > 0 } key
        ? Root.Instance.Text.GetText(key)
        : Root.Instance.Text.GetText("STR_MAP_CHAPTER", "value", $"{index + 1}");

    private static LeagueModel LoadLeague(Campaign campaign, int league)
    {
        var missions = campaign.GetSortedMissions(league);
        return new LeagueModel(league, GetNameForTheLeague(league - 1), Root.User.Data.MapLeagueRewards[league - 1].Icon ?? "")
        {
            FinishedMission = missions.Count(static mission => Root.User.IsMissionFinished(mission.Id)),
            EndMission = missions.Count,
            Unlocked = campaign.IsLeagueUnlocked(league),
            Finished = campaign.IsLeagueFinished(league),
        };
    }

    /// <summary>The events are followed no longer.</summary>
    public void Release()
    {
        foreach (var liveEvent in Events) liveEvent.Release();
    }

    public sealed record ArenaModel(bool Unlocked, int Trophies);

    public sealed record LeagueModel(int League, string Name, string ImageName)
    {
        public string Id => $"{League}";

        /// <summary>How many missions of the chapter are won, and how many it has.</summary>
        public int FinishedMission { get; init; }

        public int EndMission { get; init; }

        public bool Unlocked { get; init; }

        public bool Finished { get; init; }

        /// <summary>The chapter in which the player is.</summary>
        public bool IsActive => Unlocked && !Finished;
    }
}
