/*
 * Lets lessons wait for things on the game's screens, have the narrator speak, point at things and
 * restrict what the player can click. A Step starts when it is called with the action to go on
 * with, and the IDisposable it returns stops the waiting and clears away what it showed. Waits run
 * as scene tasks through Run, while Find and Look settle which things are meant and which must
 * stay uncovered. Two things pass from one step to the next: the music, which outlasts a line by
 * some seconds, and the click that answered a line, which Highlight may use in the same frame.
 */
using Ostrel.Engine.Ui;
using Ostrel.Game.Battle;
using Ostrel.Game.Map;
using Ostrel.Game.Ui;
using Ostrel.Game.Ui.BattleHud;
using Ostrel.Game.Ui.Cards;

namespace Ostrel.Game.Lessons.Staging;

/// <summary>The screens of the game as lessons use them.</summary>
public sealed class LessonStage(UiManager ui) : ILessonStage
{
    private const string Folder = "Prefabs/Ui/Tut/";

    /// <summary>Seconds for which the screen must be quiet before a lesson begins.</summary>
    private const float QuietTime = 0.3f;

    /// <summary>Seconds for which something else than a window may keep the player busy.</summary>
    private const float LongestUnrest = 20;

    /// <summary>Seconds after which a hint that nobody needed is given.</summary>
    private const float HintTime = 3;

    /// <summary>Seconds for which her music waits for what Tilda says next.</summary>
    private const float MusicTail = 8;

    /// <summary>
    /// Set while her music plays, null otherwise.
    /// </summary>
    private IDisposable? music;
    /// <summary>
    /// The countdown to the end of the music. Whoever speaks next must stop it first.
    /// </summary>
    private SceneTask? silence;

    /// <summary>Where the player clicked when he had heard her, in this frame.</summary>
    private (Vector2 Pixel, double Time)? answer;

    /// <summary>The player cannot do what a lesson wants of him, and why.</summary>
    public event Action<string>? Lost;

    /// <summary>
    /// Makes a new wrapper at each read and throws if the battle or its display is missing, so ask
    /// for a BattleSession first where there may be none.
    /// </summary>
    public ILessonBattle Battle => new LessonBattle(
        ui.Stage.Find<BattleSession>() ?? throw new LessonException("there is no battle"),
        ui.GetController<GameSceneController>() ?? throw new LessonException("the battle has no display"));

    private IWindowManager Windows => ui.WindowManager;

    /// <summary>
    /// Hears only events sent after the step has begun, and goes on at every match until it is
    /// disposed.
    /// </summary>
    public Step On(Types type, string? param = null, string? param2 = null) => goOn =>
    {
        var wanted = new Trigger(type, param, param2);
        ui.EventDispatcher.Register(Hear);
        return new Undo(() => ui.EventDispatcher.Unregister(Hear));

        void Hear(Event happened)
        {
            if (wanted.IsEqual(happened)) goOn();
        }
    };

    public Step Until(Func<bool> holds) => goOn => Run(Wait.Until(holds), goOn);

    /// <summary>
    /// Real seconds, unlike LessonBattle.After, which counts on the battle's scheduler.
    /// </summary>
    public Step Seconds(float seconds) => goOn => Run(Wait.RealSeconds(seconds), goOn);

    public Step Turn() => goOn =>
    {
        var (quiet, unquiet) = (0f, 0f);
        // While the lesson waits for its turn, only things on the top panel answer, so the player
        // cannot start something new in between.
        var onlyWindows = ui.Stage.Pointers.Restrict(thing => thing.IsWithin(ui.Env.SceneCanvas.TopPanel.Object));
        var waiting = Until(IsMyTurn)(goOn);
        return new Undo(() =>
        {
            waiting.Dispose();
            onlyWindows.Dispose();
        });

        // Has side effects: each check adds a frame's time to the counters, so it must be asked
        // once a frame. With frames of 0.125 seconds it holds at the third quiet one (0.375), and
        // any unrest starts the count again.
        bool IsMyTurn()
        {
            quiet = IsQuiet() ? quiet + ui.Clock.UnscaledDelta : 0;
            // An open window sets this back to 0, so the player may take as long as he likes over
            // it. Only other unrest, such as loading, runs up to the limit.
            unquiet = IsQuiet() || Windows.GetWindowsCount() > 0 ? 0 : unquiet + ui.Clock.UnscaledDelta;
            // Raised again at each check past the limit, until quiet returns or the step is
            // disposed.
            if (unquiet > LongestUnrest) Lost?.Invoke("there was no quiet moment");
            return quiet >= QuietTime;
        }
    };

    public Step Say(NaratorEmotion face, string text, NaratorType place, string? about) => goOn =>
    {
        var window = place == NaratorType.DOWN_RIGHT ? KXUiConfig.Window.TutorialNarratorDown : KXUiConfig.Window.TutorialNarrator;
        SceneObject? thing = null;
        // The thing she speaks of is searched for until it is found, then kept while it is alive,
        // as the search goes through the whole canvas.
        var line = new NarratorController.Params(place, face, Text(text), OnHeard, () => Look(thing = about is null || thing.Alive() ? thing : Find(about, null)));
        var speaking = ui.StartTask(Speak(window, line));
        var accompanied = Accompany();
        // The line is forgotten first, which makes the window count as heard. The closing task
        // then waits for the end of the frame: if the next line has been put into the window by
        // then, it stays open and does not flicker between two lines.
        return new Undo(() =>
        {
            accompanied.Dispose();
            speaking.Stop();
            (Windows.GetWindow(window) as NarratorController)?.Forget(line);
            ui.StartTask(CloseUnlessNeeded(window));
        });

        void OnHeard()
        {
            // Must be noted before going on, since the next step may be a Highlight that compares
            // this time with its own in the same frame.
            if (ui.Stage.Controls.PointerWentUp) answer = (ui.Stage.Controls.Pointer, ui.Clock.UnscaledTime);
            goOn();
        }
    };

    /// <summary>
    /// Unlike Say, this waits for no answer: she stays until it is disposed. The panel must sit
    /// directly below the template's root, because the undo destroys the panel's parent.
    /// </summary>
    public IDisposable Tell(NaratorEmotion face, string text, NaratorType place)
    {
        var panel = Show("NarratorTells").InChildren<NarratorPanel>()!;
        panel.Init(place, face, Text(text), tapToContinue: false, () => Look());
        var accompanied = Accompany();
        return new Undo(() =>
        {
            accompanied.Dispose();
            panel.Object.Parent!.Destroy();
        });
    }

    public Step TellToSwap(NaratorEmotion face, string text) => goOn =>
    {
        // Without the card screen, or without an owned card to swap in, there is nothing to show
        // by hand, so she just says it.
        if (ui.MainFrame?.MiddleContent<CardsContentController>() is not { } cards || cards.Inventory.Find(static card => card.Owned) is not { } spare) return Say(face, text, NaratorType.UP_LEFT, about: null)(goOn);
        cards.ScrollToCard(spare);
        var slots = cards.Slots.Where(static slot => slot.Object.IsActive).ToList();
        // The hand drags from the spare card to the nearest slot. Both ends are worked out again
        // at each call, so they follow scrolling.
        var hand = Point(() => PlaceOf(spare), "UnitDrag", () => PlaceOf(spare) is { } from ? slots.Select(PlaceOf).OfType<Vector2>().MinBy(to => Vector2.Distance(from, to)) : null);
        var bubble = Show("NarratorTells");
        var free = slots.Select(static slot => slot.Object).Append(spare.Object).Append(Find(ObjectNames.MainFrame.ReturnButton, null)).OfType<SceneObject>().ToList();
        // Besides what she speaks of, she must leave free the slots, the spare card and the way
        // back, all of which the player may need.
        bubble.InChildren<NarratorPanel>()!.Init(NaratorType.DOWN_RIGHT, face, Text(text), tapToContinue: false, () => ([.. Look().Shown, .. free.Where(static thing => thing.Alive()).Select(Sight.Of).OfType<Box>()], []));
        // A copy, as the deck is compared with it later to notice the swap.
        var team = cards.Deck.Slots.ToList();
        // A hold on the turns, not the field of the same name, which ends the music.
        var silence = ui.Turns.Hold();
        var waiting = Until(() =>
        {
            // A window that he opens has his attention.
            if (bubble.Alive()) bubble.ActiveSelf = Windows.GetWindowsCount() == 0;
            // Goes on as soon as the deck differs, also in its order, but also when the card
            // screen is closed or hidden. Going on is therefore no proof of a swap.
            return !cards.Alive() || !cards.View.screen.ActiveSelf || !team.SequenceEqual(cards.Deck.Slots);
        })(goOn);
        return new Undo(() =>
        {
            waiting.Dispose();
            silence.Dispose();
            hand.Dispose();
            bubble.Destroy();
        });

        // No place while a window is open or the thing is scrolled out of its list, so the hand
        // never points at something hidden.
        Vector2? PlaceOf(Component thing) => thing.Alive() && Windows.GetWindowsCount() == 0 && !IsScrolledAway(thing) ? ui.Stage.Pointers.PlaceOf(thing.Object) : null;

        static bool IsScrolledAway(Component thing) => thing.Object.InParents<ScrollComponent>() is { } list && !list.Catches(thing.Rect.ToWorld(thing.Rect.Rect.Center));
    };

    public Step Explain(string at, string text, float timeToRead, string? besides, bool hopping) => goOn =>
    {
        var bubble = Show("TutorialText").Get<TextBubble>()!;
        var others = new List<SceneObject>();
        // Several things may bear this name; those not seen are sorted out below.
        if (besides is not null) ui.Env.SceneCanvas.Object.FindAllDeep(besides, ref others);
        bubble.Init(Find(at, null) ?? throw new LessonException($"there is no {at} to explain"), Text(text), timeToRead, others.FindAll(Staging.Highlight.IsSeen), hopping);
        var cover = Lock();
        var reading = Run(Wait.Until(() => bubble.WasRead), goOn);
        return new Undo(() =>
        {
            reading.Dispose();
            cover.Dispose();
            bubble.Object.Destroy();
        });
    };

    /// <summary>
    /// Only the highlighted thing and the OK button of a message answer while this lasts. The press
    /// may come before the method returns, when the click that answered her last line already lay
    /// on the thing.
    /// </summary>
    public IDisposable Highlight(string name, string? parent)
    {
        var light = Show("Highlight").Get<Highlight>()!;
        var restriction = ui.Stage.Pointers.Restrict(thing => thing.Name == ObjectNames.Windows.BtnMessageOk || light.Answers(thing));
        light.Init(() => Find(name, parent), () => Lost?.Invoke($"{name} cannot be pressed"));

        // Who clicked right there while she still spoke of it need not do so again.
        if (answer is { } click && click.Time == ui.Clock.UnscaledTime && light.Covers(click.Pixel)) light.Press();
        return new Undo(() =>
        {
            restriction.Dispose();
            light.Object.DestroyNow();
        });
    }

    public IDisposable Lock() => new Cover(unseen: true);

    public IDisposable Gesture(string movement) => Point(() => ui.Stage.ScreenSize / 2, movement);

    /// <summary>
    /// Looked up by name each time the hand asks, so it finds the thing even if the screen has been
    /// rebuilt.
    /// </summary>
    public IDisposable PointAt(string name) => PointAt(() => Find(name, null) is { } thing ? ui.Stage.Pointers.PlaceOf(thing) : null);

    public IDisposable PointAt(Func<Vector2?> place) => Point(place);

    public IDisposable Hint(string name)
    {
        // Counted in unscaled time, so a slowed game does not delay the hint.
        var from = ui.Clock.UnscaledTime + HintTime;
        return Point(() => ui.Clock.UnscaledTime >= from && Windows.GetWindowsCount() == 0 && Find(name, null) is { } thing ? ui.Stage.Pointers.PlaceOf(thing) : null);
    }

    public IDisposable ShowObjects(bool show, params IReadOnlyList<string> names)
    {
        // Only things whose state really changes are kept. When A and B are to be hidden and B
        // already is, the undo brings back A alone.
        var changed = ui.Env.SceneCanvas.Object.FindDeep(names).FindAll(thing => thing.ActiveSelf != show);
        foreach (var thing in changed) thing.ActiveSelf = show;
        return new Undo(() =>
        {
            foreach (var thing in changed.Where(static thing => thing.Alive())) thing.ActiveSelf = !show;
        });
    }

    public IDisposable Switch<T>(string name, bool on) where T : Component
    {
        // Searches the canvas first, then the whole stage. If nothing has that name, the list is
        // empty and both the switch and its undo do nothing.
        var changed = (ui.Env.SceneCanvas.Object.FindDeep(name) ?? ui.Stage.Find(name))?.AllInChildren<T>(includeInactive: true).FindAll(part => part.Enabled != on) ?? [];
        foreach (var part in changed) part.Enabled = on;
        return new Undo(() =>
        {
            foreach (var part in changed.Where(static part => part.Alive())) part.Enabled = !on;
        });
    }

    public IDisposable HoldMap()
    {
        // Outside the map there is nothing to hold. The undo gives back swiping, but not the
        // automatic actions cancelled here.
        if (ui.Stage.Find<IMap>() is not { } map) return Undo.Nothing;
        map.CancelAutomaticActions(WorldMap.VersusWindow);
        map.SwipeEnabled = false;
        return new Undo(() => map.SwipeEnabled = true);
    }

    public void OpenBattle(string missionId) => (ui.Stage.Find<IMap>()?.Handler as MapHandler)?.StartMission(missionId);

    public void OpenWindow(string name, object? param) => ui.WindowManager.OpenWindow(name, param);

    public bool IsOpen(string window) => Windows.IsOpen(window);

    public void Send(Types type, string? param) => Event.Send(type, param);

    private string Text(string key) => ui.Context.TextManager.GetText(key);

    /// <summary>Screens that are kept for later have things of the same name, which are not seen.</summary>
    private SceneObject? Find(string name, string? parent)
    {
        var found = new List<SceneObject>();
        ui.Env.SceneCanvas.Object.FindAllDeep(name, ref found);
        // With a parent, only a seen thing below it will do, else null. Without one, the search
        // falls back to the stage, where it is not checked whether the thing is seen.
        return found.Find(thing => Staging.Highlight.IsSeen(thing) && (parent is null || IsBelow(thing, parent))) ?? (parent is null ? ui.Stage.Find(name) : null);
    }

    private static bool IsBelow(SceneObject thing, string name)
    {
        // Begins with the parent, so a thing is not below itself.
        for (var at = thing.Parent; at is not null; at = at.Parent)
        {
            if (at.Name == name) return true;
        }

        return false;
    }

    private bool IsQuiet() =>
        !ui.IsLoadingScene
        && ui.Stage.Pointers.Enabled
        && Windows.GetWindowsCount() == 0
        && !ui.Env.SceneCanvas.NetActionLoading.IsActive;

    /// <summary>
    /// Whatever she says, she speaks of what is highlighted and of what hands point at: nothing may cover that. In battles both
    /// leaders are better seen, too.
    /// </summary>
    /// <param name="about">Something else that she speaks of.</param>
    private (IReadOnlyList<Box> Shown, IReadOnlyList<Box> Faces) Look(SceneObject? about = null)
    {
        var lights = ui.Stage.FindAll<Highlight>().Select(static light => light.Target is { } target ? Sight.Of(target) : null);
        var hands = ui.Stage.FindAll<Pointer>().Select(static hand => hand.Room);
        // The cast holds because Battle always makes a LessonBattle. Entries without a box are
        // null and drop out in the next line.
        var leaders = ui.Stage.Find<BattleSession>() is null ? [] : ((LessonBattle)Battle).Leaders.Select(leader => Sight.Of(leader));
        return ([.. lights.Concat(hands).Append(about is null ? null : Sight.Of(about)).OfType<Box>()], [.. leaders.OfType<Box>()]);
    }

    private Undo Point(Func<Vector2?> place, string movement = "Tap", Func<Vector2?>? goal = null)
    {
        var hand = Show("Pointer");
        hand.Get<Pointer>()!.Init(place, movement, goal);
        return new Undo(hand.Destroy);
    }

    private SceneObject Show(string template) =>
        Root.Setup.Templates.Make(Folder + template, ui.Env.SceneCanvas.TopPanel.Object) ?? throw new LessonException($"there is no template {template}");

    /// <summary>Outside of battles Tilda has music of her own.</summary>
    private Undo Accompany()
    {
        if (ui.Stage.Find<BattleSession>() is not null) return Undo.Nothing;
        // Keeps the music going from line to line: if one ends and the next begins 5 seconds
        // later, the countdown of 8 is stopped and the same music plays on.
        silence?.Stop();
        music ??= ui.Context.SoundManager.InviteMusic("LessonMusic");
        return new Undo(() =>
        {
            // With two lines at once, the countdown of the first to end is replaced, so the full
            // time runs from the last.
            silence?.Stop();
            silence = ui.StartTask(EndMusic());
        });

        IEnumerator<Wait> EndMusic()
        {
            yield return Wait.RealSeconds(MusicTail);
            music?.Dispose();
            music = null;
        }
    }

    /// <summary>She comes as soon as she has left from the time before.</summary>
    private IEnumerator<Wait> Speak(string window, NarratorController.Params line)
    {
        if (!Windows.IsOpen(window) && !Windows.CanOpenWindow(window)) yield return Wait.Until(() => Windows.CanOpenWindow(window));
        // An open window takes the new line as it is. If none can be opened, the line counts as
        // answered, or the lesson would wait for good.
        if (Windows.GetWindow(window) is { } open) open.Init(line);
        else if (NarratorController.Open(line, addBG: false, toFrontLayer: true, window) is null) line.OkAction();
    }

    /// <summary>If she has more to say, she stays.</summary>
    private IEnumerator<Wait> CloseUnlessNeeded(string window)
    {
        yield return Wait.EndOfFrame;
        if (Windows.GetWindow(window) is NarratorController { IsHeard: true }) Windows.CloseWindow(window);
    }

    /// <summary>
    /// Goes on once, after the wait, unless the undo has stopped the task before.
    /// </summary>
    private Undo Run(Wait wait, Action goOn)
    {
        var task = ui.StartTask(Steps());
        return new Undo(task.Stop);

        IEnumerator<Wait> Steps()
        {
            yield return wait;
            goOn();
        }
    }
}
