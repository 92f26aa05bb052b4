/*
 * Drives the running game by taps and keys through four subjects: the profile photo, a letter to
 * support, notices that fall due, and how a notice slip and a window share the screen. A test
 * starts with Play, opens a window directly and then works through Tap, which waits until the
 * button can really be hit. Results are read from the user, from the stage or from the topmost
 * object under a point. RunUntil bridges whatever takes time, such as opening windows and server
 * replies.
 */
using Ostrel.Engine.Graphics;
using Ostrel.Engine.Ui;
using Ostrel.Game.Battle.Avatars;
using Ostrel.Game.Ui.Arena.Leaderboard;
using Ostrel.Game.Ui.Home.Mail;
using Ostrel.Game.Ui.Home.Quests;
using Ostrel.Game.Ui.Notices;
using Ostrel.Game.Ui.Players;
using Ostrel.Game.Ui.Rewards;
using Ostrel.Logic.Player;

namespace Ostrel.Game.Tests.Ui;

/// <summary>The player's photo, the bells, and a letter, in the real game on its own server.</summary>
[Collection(TestGame.Collection)]
public sealed class StudioTests : IDisposable
{
    private readonly TestGame game = new();

    /// <summary>
    /// Read anew at each use, so the conditions given to RunUntil see the change as soon as the
    /// user has it.
    /// </summary>
    private static string? Photo => Root.User.Customization.ProfilePhotoUrl;

    public void Dispose() => game.Dispose();

    [Fact]
    public void The_photographer_takes_a_photo_that_the_player_can_hide_and_take_down()
    {
        game.Play();
        PlayerProfileWindow.Open();
        Tap("BtnPhoto");
        Tap("place-moon");
        Tap("pose-proud");
        Tap("BtnTakePhoto");
        // The address is made of body, pose and place, here "proud" and "moon" from the two taps.
        // The window must be gone too, or the next steps would start while it is still on the
        // stage.
        game.RunUntil(() => Photo == "OstrelMale/proud/moon" && game.Stage.Find("PhotoWindow") is null);
        Assert.NotNull(PhotoAlbum.Of(Root.User.Customization, isPlayer: true));
        LeaderboardWindow.Open(null);
        game.RunUntil(() => game.Stage.Find("print") is { IsActive: true });
        Tap("back");

        // Others go on seeing it.
        Tap("BtnUseFcbPhoto");
        // Hiding affects only the player's own view: the same customization gives null for the
        // player and still a photo for others. Taking it down, below, clears the address itself.
        Assert.Null(PhotoAlbum.Of(Root.User.Customization, isPlayer: true));
        Assert.NotNull(PhotoAlbum.Of(Root.User.Customization, isPlayer: false));
        Tap("BtnPhoto");
        Tap("BtnNoPhoto");
        game.RunUntil(() => Photo is null);
    }

    [Fact]
    public void A_long_letter_has_lines_and_is_posted()
    {
        game.Play();
        SupportLetterWindow.Open(new("BUG", "bug", null));
        Tap("InputLetter");
        game.Driver.Type("The hen");
        // Enter has to add a line break to the letter and neither post it nor leave the field,
        // since typing goes on straight after.
        game.Driver.Press(Raylib_cs.KeyboardKey.Enter);
        game.Driver.Type("looks at me");
        Assert.Equal("The hen\nlooks at me", game.Stage.Find("InputLetter")!.Get<TextInput>()!.Value);
        Tap("BtnPost");
        game.RunUntil(() => game.Stage.Find("posted") is { IsActive: true });
    }

    [Fact]
    public void What_comes_due_rings_once_unless_its_bell_has_a_sock()
    {
        game.Play();
        var (user, notices) = (Root.User, new DueNotices());
        // The regeneration timestamp is in milliseconds and the quests fall due one day after it.
        // Asked 5 ms before, DueNotices has nothing; 5 ms after, it has the one for quests; at 10
        // ms it stays silent, because it remembers what it has handed out. The same instance must
        // therefore serve all three calls.
        var due = user.QuestProgress!.DailyRegenerationTimestamp + (long)TimeSpan.FromDays(1).TotalMilliseconds;
        Assert.Empty(notices.Take(user, due - 5));
        Assert.Equal("quests", Assert.Single(notices.Take(user, due + 5)).Kind);
        Assert.Empty(notices.Take(user, due + 10));

        NoticesWindow.Open();
        game.Driver.Wait(1);
        Tap("SwitchQuests");
        // The switch silences its own kind only, so the card notice may still ring afterwards.
        game.RunUntil(static () => !BellSwitches.MayRing(Notice.Quests));
        Assert.True(BellSwitches.MayRing(Notice.Card));
    }

    [Fact]
    public void Whoever_rings_leaves_the_way_out_of_a_window_free()
    {
        game.Play();
        Assert.NotNull(NoticeSlip.Ring(new Notice(Notice.Chest, [])));
        var window = QuestsLandingWindow.Open()!.View;
        game.RunUntil(() => window.CurrentState == Window.State.Open);
        var exit = game.Stage.Find("BtnBack")!;
        // The first hit is the topmost object. The slip is still up when the window opens, and it
        // must not lie over the way out.
        Assert.Equal(exit, game.Stage.Pointers.HitsAt(game.Stage.Pointers.PlaceOf(exit)!.Value)[0].Object);
    }

    /// <summary>A friend's call would be lost below the screen.</summary>
    [Fact]
    public void Whoever_rings_is_seen_over_a_window_that_goes_on_by_a_click_anywhere()
    {
        game.Play();
        var slip = NoticeSlip.Ring(new Notice(Notice.Chest, []))!.slip.Object;
        var window = OstrelLevelUpController.Open(new() { OpenAfter = OstrelLevelUpController.OpenAfter.OTHER })!.View;
        game.RunUntil(() => window.CurrentState == Window.State.Open);
        // Here the slip itself must be the topmost hit, since a click that fell through to this
        // window would close it instead.
        Assert.Equal(slip, game.Stage.Pointers.HitsAt(game.Stage.Pointers.PlaceOf(slip)!.Value)[0].Object);
    }

    /// <summary>
    /// Waits for two things before it taps: no window is still on its way in, and the first hit at
    /// the button's place bears the button's name. A button that is covered is thus waited for, and
    /// the tap does not land on whatever covers it.
    /// </summary>
    private void Tap(string button)
    {
        // A window that is still opening takes no clicks.
        game.RunUntil(() => game.Stage.FindAll<Window>().All(static window => window.CurrentState == Window.State.Open));
        game.RunUntil(() => game.Stage.Find(button) is { IsActive: true } found && game.Stage.Pointers.PlaceOf(found) is { } place
            && game.Stage.Pointers.HitsAt(place) is [{ Object.Name: var top }, ..] && top == button);
        game.Driver.Tap(button);
    }
}
