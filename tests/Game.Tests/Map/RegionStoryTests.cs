/*
 * Checks RegionStory.Tell, which turns the player's progress and the saved marks of the last
 * battle into what a region shows on arrival. No scene is built for this: the campaign reads the
 * shared user and an in-memory saver, and the tests change those two and ask again. Reach rewrites
 * the progress, Win adds the saved marks of a finished battle to it, and Tell asks about region
 * (1, 1). Expected stories are compared whole, so a change in one value of the record fails the
 * test. xUnit builds a new instance for each test, so no marks are carried over between them.
 */
using Ostrel.Game.Map;
using Ostrel.Game.Tests.Net;
using Ostrel.Game.Tests.Ui;

namespace Ostrel.Game.Tests.Map;

/// <summary>What a region shows when the player comes to it, by every road that leads there.</summary>
[Collection(TestGame.Collection)]
public sealed class RegionStoryTests : IDisposable
{
    private readonly TestUi ui = new();
    private readonly MemorySaver memory = new();
    private readonly User user = TestPlayer.Create(null!);
    private readonly WorldMapUtils campaign;

    public RegionStoryTests()
    {
        campaign = new WorldMapUtils(user, memory);
        // Every test starts as a new player in the first region with nothing won; tests that need
        // more call Reach again, which replaces the list of completed missions.
        Reach(1, 1, 0);
    }

    public void Dispose() => ui.Dispose();

    [Fact]
    public void A_new_player_sees_the_missions_come_and_stands_before_the_first() =>
        Assert.Equal(new RegionStory(true, FinishButtonLook.Hidden, "l01_t01_pve01", null, false), Tell(wasIntroduced: false));

    [Fact]
    public void After_a_win_the_flag_moves_on_and_the_next_battle_opens()
    {
        // Two wins make pve03 the next open mission, so the story names both the mission just won
        // and the one after it.
        Win("l01_t01_pve02", 2);
        Assert.Equal(new RegionStory(false, FinishButtonLook.Hidden, "l01_t01_pve02", "l01_t01_pve03", true, Wakes: "l01_t01_pve02"), Tell());
        // Saving the new selection uses up the finished battle: asked again, the story stands at
        // pve03 with nothing left to move or wake.
        campaign.SaveLastPlayedMissionSelection("l01_t01_pve03");
        Assert.Equal(new RegionStory(false, FinishButtonLook.Hidden, "l01_t01_pve03", null, false), Tell());
    }

    [Fact]
    public void The_last_win_of_a_region_leads_into_the_next()
    {
        Win("l01_t01_pve10", 10);
        Assert.Null(Tell().FlagAt);
        // Reach leaves the saver alone, so the marks of the win at pve10 survive the step into
        // region 2. Only this pair, an old win and a new region, makes region 1 the one just won.
        Reach(1, 2, 0);
        Assert.Equal(new LeagueTierPair(1, 1), campaign.GetRegionJustWon());
        Assert.Equal(new RegionStory(false, FinishButtonLook.Hidden, "l01_t01_pve10", null, false, Wakes: "l01_t01_pve10", LeadsOn: true), Tell());
        Assert.Equal(
            new RegionStory(true, FinishButtonLook.Hidden, "l01_t01_pve10", "l01_t02_pvp01", true),
            RegionStory.Tell(campaign, new(1, 2), wasIntroduced: false, missionsRepeat: false));
        // Once a mission of the new region is selected, the win no longer counts as fresh and the
        // way into region 2 is not shown again.
        campaign.SaveLastPlayedMissionSelection("l01_t02_pvp01");
        Assert.Null(campaign.GetRegionJustWon());
    }

    [Fact]
    public void The_portal_waits_opens_once_and_is_gone_when_the_chapter_is_finished()
    {
        // Nine wins in the fourth region leave the portal locked and the tenth starts its
        // unlocking. The look stays at Unlocking until the animation is saved as played, and a
        // finished league hides the button altogether.
        Reach(1, 4, 9);
        Assert.Equal(FinishButtonLook.Locked, Portal());
        Win("l01_t04_pve10", 10);
        Assert.Equal(FinishButtonLook.Unlocking, Portal());
        Assert.Null(RegionStory.Tell(campaign, new(1, 4), wasIntroduced: true, missionsRepeat: false).FlagAt);
        campaign.SavePlayedUnlockFinishButtonAnimation();
        Assert.Equal(FinishButtonLook.Unlocked, Portal());
        user.Progress.LeaguesFinished = 1;
        Assert.Equal(FinishButtonLook.Hidden, Portal());

        FinishButtonLook Portal() => RegionStory.Tell(campaign, new(1, 4), wasIntroduced: true, missionsRepeat: false).FinishButton;
    }

    [Fact]
    public void After_a_lost_battle_nothing_moves()
    {
        Reach(1, 1, 4);
        // Only the selection is saved, as no battle was finished; with four wins the fifth mission
        // is both the selected and the next one, so there is nowhere to move.
        campaign.SaveLastSelectedMission("l01_t01_pvp05");
        Assert.Equal(new RegionStory(false, FinishButtonLook.Hidden, "l01_t01_pvp05", null, false), Tell());
    }

    [Fact]
    public void Where_missions_can_be_played_again_the_flag_stays_where_the_player_put_it()
    {
        Reach(1, 1, 4);
        // Mission 2 lies behind the four wins. With missionsRepeat the selection is kept all the
        // same and is not pushed forward to the fifth mission.
        campaign.SaveLastSelectedMission("l01_t01_pve02");
        Assert.Equal("l01_t01_pve02", RegionStory.Tell(campaign, new(1, 1), wasIntroduced: true, missionsRepeat: true).FlagAt);
    }

    /// <summary>
    /// Where there is no way on, a region is its own neighbour. Three wins in region (1, 1) still
    /// give (1, 1) as the next and four give (1, 2); (1, 4) leads over to (2, 1), and (5, 2) has
    /// nothing after it.
    /// </summary>
    [Theory]
    [InlineData(3, 1, 1, 1, 1, 1, 1)]
    [InlineData(4, 1, 1, 1, 2, 1, 1)]
    [InlineData(4, 1, 4, 2, 1, 1, 3)]
    [InlineData(4, 2, 1, 2, 2, 1, 4)]
    [InlineData(4, 5, 2, 5, 2, 5, 1)]
    public void Regions_follow_each_other_through_all_chapters(int won, int league, int tier, int nextLeague, int nextTier, int previousLeague, int previousTier)
    {
        Reach(1, 1, won);
        Assert.Equal(new LeagueTierPair(nextLeague, nextTier), campaign.GetNeigbourRegion(league, tier, next: true));
        Assert.Equal(new LeagueTierPair(previousLeague, previousTier), campaign.GetNeigbourRegion(league, tier, next: false));
    }

    private RegionStory Tell(bool wasIntroduced = true) => RegionStory.Tell(campaign, new(1, 1), wasIntroduced, missionsRepeat: false);

    /// <summary>The player has won so many missions of the main path in this region, and all before it.</summary>
    private void Reach(int league, int tier, int won)
    {
        (user.Progress.MapLeague, user.Progress.MapRegion) = (league, tier);
        // Only missions of the main path count as wins here, and the sorted order matters, because
        // Take(won) picks the first ones of the region.
        var main = campaign.GetSortedMissions().Where(static mission => mission.League > 0 && WorldMapUtils.IsMainMission(mission.MissionType)).ToList();
        // Tuples compare by league first and then by tier, so for (2, 1) all of league 1 comes
        // before. Reach(1, 2, 0) therefore completes the whole main path of region 1 and nothing
        // of region 2.
        user.Progress.CompletedMissions =
        [
            .. main.Where(mission => (mission.League, mission.Tier).CompareTo((league, tier)) < 0)
                .Concat(main.Where(mission => (mission.League, mission.Tier) == (league, tier)).Take(won))
                .Select(static mission => mission.Id),
        ];
    }

    private void Win(string mission, int won)
    {
        // The count of wins includes this mission, so the number has to fit the name: pve02 goes
        // with 2. Reach also moves the player to the mission's own region.
        var region = campaign.GetLeagueTierPairForMissionId(mission);
        Reach(region.LeagueIndex, region.TierIndex, won);
        campaign.SaveLastSelectedMission(mission);
        memory.Save(WorldMapDef.KEY_LAST_FINISHED_MISSION, mission);
    }
}
