/*
 * Walks through the clan section of a player without a clan: suggestions, joining, searching,
 * founding, and looking at the clan of another. The constructor opens the section, so a request
 * for suggested clans already waits on the line when each test begins; a test either answers it or
 * takes it away before expecting anything else. Where the server would change the player's
 * profile, the test sets ClanKey itself, before it gives the answer. Overview and OwnClan build
 * the clans that the replies carry.
 */
using Ostrel.Game.Ui.Clans;
using Ostrel.Game.Ui.Clans.Find;
using Ostrel.Game.Ui.Players;
using KeyboardKey = Raylib_cs.KeyboardKey;

namespace Ostrel.Game.Tests.Ui.Clans;

/// <summary>Finding, joining and leading a clan, with a line on which the test answers.</summary>
[Collection(TestGame.Collection)]
public sealed class ClanSectionTests : IDisposable
{
    private readonly TestUi ui = new();
    private readonly SilentLine line = new();
    private readonly User user;

    public ClanSectionTests()
    {
        user = ui.Enter(line, ("Knight1", 1, 0));
        // With a name the player can join at once; the test for nameless players empties it again.
        user.Profile.Name = "Wick";
        ui.Manager.DoPostInit();
        ui.Manager.ShowMainFrame("Clans");
        ui.Driver.Step();
    }

    public void Dispose() => ui.Dispose();

    [Theory]
    [InlineData("ok", true)]
    [InlineData("OK", true)]
    [InlineData("clanFull", false)]
    [InlineData("banned", false)]
    [InlineData("", false)]
    public void Whoever_is_let_in_sees_the_place_of_his_clan(string result, bool isIn)
    {
        line.Answer<GetSuggestedClansRequest>(new GetSuggestedClansResponse { Clans = [Overview("a", 3), Overview("b", 30)] });
        ui.Driver.Step(2);
        // The second clan has 30 members. Pressing its button sends nothing and brings up a
        // message, which must be closed before the first clan can be pressed.
        ui.Driver.Tap("BtnJoin_2");
        Assert.True(line.IsEmpty);
        ui.Driver.Wait(0.5f);
        ui.Driver.Tap("BtnMessageOk");
        ui.Driver.Wait(0.5f);

        ui.Driver.Tap("BtnJoin_1");
        // The profile must name the clan before the answer arrives, because the section then turns
        // to the player's own clan.
        if (isIn) user.Profile.ClanKey = "a";
        Assert.Equal("a", line.Answer<JoinClanRequest>(new JoinClanResponse { JoinResult = result }).Key);

        // Until his clan has told of itself, there is nothing to press.
        Assert.Equal(isIn, ui.Manager.Env.SceneCanvas.NetActionLoading.IsActive);
        Assert.Equal(isIn, ui.Stage.Find<ActiveClanController>() is not null);
        // Whoever is in has already sent the question for his clan; after a refusal nothing more
        // is asked. The word is compared without regard to case, and an empty result counts as a
        // refusal.
        Assert.Equal(!isIn, line.IsEmpty);
    }

    [Theory]
    [InlineData("Wick", "BtnContinue")]
    [InlineData("Wi ck", null)]
    [InlineData("", "BtnBack")]
    public void Whoever_has_no_name_yet_is_asked_for_it_at_the_door(string name, string? press)
    {
        user.Profile.Name = "";
        line.Answer<GetSuggestedClansRequest>(new GetSuggestedClansResponse { Clans = [Overview("a", 3)] });
        ui.Driver.Step(2);
        ui.Driver.Tap("BtnJoin_1");
        ui.Driver.Wait(0.5f);
        // Joining waits until the question for the name is settled.
        Assert.True(line.IsEmpty);
        ui.Driver.Type(name);
        if (press is null) ui.Driver.Press(KeyboardKey.Enter);
        else ui.Driver.Tap(press);
        // "Wi ck" goes out as "Wick", so the space is dropped. With BtnBack no name is sent at
        // all, and the join below still follows.
        if (name.Length > 0) Assert.Equal("Wick", line.Answer<UpdateUserAvatarRequest>(new UpdateUserAvatarResponse()).UserNick);
        ui.Driver.Wait(0.5f);
        Assert.Equal("a", line.Answer<JoinClanRequest>(new JoinClanResponse { JoinResult = "ok" }).Key);
    }

    [Fact]
    public void Whoever_comes_too_late_for_a_clan_sees_those_that_are_left()
    {
        line.Answer<GetSuggestedClansRequest>(new GetSuggestedClansResponse { Clans = [Overview("a", 3)] });
        ui.Driver.Step(2);
        ui.Driver.Tap("BtnJoin_1");
        line.Take(RequestEnd.Refused);
        // The refused join makes the section fetch its suggestions again. This reply has no clans,
        // so the note about their absence must appear.
        line.Answer<GetSuggestedClansRequest>(new GetSuggestedClansResponse());
        Assert.True(ui.Stage.Find("NoClans")!.IsActive);
    }

    [Fact]
    public void A_locked_clan_asks_until_it_hears_its_password()
    {
        line.Answer<GetSuggestedClansRequest>(new GetSuggestedClansResponse { Clans = [Overview("a", 3, usePassword: true)] });
        ui.Driver.Step(2);
        ui.Driver.Tap("BtnJoin_1");
        ui.Driver.Wait(0.5f);
        ui.Stage.Find<ClanPasswordWindow>()!.passwordInputField.Value = "tea";
        ui.Driver.Tap("joinButton");
        Assert.Equal("tea", line.Answer<JoinClanRequest>(new JoinClanResponse { JoinResult = "wrongPassword" }).Password);
        ui.Driver.Wait(0.5f);
        // The wrong password brings the question back, so the window is looked up anew instead of
        // being kept from the first try.
        ui.Stage.Find<ClanPasswordWindow>()!.passwordInputField.Value = "cake";
        ui.Driver.Tap("joinButton");
        user.Profile.ClanKey = "a";
        Assert.Equal("cake", line.Answer<JoinClanRequest>(new JoinClanResponse { JoinResult = "ok" }).Password);
        ui.Driver.Wait(0.5f);
        Assert.Null(ui.Stage.Find<ClanPasswordWindow>());
    }

    [Fact]
    public void A_search_looks_closer_only_when_asked_to()
    {
        // The suggestions asked for on opening are still on the line and would stand before the
        // search.
        line.Take();
        // The field for members says 10 both times, but without the advanced options the request
        // keeps 1. "many" is not a number and must not spoil the request. Requests are compared by
        // value, so the Id, which differs between them, is set to 0.
        Assert.Equal(new FindClanRequest("ab", "", 0, 99_999_999, 1, 30), Search(closer: false) with { Id = 0 });
        Assert.Equal(new FindClanRequest("ab", "", 0, 99_999_999, 10, 30), Search(closer: true) with { Id = 0 });

        FindClanRequest Search(bool closer)
        {
            ui.Driver.Tap("BtnSearchClan");
            ui.Driver.Wait(0.5f);
            var window = ui.Stage.Find<SearchClanWindow>()!;
            window.SearchClanNameInputField.Value = "ab";
            window.TrophiesInputField.Value = "many";
            window.ShowAdvancedOptions.IsOn = closer;
            window.MembersInputField.Value = "10";
            window.BtnSearchClan.Click();
            var request = line.Answer<FindClanRequest>(new FindClanResponse());
            ui.Driver.Wait(0.5f);
            // An empty result leaves the section usable, so the second search can start from the
            // same button.
            Assert.True(ui.Stage.Find("NoClans")!.IsActive);
            return request;
        }
    }

    [Fact]
    public void From_what_was_found_a_way_leads_back_to_all_clans()
    {
        line.Answer<GetSuggestedClansRequest>(new GetSuggestedClansResponse { Clans = [Overview("a", 3)] });
        ui.Driver.Step(2);
        // The way back is there only while search results are shown; pressing it asks for the
        // suggestions again and removes it.
        Assert.Null(ui.Stage.Find("BtnAllClans"));
        ui.Driver.Tap("BtnSearchClan");
        ui.Driver.Wait(0.5f);
        ui.Stage.Find<SearchClanWindow>()!.BtnSearchClan.Click();
        line.Answer<FindClanRequest>(new FindClanResponse());
        ui.Driver.Wait(0.5f);
        ui.Driver.Tap("BtnAllClans");
        line.Answer<GetSuggestedClansRequest>(new GetSuggestedClansResponse { Clans = [Overview("a", 3)] });
        ui.Driver.Step(2);
        Assert.Null(ui.Stage.Find("BtnAllClans"));
        Assert.NotNull(ui.Stage.Find("BtnJoin_1"));
    }

    /// <summary>
    /// A name needs at least two characters and begins with a letter; spaces, digits and
    /// underscores may follow. "ab\n" is listed because a pattern that ends in $ would also match
    /// before a final line break.
    /// </summary>
    [Theory]
    [InlineData("a", false)]
    [InlineData("ab", true)]
    [InlineData("1ab", false)]
    [InlineData("a _1", true)]
    [InlineData("ab!", false)]
    [InlineData("ab ", true)]
    [InlineData("ab\n", false)]
    public void Clans_have_names_of_plain_letters(string name, bool isRight) => Assert.Equal(isRight, ClanRules.IsName(name));

    [Fact]
    public void A_new_clan_is_paid_for_and_a_refusal_stands_beside_what_is_wrong()
    {
        line.Take();
        ui.Driver.Tap("BtnCreateClan");
        ui.Driver.Wait(0.5f);
        var window = ui.Stage.Find<CreateClanWindow>()!;
        Assert.False(window.BtnCreateClan.Interactable);
        window.ClanNameInputField.Value = "Tea";
        window.PasswordToggle.IsOn = true;
        // A wish for a password without the password itself keeps the button locked, although the
        // name is already right.
        Assert.False(window.BtnCreateClan.Interactable);
        window.PasswordToggle.IsOn = false;
        window.ClanDescriptionInputField.Value = "Hi🐉";
        // The toggle is off, so this text must not be sent: the request below carries null in its
        // place. The dragon is dropped from the description in the same way, leaving "Hi".
        window.ClanPasswordInputField.Value = "unused";
        window.BtnCreateClan.Click();
        // The player lacks the gems, so the click opens a window about that and sends nothing. The
        // window for the new clan stays open behind it with all its entries.
        Assert.True(line.IsEmpty);
        ui.Manager.WindowManager.CloseWindow(KXUiConfig.Window.NotEnoughResourcesWindow, immediately: true);

        user.Profile.HardCurrency = 20;
        window.BtnCreateClan.Click();
        var request = line.Answer<CreateClanRequest>(new CreateClanResponse { CreateResult = "clanNameUsed" });
        Assert.Equal(new CreateClanRequest("Tea", "ClanFlag0", "Hi", null), request with { Id = 0 });
        // "clanNameUsed" concerns the name, so only the label beside the name lights up. The
        // window stays, and the same entries can be sent again.
        Assert.True(window.LblNameFail.Object.IsActive);
        Assert.False(window.LblDescFail.Object.IsActive);

        user.Profile.ClanKey = "new";
        window.BtnCreateClan.Click();
        line.Answer<CreateClanRequest>(new CreateClanResponse { CreateResult = "ok" });
        ui.Driver.Wait(0.5f);
        Assert.False(window.Alive());
        // Once founded, the clan is loaded by the key that the profile now holds.
        Assert.Equal("new", line.Answer<GetClanInfoRequest>(new GetClanInfoResponse { Status = "OK", Clan = OwnClan() }).Key);
        ui.Driver.Step();
        ui.Driver.Tap("BtnMembers");
        // Editing is open to the leader, and OwnClan names this player as such.
        Assert.True(ui.Stage.Find("EditBtn")!.IsActive);
    }

    [Fact]
    public void Another_player_leads_to_his_clan_and_from_there_into_it()
    {
        line.Take();
        // The missions that unlock clans count as done, so that the way into the section is open.
        // The player then goes to another section, and the end of the test shows that joining
        // really led him back.
        user.Progress.CompletedMissions.UnionWith(user.Data.Globals.ClanLockedLevelOrMission.Missions);
        ui.Manager.MainFrame!.SetButtonActive("Landing");
        UserDetailsWindow.Open(new(new UserInfo { Key = "a", Id = "a", ClanKey = "new" }));
        ui.Driver.Wait(0.5f);
        ui.Driver.Tap("BtnClanInfo");
        ui.Driver.Wait(0.5f);
        line.Answer<GetClanInfoRequest>(new GetClanInfoResponse { Status = "OK", Clan = OwnClan() });
        ui.Driver.Step(2);
        ui.Driver.Tap("BtnJoin");
        user.Profile.ClanKey = "new";
        line.Answer<JoinClanRequest>(new JoinClanResponse { JoinResult = "ok" });
        ui.Driver.Wait(0.5f);
        // Two windows were stacked, the player's details and his clan. Joining must close both, or
        // they would cover the section.
        Assert.Equal(0, ui.Manager.WindowManager.GetWindowsCount());
        Assert.NotNull(ui.Stage.Find<ActiveClanController>());
    }

    [Fact]
    public void A_clan_that_is_no_more_says_so()
    {
        line.Take();
        ClanInfoWindow.Open("gone");
        // A reply without a clan stands for one that no longer exists. The message takes the place
        // of the window, and after it the player is still in the clan section.
        line.Answer<GetClanInfoRequest>(new GetClanInfoResponse());
        ui.Driver.Wait(0.5f);
        ui.Driver.Tap("BtnMessageOk");
        ui.Driver.Wait(0.5f);
        Assert.Equal(0, ui.Manager.WindowManager.GetWindowsCount());
        Assert.Equal("ClansContent", ui.Manager.MainFrame!.GetMiddleContent()!.Id);
    }

    private static ClanOverview Overview(string key, int members, bool usePassword = false) =>
        new() { Key = key, Name = key, Icon = "ClanFlag0", MemberCount = members, Trophies = 5, UsePassword = usePassword };

    /// <summary>
    /// The leader's key is read at each call, so it is that of the player who is in the session at
    /// that time.
    /// </summary>
    private static Clan OwnClan() => new() { Key = "new", Name = "Tea", Icon = "ClanFlag1", UsePassword = false, Members = [], Leader = Root.Instance.Session.UserKey };
}
