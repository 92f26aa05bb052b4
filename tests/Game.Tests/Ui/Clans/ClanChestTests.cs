/*
 * Drives the clan chest screen on a fake line, with the test playing both the player and the
 * server. The constructor puts the player into a clan and opens the section, which then waits for
 * clan info and chat. Load answers both and turns to the chest, Pass moves the clock, and Reply
 * builds a clan whose times are counted from the clock at that moment. The collection keeps these
 * tests from running beside others that use the same static Root.Instance.
 */
using Ostrel.Engine.Ui;
using Ostrel.Game.Ui.Clans;
using Ostrel.Game.Ui.Clans.Chest;
using Ostrel.Logic.Definitions.Shop;
using static Ostrel.Logic.Protocol.ClanChestEvent;

namespace Ostrel.Game.Tests.Ui.Clans;

/// <summary>The clan chest from its beginning to the next one.</summary>
[Collection(TestGame.Collection)]
public sealed class ClanChestTests : IDisposable
{
    private const long Hour = 3_600_000;

    private readonly TestUi ui = new();
    private readonly SilentLine line = new();

    public ClanChestTests()
    {
        var user = ui.Enter(line, ("Knight1", 1, 2));
        ui.Manager.DoPostInit();
        // The key, the switch and the clan must be set before the section opens: without a clan
        // key it would ask for suggested clans instead. "me" must match a contributor in Reply, or
        // the player's own help would not be found.
        Root.Instance.Session.UserKey = "me";
        Root.Instance.Experimentation.Data = new() { [Experimentation.ClanChestEnabled] = true };
        user.Profile.ClanKey = "clan";
        ui.Manager.ShowMainFrame("Clans");
    }

    private ClanChestEventController Chest => ui.Stage.Find<ClanChestEventController>()!;

    private long Now => ui.Time.GetUtcNow().ToUnixTimeMilliseconds();

    public void Dispose() => ui.Dispose();

    /// <summary>
    /// The level counts the tiers reached but stops at the last index. With 10, 25 and 50, nine
    /// victories give 0, ten give 1 and thirty give 2; sixty have passed all three and still give
    /// 2.
    /// </summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(9, 0)]
    [InlineData(10, 1)]
    [InlineData(30, 2)]
    [InlineData(60, 2)]
    public void A_tier_counts_as_reached_with_its_last_victory(int victories, int level) => Assert.Equal(level, ClanRules.ChestLevel(
        victories, [new ClanChestTier { Victories = 10 }, new ClanChestTier { Victories = 25 }, new ClanChestTier { Victories = 50 }]));

    [Fact]
    public void The_chest_is_pulled_up_opened_and_comes_again_and_each_time_the_server_is_asked_once()
    {
        Load(EventState.RUNNING, own: 5);
        Assert.Equal("5/40", Chest.lblProgress.Text);
        // EndTime lies one hour after the reply, so the clock now stands exactly on it. The claim
        // button must come from the clock alone, as the last reply still said RUNNING.
        Pass(Hour);
        Assert.True(Chest.BtnClaim.Object.IsActive);

        ui.Driver.Tap("BtnClaim");
        line.Answer<ClaimClanChestRequest>(new ClaimClanChestResponse { Reward = new Reward { Soft = 5 } });
        ui.Manager.WindowManager.CloseWindow(KXUiConfig.Window.ChestRewardWindow, immediately: true);
        Pass(1000);
        Assert.True(Chest.lid.IsActive);

        Pass(Hour);
        // Three hours and a second have passed since the reply, so both EndGraceTime and StarTime
        // are behind.
        Pass(Hour);
        Assert.True(Chest.lblDesc.Object.IsActive);
        // The reply names a start that is already an hour old. That must bring one more question,
        // not one with every tick.
        Answer(Reply(EventState.CLOSED, 5, next: Now - Hour));
        ui.Driver.Wait(5);
        Assert.IsType<GetClanInfoRequest>(line.Take());
        ui.Driver.Wait(5);
        Assert.True(line.IsEmpty);
    }

    [Fact]
    public void Whoever_helps_with_the_chest_sees_it_when_he_comes_back_and_otherwise_stays_on_his_page()
    {
        Load(EventState.RUNNING, own: 5);
        ui.Driver.Tap("BtnMembers");
        // A refresh alone must not pull the player away from the members. Only coming back from
        // another section, below, opens the chest without a press on BtnEvents.
        ClansUtils.Section!.Refresh();
        Answer(Reply(EventState.RUNNING, 6));
        ui.Driver.Step(2);
        Assert.Null(ui.Stage.Find<ClanChestEventController>());

        ui.Manager.ShowMainFrame("Cards");
        ui.Manager.ShowMainFrame("Clans");
        Answer(Reply(EventState.RUNNING, 6));
        ui.Driver.Step(2);
        Assert.True(Chest.scene.IsActive);
    }

    [Fact]
    public void Whoever_cannot_claim_can_try_again_and_the_screen_is_free()
    {
        Load(EventState.CLAIMING, own: 5);
        ui.Driver.Tap("BtnClaim");
        Assert.IsType<ClaimClanChestRequest>(line.Take(RequestEnd.Refused));
        Assert.False(ui.Manager.Env.SceneCanvas.NetActionLoading.IsActive);
        // After the refusal the section loads its clan anew, so info and chat have to be answered
        // before the button works again.
        Answer(Reply(EventState.CLAIMING, 5));
        ui.Driver.Step(2);
        ui.Driver.Tap("BtnClaim");
        Assert.IsType<ClaimClanChestRequest>(line.Take());
    }

    [Theory]
    [InlineData(0, 30, "STR_CLAN_CHEST_NO_HELP")]
    [InlineData(5, 0, "STR_CLAN_CHEST_NO_REWARD")]
    public void Those_who_did_not_help_and_clans_that_did_not_manage_get_a_word(int own, int others, string text)
    {
        // The first case has 30 victories but none of the player's own. The second has his 5
        // alone, too few for a reward, while the 25 of the claiming test above are enough.
        Load(EventState.CLAIMING, own, others);
        Assert.False(Chest.BtnClaim.Object.IsActive);
        Assert.Equal(Root.Instance.Text.GetText(text), Chest.lblNotParticipate.Text);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_news_of_a_chest_lead_to_it(bool isClanKnown)
    {
        if (isClanKnown) Answer(Reply(EventState.RUNNING, 0));
        ClanChestMessageWindow.Open(new())!.BtnOK.Click();
        // Here the press came before the clan was known, so the wish to see the chest has to last
        // until the reply. The player's own share is 0, so it is not his help that leads there.
        if (!isClanKnown) Answer(Reply(EventState.RUNNING, 0));
        ui.Driver.Step(2);
        Assert.True(Chest.scene.IsActive);
    }

    private void Load(EventState state, int own, int others = 20)
    {
        Answer(Reply(state, own, others));
        ui.Stage.Find("BtnEvents")!.Get<Button>()!.Click();
        ui.Driver.Step(3);
    }

    private void Answer(GetClanInfoResponse reply)
    {
        // The order matters: the section asks for the clan first and for its chat second.
        line.Answer<GetClanInfoRequest>(reply);
        line.Answer<GetClanChatRequest>(new GetClanChatResponse { Status = "OK" });
    }

    private void Pass(long milliseconds)
    {
        // Waiting does not move this clock, and advancing it runs no frames. The extra 1.1 seconds
        // let whatever looks at the clock once a second notice the new time.
        ui.Time.Advance(TimeSpan.FromMilliseconds(milliseconds));
        ui.Driver.Wait(1.1f);
    }

    private GetClanInfoResponse Reply(EventState state, int own, int others = 20, long? next = null) => new()
    {
        Status = "OK",
        Clan = new()
        {
            Key = "clan",
            UsePassword = false,
            Leader = "a",
            Members = [new UserInfo { Key = "me" }, new UserInfo { Key = "a" }],
            ClanChest = new()
            {
                State = state,
                EndTime = Now + (state == EventState.RUNNING ? Hour : -Hour),
                EndGraceTime = Now + 3 * Hour,
                StarTime = next ?? Now + 3 * Hour,
                Contributors = new() { ["me"] = own, ["a"] = others },
            },
        },
    };
}
