/*
 * Runs a whole game in TestUi and asks Turns for message windows, to check when each may open and
 * in which order. Ask hands over a speaker, a key and an action that opens the window; a tap on
 * the confirm button then adds the key to read, so read holds the order of answers rather than of
 * openings. GoToMap and Answer wait until the scene or window is ready before they go on. Turns
 * may only be expected on the map, with no hold and no other window in the way.
 */
using Ostrel.Game.Lessons.Staging;

namespace Ostrel.Game.Tests.Ui;

/// <summary>Windows that open by themselves come one after the other, and none is lost.</summary>
[Collection(TestGame.Collection)]
public sealed class WindowTurnTests : IDisposable
{
    private readonly TestUi game = new();
    private readonly List<string> read = [];

    public void Dispose() => game.Dispose();

    [Fact]
    public void Ten_at_once_are_all_read_in_order_over_scene_changes_and_none_twice()
    {
        GoToMap();
        var speakers = Enum.GetValues<Speaker>();
        // Speakers are taken from the end of the enum, so the asks come in roughly the reverse of
        // the order they must be read in. Key 0 goes to the last speaker, key 1 to the one before
        // it, and so on round.
        for (var i = 0; i < 10; i++) Ask(speakers[^(i % speakers.Length + 1)], $"{i}");
        // Key 0 is asked twice. Ten answers must be distinct and nothing may be left afterwards,
        // so the repeat must not get a window of its own.
        Ask(Speaker.Rating, "0");
        var seen = 0;
        // Openings 3, 6, 9 and 12 are torn away unread and must come back, so ten answers take
        // fourteen openings.
        while (read.Count < 10)
        {
            game.Driver.WaitUntil(() => Message is { CurrentState: Window.State.Open });
            Assert.Equal(1, game.Manager.WindowManager.GetWindowsCount());

            // Every third one is torn away by a change of scenes before the player has answered it.
            if (++seen % 3 == 0) GoToMap();
            else game.Driver.Tap("BtnMessageOk");
            game.Driver.Wait(0.1f);
        }

        Assert.Equal(10, read.Distinct().Count());
        // Speakers go by enum order, and keys of one speaker by the order they were asked in.
        Assert.Equal(read.OrderBy(key => speakers[^(int.Parse(key) % speakers.Length + 1)]).ThenBy(int.Parse), read);
        game.Driver.Wait(1);
        Assert.Equal((0, false), (game.Manager.WindowManager.GetWindowsCount(), game.Manager.Turns.IsAsked));
    }

    [Fact]
    public void They_wait_for_the_map_for_lessons_and_for_what_the_player_does()
    {
        Ask(Speaker.News, "news");
        game.Driver.Wait(1);
        Assert.Null(Message);
        GoToMap();
        using (game.Manager.Turns.Hold())
        {
            game.Driver.Wait(1);
            Assert.Null(Message);
            // Opened while the hold still lasts, so there is no moment between the two obstacles
            // in which the message could slip in.
            game.Manager.WindowManager.OpenWindow(KXUiConfig.Window.QuitWindow);
        }

        game.Driver.Wait(1);
        Assert.Null(Message);
        game.Manager.WindowManager.CloseAllWindows();
        game.Driver.Wait(1);
        Assert.NotNull(Message);
    }

    [Fact]
    public void They_wait_until_the_player_has_seen_how_cards_change_places()
    {
        game.Enter(new SilentLine(), [.. new[] { "Knight1", "Archer1", "Goblin1", "Peasant1", "Warrior1", "Orc1", "Mage1" }.Select(static card => (card, 1, 0))]);
        game.Manager.DoPostInit();
        GoToMap();
        game.Manager.MainFrame!.SetButtonActive(ObjectNames.MainFrame.Cards);
        game.Driver.Wait(1);
        var stage = new LessonStage(game.Manager);
        // The empty callback is enough here: the returned object is what keeps the window back,
        // until it is disposed.
        using (stage.TellToSwap(NaratorEmotion.GOOD, "STR_TUT_CHANGE_UNIT")(static () => { }))
        {
            Ask(Speaker.News, "news");
            game.Driver.Wait(1);
            Assert.Null(Message);
        }

        game.Driver.Wait(1);
        Assert.NotNull(Message);
    }

    [Fact]
    public void One_that_has_to_wait_for_its_place_lets_others_go_first()
    {
        GoToMap();
        var isHome = false;
        // The condition reads the captured variable, so setting isHome later is enough to let this
        // one through without asking again.
        Ask(Speaker.Unlock, "at home", () => isHome);
        Ask(Speaker.News, "anywhere");
        Answer();
        isHome = true;
        Answer();
        Assert.Equal(["anywhere", "at home"], read);
    }

    private MessageView? Message => game.Stage.Find<MessageView>();

    private void Ask(Speaker speaker, string key, Func<bool>? when = null) => game.Manager.Turns.Ask(
        speaker,
        key,
        () => game.Manager.WindowManager.OpenWindow(KXUiConfig.Window.MessageWindow, new MessageController.MessageParams { Message = key, OnConfirmClick = () => read.Add(key) }),
        when);

    private void Answer()
    {
        game.Driver.WaitUntil(() => Message is { CurrentState: Window.State.Open });
        game.Driver.Tap("BtnMessageOk");
        game.Driver.Wait(0.5f);
    }

    private void GoToMap()
    {
        game.Manager.LoadScene(KXUiConfig.Scene.Map);
        game.Driver.WaitUntil(() => !game.Manager.IsLoadingScene);
    }
}
