/*
 * Plays through account, invitation, friendship, call and parting with two players on one test
 * server, and checks how invitation links are read. The player's side is a whole game, driven by
 * taps and text fields on its stage; the friend's side is a bare client that acts through its
 * session. Neither sees the other's doings at once, so each step waits with RunUntil for its
 * effect before the next begins. InvitationTests needs no game and only calls Invitation.Read.
 */
using Ostrel.Engine.Graphics;
using Ostrel.Engine.Ui;
using Ostrel.Frame.Core;
using Ostrel.Frame.Net;
using Ostrel.Frame.Ui;
using Ostrel.Frame.Ui.Widgets;
using Ostrel.Game.Tests.Net;
using Ostrel.Game.Ui.Friends;
using Ostrel.Game.Ui.Notices;
using Ostrel.Game.Ui.Rewards;
using Ostrel.Logic.Protocol;

namespace Ostrel.Game.Tests.Ui.Friends;

/// <summary>Somebody makes an account and finds friends, in the real game on the real server.</summary>
[Collection(TestGame.Collection)]
public sealed class FriendsTests : IDisposable
{
    private readonly TestGame game = new();
    private readonly TestFolder folder = new();

    public void Dispose()
    {
        // The friend's client, which works in the folder, is disposed at the end of its own test
        // and so before the folder goes.
        game.Dispose();
        folder.Dispose();
    }

    [Fact]
    public void Whoever_finds_his_friends_server_asleep_is_told_so_before_he_plays_at_home()
    {
        // The real server is set aside and an empty one put into the setup. The choice stays open
        // until the test completes it, which holds the game in its loading window.
        var (home, choice) = (Root.Setup.Server, new TaskCompletionSource<(ServerController, Uri?)>());
        Root.Setup = Root.Setup with { Server = new ServerController(new Uri("http://localhost"), "") };
        JoinedServer.Begin(choice.Task);
        game.RunUntil(() => game.Stage.Find("LoadingWindow") is not null);

        // The pair says where to play and which address did not answer. The message starts with
        // host and port of the latter, and play begins after it is confirmed.
        choice.SetResult((home, new Uri("http://friends.example:5000")));
        game.RunUntil(() => game.Message.StartsWith("friends.example:5000", StringComparison.Ordinal));
        game.Confirm();
        game.RunUntil(() => game.IsPlaying);
        // The game has to take the server from the choice and not the empty one from the setup.
        Assert.Same(home, Root.Instance.ServerController);
    }

    [Fact]
    public void Whoever_has_an_account_opens_his_door_to_a_friend_and_can_call_him()
    {
        game.Play();
        FacebookFriendsWindow.Open();
        // Nothing has been written yet, so the first tap has to be answered with the sign for a
        // wrong tag.
        Tap("BtnNew");
        game.RunUntil(() => game.Stage.Find("LblWrongTag") is { IsActive: true });
        Write("InputName", "Juniper");
        // Five letters, fewer than the eight that the reason asks for.
        Write("InputWord", "short");
        Tap("BtnNew");
        game.RunUntil(() => game.Stage.Find("LblWrong") is { IsActive: true });
        Assert.Equal("Eight letters or more, please", game.Stage.Find("reason")!.Get<Label>()!.Text);

        // Nobody reads along.
        Write("InputWord", "lantern soup");
        // Value takes what is typed, while Text is what the label draws; the typed word must not
        // appear in the latter.
        Assert.DoesNotContain("soup", game.Stage.Find("InputWord")!.Get<TextInput>()!.Text.Text);
        Tap("BtnNew");
        game.RunUntil(() => game.Message.Length > 0);
        game.Confirm();
        game.RunUntil(() => game.Stage.Find("LblNoFriends") is { IsActive: true });
        Tap("BtnInviteFirst");
        game.RunUntil(() => Root.Instance.UiManager.WindowManager.IsOpen(nameof(InviteWindow)));
        Root.Instance.UiManager.WindowManager.CloseWindow(nameof(InviteWindow));

        // The second player enters the same server, with the test's folder for his own data.
        using var friend = new TestClient(game.Entrance, folder);
        friend.Boot();
        string? proof = null;
        // FacebookLogin needs the proof from this answer, so the friend's client runs until it has
        // arrived.
        friend.Session.Ask<FriendsLine.Answer>("/friends/new", new { name = "Pim", password = "treehouse" }, answer => proof = answer.Proof);
        friend.RunUntil(() => proof is not null);
        friend.Session.User!.Actions.FacebookLogin("Pim", proof!);
        friend.Session.User.Actions.AcceptInvite(Root.Instance.Session.UserKey);
        // An idle queue means that login and invitation have both gone out, before the player's
        // side is searched for their effect.
        friend.RunUntil(() => friend.Session.Queue.IsIdle);

        // He stands at the door; the bell says so and can be answered over a window, and the house shows him.
        game.RunUntil(() => IsOnTop("slip"));
        game.RunUntil(() => game.Stage.Find("BtnLetIn") is { IsActive: true });
        // Found also while hidden, and kept: its parent is what is switched on and off. It shows
        // "1" while somebody waits at the door and disappears once he is let in.
        var badge = game.Stage.Find("Options")!.InChildren<Label>(includeInactive: true)!;
        game.RunUntil(() => badge is { Text: "1", Object.Parent.ActiveSelf: true });
        Tap("BtnLetIn");
        game.RunUntil(() => game.Stage.Find<FriendRow>() is { Object.IsActive: true });
        game.RunUntil(() => badge is { Object.Parent.ActiveSelf: false });
        Assert.Equal("Pim", game.Stage.Find<FriendRow>()!.playerName.Text);
        // The friend does not listen for bells yet, so he cannot be called. The button appears
        // only after he has asked for them below.
        Assert.False(game.Stage.Find<FriendRow>()!.BtnFight.Object.ActiveSelf);

        var isListening = false;
        friend.Session.Ask<object>("/friends/bells", null, _ => isListening = true);
        friend.RunUntil(() => isListening);
        game.RunUntil(() => game.Stage.Find<FriendRow>() is { BtnFight.Object.ActiveSelf: true });

        // He calls, and gives up while the player opens a chest.
        var isCalling = false;
        friend.Session.User.Actions.StartFacebookSyncPvpMission(Root.Instance.Session.UserKey, _ => isCalling = true);
        friend.RunUntil(() => isCalling);
        game.RunUntil(() => game.Stage.Find<NoticeSlip>() is { Notice.Kind: Notice.Fight });
        var slip = game.Stage.Find<NoticeSlip>()!;
        // The chest window hides the slip but does not destroy it. The call is cancelled while the
        // slip is hidden, and it must be gone all the same.
        Grants.Show(new Reward { Soft = 1 }, "wooden");
        game.RunUntil(() => !slip.Object.ActiveSelf);
        friend.Session.User.Actions.CancelSyncPvpMission();
        game.RunUntil(() => !slip.Alive());
        // The reward window has to go before the friend's row and the buttons behind it are used
        // again.
        Root.Instance.UiManager.WindowManager.CloseWindow(KXUiConfig.Window.ChestRewardWindow);

        // Friendships end where they are looked at.
        game.Stage.Find<FriendRow>()!.Get<CButton>()!.Click();
        Tap("BtnPart");
        Tap("BtnOK");
        game.RunUntil(() => game.Stage.Find("LblNoFriends") is { IsActive: true });
    }

    /// <summary>As soon as nothing is asked any more.</summary>
    private void Tap(string button)
    {
        // Without this wait the tap could come while a slip or a window still covers the button.
        game.RunUntil(() => IsOnTop(button));
        game.Driver.Tap(button);
    }

    /// <summary>
    /// True when the thing is active, has a place on the screen, and is itself the first thing hit
    /// there. No hit, or something with another name in front, gives false.
    /// </summary>
    private bool IsOnTop(string name) => game.Stage.Find(name) is { IsActive: true } thing
        && game.Stage.Pointers.PlaceOf(thing) is { } place && game.Stage.Pointers.HitsAt(place) is [{ Object.Name: var top }, ..] && top == name;

    /// <summary>
    /// Sets the value directly, without key presses, once the field is active.
    /// </summary>
    private void Write(string field, string text)
    {
        game.RunUntil(() => game.Stage.Find(field) is { IsActive: true });
        game.Stage.Find(field)!.Get<TextInput>()!.Value = text;
    }
}

public sealed class InvitationTests
{
    [Theory]
    [InlineData("http://192.168.1.20:8080/come/K7QMW2PXYZ", "http://192.168.1.20:8080/", "K7QMW2PXYZ")]
    [InlineData("qmr://invite?inviter=K7QMW2PXYZ&server=https%3A%2F%2Fostrel.example", "https://ostrel.example/", "K7QMW2PXYZ")]
    [InlineData("qmr://invite?inviter=K7QMW2PXYZ", null, null)]
    [InlineData("qmr://invite?inviter", null, null)]
    [InlineData("qmr://invite?inviter=K7QMW2PXYZ&server=file%3A%2F%2F%2Fetc", null, null)]
    [InlineData("qmr://openshop?category=gems", null, null)]
    [InlineData("https://ostrel.example/go/K7QMW2PXYZ", null, null)]
    [InlineData("K7QMW2PXYZ", null, null)]
    public void A_link_says_where_the_friend_plays(string link, string? server, string? code)
    {
        var invitation = Invitation.Read(link);
        Assert.Equal((server, code), (invitation?.Server.AbsoluteUri, invitation?.Code));
    }
}
