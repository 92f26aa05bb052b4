/*
 * Covers the leagues of the arena: progress within a league, the reward for the next, league
 * quests, the leaderboard and the celebration of a new league. The constructor enters a user over
 * a SilentLine and finishes the manager's setup, after which each test opens the window it needs.
 * Requests wait on the line until they are answered, so an empty line proves that nothing more was
 * asked. Windows build their contents as the driver runs, which is why most checks follow a step
 * or a wait.
 */
using Ostrel.Game.Ui.Arena.Chests;
using Ostrel.Game.Ui.Arena.Leaderboard;
using Ostrel.Game.Ui.Arena.Leagues;
using Ostrel.Game.Ui.Cards;
using Ostrel.Game.Ui.Friends;
using Ostrel.Game.Ui.Home.Quests;
using Ostrel.Game.Ui.Rankings;
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Tests.Ui.Arena;

[Collection(TestGame.Collection)]
public sealed class LeagueTests : IDisposable
{
    private readonly TestUi ui = new();
    private readonly SilentLine line = new();
    private readonly User user;

    public LeagueTests()
    {
        user = ui.Enter(line, ("Knight1", 1, 0));
        ui.Manager.DoPostInit();
    }

    public void Dispose() => ui.Dispose();

    /// <summary>
    /// From 100 to 299 a league is 200 trophies wide and the next begins at 300. So 150 gives 50 /
    /// 200 = 0.25, while 101 would give 0.005 and is raised to 0.05 to be visible. Below the start
    /// the bar is empty and beyond the end it is full. The last league has nothing after it: no
    /// number is needed and the bar is full.
    /// </summary>
    [Theory]
    [InlineData(100, 100, 299, 0, 300)]
    [InlineData(101, 100, 299, 0.05f, 300)]
    [InlineData(150, 100, 299, 0.25f, 300)]
    [InlineData(90, 100, 299, 0, 300)]
    [InlineData(350, 100, 299, 1, 300)]
    [InlineData(1950, 1900, 1_000_000, 1, null)]
    public void The_bar_shows_the_way_through_a_league(int trophies, int start, int end, float part, int? needed) =>
        Assert.Equal(new LeagueProgress(trophies, needed, part), LeagueProgress.Of(trophies, new LeagueDefinition { Start = start, End = end }));

    [Fact]
    public void The_way_to_the_next_league_shows_the_card_that_waits_there()
    {
        var league = user.GetLeagueDefinition(Globals.FIRST_ARENA, 1)!;
        // The window counts leagues from 1 and the definitions from 0, so league 2 belongs to
        // index 1.
        var reward = LeagueWindow.Open(2)!.reward;
        ui.Driver.Step();
        Assert.Equal(($"x{league.LeagueVictoryCardAmount}", league.LeagueVictoryCard), (reward.rewardCardCounter.Text, reward.Object.InChildren<CardController>()!.Id));
        reward.Init((null, null));
        Assert.False(reward.Object.ActiveSelf);
        // Inactive children are searched too, since a card that was merely hidden with its parent
        // would otherwise be missed.
        Assert.Null(reward.Object.InChildren<CardController>(includeInactive: true));
    }

    [Fact]
    public void Leagues_that_the_player_has_reached_hang_out_their_quests_and_pay_them()
    {
        var quests = user.QuestProgress;
        quests.Claimed.Add("PvpQuestArenaLeague01Easy");
        quests.Progress.Add(new QuestProgress.ProgressData { Id = "PvpQuestArenaLeague01Normal", TaskProgress = [10] });
        quests.Progress.Add(new QuestProgress.ProgressData { Id = "PvpQuestArenaLeague02Easy", TaskProgress = [1] });
        quests.Progress.Add(new QuestProgress.ProgressData { Id = "Main_First", TaskProgress = [1] });
        // Of the league quests only League01Normal counts as completed: League01Easy is already
        // claimed, and League02Easy stands at 1 of 3.
        Assert.Equal((1, 1), (user.GetCompletedLeagueQuestsCount(), user.GetCompletedQuestsCount()));

        var window = LeagueList.Open(1)!;
        ui.Driver.Wait(0.5f);
        Assert.Equal(["League01Easy tick", "League01Normal claim", "League02Easy 1/3"], Tickets());
        ui.Driver.Tap("BtnClaim_1");
        line.Answer<ClaimQuestRewardRequest>(new ClaimQuestRewardResponse());
        // The answer alone does not move the quest, so the test does what the server's update
        // would: it takes League01Normal, first in the progress list, over to the claimed ones.
        // The event then makes the tickets show it, without another frame.
        quests.Progress.RemoveAt(0);
        quests.Claimed.Add("PvpQuestArenaLeague01Normal");
        user.Events.FireQuestProgressUpdated();
        Assert.Equal(["League01Easy tick", "League01Normal tick", "League02Easy 1/3"], Tickets());

        // Describes each ticket by what it shows, a tick before a claim button and that before the
        // progress, with the common start of the quest's id cut off.
        IEnumerable<string> Tickets() => window.Object.AllInChildren<QuestItem>().Select(static ticket =>
            $"{ticket.QProgress.Def.Id["PvpQuestArena".Length..]} {(ticket.imgTick.IsActive ? "tick" : ticket.BtnClaim.Object.IsActive ? "claim" : ticket.lblProgress.Text)}");
    }

    [Fact]
    public void A_press_on_the_emblem_of_a_league_shows_its_chests()
    {
        LeagueList.Open(1);
        ui.Driver.Wait(0.5f);
        // The emblem is picked by its picture, so the order of the list does not matter. Picture
        // league_2 belongs to index 1, which the title below is made from.
        ui.Stage.FindAll<ArenaCardController>().First(static emblem => emblem.View.ArenaImg.Sprite!.Name == "league_2").Get<Engine.Ui.Button>()!.Click();
        Assert.Equal(TextUtils.GetLeagueTitle(1), ui.Stage.Find<ChestDropsWindow>()!.leagueNumber.Text);
    }

    [Fact]
    public void The_leaderboard_opens_at_the_player_and_asks_once_for_each_other_league()
    {
        user.LeagueIndexes[Globals.FIRST_ARENA] = 2;
        var own = Somebody(user.Id, 300);
        var window = LeaderboardWindow.Open(new GetLeaderboardResponse { Records = [Somebody("a", 400), own], PlayersPosition = 2 })!;
        ui.Driver.Wait(0.5f);
        // Friends have the band with a negative league, and it is missing until the answer about
        // them arrives.
        Assert.DoesNotContain(Rows(), static row => row.Band is LeagueBand { League: < 0 });
        line.Answer<FindFacebookFriendsRequest>(new FindFacebookFriendsResponse { Friends = [new UserInfo { Key = "friend", Name = "Pim" }] });
        // The records of the player's own league came with Open, so no request for them may
        // follow.
        Assert.True(line.IsEmpty);
        // Each record here has Position 1, so the 2 can only come from PlayersPosition.
        Assert.EndsWith(" 2", window.rankText.Text, StringComparison.Ordinal);
        Assert.Contains(Rows(), static row => row.Entry is { IsOwn: true });
        Assert.All(Rows().Where(static row => row.Entry is not null), static row => Assert.Equal(("ClanFlag3", true), (row.picture!.Sprite?.Name, row.picture.Object.IsActive)));

        Click(league: -1);
        Assert.Contains(Rows(), static row => row.Entry?.Key == "friend");
        // Closes the friends again, so that the rows below belong to leagues only.
        Click(league: -1);

        Click(league: 3);
        // The first opening of another league asks the server for it. The second, below, shows the
        // same rows from memory, which the empty line at the end proves.
        line.Answer<GetLeaderboardRequest>(new GetLeaderboardResponse { Records = [Somebody("b", 500)] });
        Assert.Contains(Rows(), static row => row.Entry?.Key == "b");
        Click(league: 3);
        Assert.DoesNotContain(Rows(), static row => row.Entry?.Key == "b");
        Click(league: 3);
        Assert.Contains(Rows(), static row => row.Entry?.Key == "b");
        Assert.True(line.IsEmpty);

        // There must be exactly one header for each league. The step lets the rows be built or
        // removed, and Rows searches anew at each call for that reason.
        void Click(int league)
        {
            var header = Assert.Single(Rows(), row => row.Band is LeagueBand band && band.League == league);
            header.Get<Engine.Ui.Button>()!.Click();
            ui.Driver.Step();
        }

        IEnumerable<RankingRow> Rows() => window.ranking.Object.AllInChildren<RankingRow>();

        static GetLeaderboardResponse.Record Somebody(string key, int trophies) => new() { Key = key, Id = key, Nick = key, Level = 1, Trophies = trophies, Position = 1, ClanIcon = "ClanFlag3", Customization = new CustomizationConfig() };
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void From_the_leaderboard_friends_are_invited(bool canInvite)
    {
        // The window decides about the button when it opens, so the experiment is set beforehand.
        Root.Instance.Experimentation.Data = new() { [Experimentation.AppInvites] = canInvite };
        var window = LeaderboardWindow.Open(new GetLeaderboardResponse { Records = [], PlayersPosition = 1 })!;
        ui.Driver.Wait(0.5f);
        Assert.Equal(canInvite, window.BtnInvite.Object.IsActive);
        if (!canInvite) return;
        ui.Driver.Tap("BtnInvite");
        ui.Driver.Wait(0.5f);
        Assert.NotNull(ui.Stage.Find<InviteWindow>());
    }

    [Theory]
    [InlineData("LandingContent")]
    [InlineData("YVArenaContent")]
    public void A_new_league_is_celebrated_with_its_cards_and_then_its_reward_is_opened(string section)
    {
        user.LeagueIndexes[Globals.FIRST_ARENA] = 2;
        // A saved reward is what brings on the celebration, as after a battle that led into a new
        // league.
        Root.Instance.DataSaver.Save(LeagueReward.Key, new LeagueReward(new Reward { Soft = 50, Units = { ["Tesla1"] = 2 } }));
        ui.Manager.LoadScene(Ostrel.Frame.Ui.KXUiConfig.Scene.Map, null, withTransition: false);
        ui.Driver.Wait(0.5f);
        ui.Manager.MainFrame!.OpenContent("ShopContent");
        ui.Driver.Wait(1);
        // The shop is not a place to celebrate: the reward waits until the player goes to one of
        // the two sections given above.
        Assert.Null(ui.Stage.Find<LeagueTransitionWindow>());
        ui.Manager.MainFrame.OpenContent(section);
        ui.Driver.Wait(2);

        var window = ui.Stage.Find<LeagueTransitionWindow>()!;
        Assert.Equal(3, window.cardPanel.Children.Count);
        ui.Driver.Tap("btnOk");
        ui.Driver.Wait(1);
        // Pressing OK removes the saved reward as it opens it; if the key stayed, the same league
        // could be celebrated and paid again.
        Assert.False(Root.Instance.DataSaver.HasKey(LeagueReward.Key));
        Assert.True(ui.Manager.WindowManager.IsOpen("ChestRewardWindow"));
    }
}
