/*
 * Plays the screens and the battle for lessons under test, without drawing anything. What a lesson
 * asks for is noted in shared fields: a spoken line, a wanted object, open waits, coming events
 * and held names. Each Play moves the clock on, continues the waits that are over and then does
 * one thing, taking queued events before the spoken line and that before the wanted object. Its
 * events go through the same dispatcher on which On listens, which drives the lesson to its next
 * step. Disposing what a call returned takes its note back, so Held shows what is still in force.
 */
using Ostrel.Game.Lessons;
using Ostrel.Game.Lessons.Staging;
using Ostrel.Game.Map;

namespace Ostrel.Game.Tests.Lessons;

/// <summary>A stage without screens, and somebody who does what lessons show him: one thing in each <see cref="Play"/>.</summary>
internal sealed class PlayedStage(IEventDispatcher events) : ILessonStage, ILessonBattle
{
    /// <summary>
    /// More than a text for Held: Play looks for this very string to decide whether battle time
    /// moves on.
    /// </summary>
    private const string Stopped = "the battle is stopped";
    private const string Spell = "Lightning1";

    /// <summary>What the game does when something is clicked.</summary>
    private static readonly Dictionary<string, Event> Answers = new()
    {
        [ObjectNames.Home.BtnLandingFirst] = new(Types.MapRegionReady, "1", "1"),
        [ObjectNames.Home.BackToLanding] = new(Types.MainFrameSectionLoaded, "LandingContent"),
        [ObjectNames.Home.BtnLanding + Globals.TROPHY_ARENA] = new(Types.MainFrameSectionLoaded, "YVArenaContent"),
        [ObjectNames.MainFrame.YVArena] = new(Types.MainFrameSectionLoaded, "YVArenaContent"),
        [ObjectNames.MainFrame.Clans] = new(Types.ActionFinished, "SuggestedClans"),
        [ObjectNames.MainFrame.BtnHudXpIcon] = new(Types.WindowOpenFinished, KXUiConfig.Window.PlayerProfileWindow),
        [ObjectNames.MainFrame.BtnNewQuests] = new(Types.WindowOpenFinished, KXUiConfig.Window.QuestsLandingWindow),
        [ObjectNames.Home.BtnCustomize] = new(Types.WindowOpenFinished, KXUiConfig.Window.CustomisationWindow),
        [ObjectNames.Map.FinishButton] = new(Types.Click, MapHandler.FinishLeague),
        [ObjectNames.Versus.BtnUnit + "Peasant1"] = new(Types.WindowOpenFinished, KXUiConfig.Window.CardInfoWindow),
        [ObjectNames.MainFrame.Cards] = new(Types.MainFrameSectionLoaded, "CardsContent"),
        [ObjectNames.MainFrame.Shop] = new(Types.MainFrameSectionLoaded, "ShopContent"),
        ["FreeChestBronze"] = new(Types.ActionFinished, "FreeChestCollected"),
        [ObjectNames.Versus.BtnTeamManagement] = new(Types.MainFrameSectionLoaded, "CardsContent"),
        ["Zoom"] = new(Types.ZoomLimit, "min"),
    };

    private readonly List<string> held = [];
    private readonly List<(Func<bool> IsOver, Action GoOn)> waiting = [];
    /// <summary>
    /// Play dispatches one of these per call, in order, and does nothing else he could do until the
    /// queue is empty.
    /// </summary>
    private readonly Queue<Event> coming = [];
    /// <summary>
    /// Values of fought, not of time, by card index 0 to 5; a card therefore does not recover while
    /// the battle is stopped.
    /// </summary>
    private readonly int[] restsUntil = new int[6];
    private (string Window, Action GoOn)? said;
    private string? wanted;
    private int time;

    /// <summary>Without the moments in which the battle stood still.</summary>
    private int fought;
    private bool hasSwiped;
    /// <summary>
    /// A value of time, so aiming ends even in a stopped battle. Zero means that neither skill nor
    /// spell has been used yet, which IsReady relies on.
    /// </summary>
    private int aimsUntil;

    /// <summary>What is dark, locked, stopped or pointed at.</summary>
    public IReadOnlyList<string> Held => held;

    /// <summary>The keys of everything that was said.</summary>
    public List<string> Said { get; } = [];

    /// <summary>He spends his energy elsewhere in the moment in which he is first asked for a card.</summary>
    public bool IsHasty { get; set; }

    /// <summary>The cards he has taken along.</summary>
    public List<string> Hand { get; set; } = ["Peasant1", "Archer1", "Knight1", Spell, "Goblin1", "Warrior1"];

    public ILessonBattle Battle => this;

    public bool CanWait => true;

    public bool IsAiming => time < aimsUntil;

    public string SkillButton => "BtnSkill_GroundSpikes";

    /// <summary>
    /// Turns false with the first click on a skill or on the spell card and stays so.
    /// </summary>
    public bool IsSkillReady { get; private set; } = true;

    public bool IsRoadQuiet => fought > 2;

    public bool IsSomebodyNear => fought > 2;

    /// <summary>False when there was nothing to do.</summary>
    public bool Play()
    {
        time++;
        if (!held.Contains(Stopped)) fought++;
        // The copy lets GoOn add or remove waits during the loop. Remove is asked first because an
        // earlier GoOn may already have undone this wait, which must then not go on.
        foreach (var wait in waiting.Where(static wait => wait.IsOver()).ToArray())
        {
            if (waiting.Remove(wait)) wait.GoOn();
        }

        if (coming.TryDequeue(out var next))
        {
            events.Dispatch(next);
        }
        else if (said is var (window, goOn))
        {
            // Cleared before goOn, since the lesson may say its next line in there. In that case
            // said is set again and no WindowClose is sent, as the narrator's window stays in use.
            said = null;
            goOn();
            events.Dispatch(new Event(Types.Click, window));
            if (said is null) events.Dispatch(new Event(Types.WindowClose, window));
        }
        else if (wanted is [.. var hand, var place] && hand == ObjectNames.Battle.BtnUnit && (IsHasty || !IsReady(place - '0')))
        {
            // A hasty player finds all cards resting once: at fought 10 they are ready again at
            // 13. Without haste this branch just lets a turn pass until the wanted card is ready.
            if (IsHasty) Array.Fill(restsUntil, fought + 3);
            IsHasty = false;
        }
        else if (wanted is { } thing)
        {
            // With time at 10, aimsUntil becomes 13, so IsAiming holds up to 12 and is false from
            // the third Play after this one.
            if (thing.StartsWith(ObjectNames.Battle.BtnSkill, StringComparison.Ordinal) || thing == ObjectNames.Battle.BtnUnit + FindCard(Spell)) (IsSkillReady, aimsUntil) = (false, time + 3);
            // Only queued here, while the click below is dispatched at once; a lesson hears the
            // click first and the game's answer in a later Play.
            if (Answers.TryGetValue(thing, out var answer)) coming.Enqueue(answer);
            // The last character of the name is taken as the card's index, so it has to be a digit
            // from 0 to 5.
            if (thing.StartsWith(ObjectNames.Battle.BtnUnit, StringComparison.Ordinal)) restsUntil[thing[^1] - '0'] = fought + 2;
            hasSwiped |= thing == "Swipe";
            // Queued behind the chest's own answer, so ActionFinished comes before the reward
            // window opens and closes.
            if (thing == "FreeChestBronze") OpenWindow(KXUiConfig.Window.ChestRewardWindow, null);
            if (thing is not ("Swipe" or "Zoom")) events.Dispatch(new Event(Types.Click, thing));
        }
        else
        {
            // Open waits count as something to do, because a further Play moves the time they may
            // depend on. With none left, nothing here can carry the lesson on.
            return waiting.Count > 0;
        }

        return true;
    }

    /// <summary>
    /// Listens only from the moment the step is started. The handler is kept in a variable so that
    /// Unregister gets the same delegate as Register.
    /// </summary>
    public Step On(Types type, string? param, string? param2) => goOn =>
    {
        var trigger = new Trigger(type, param, param2);
        Action<Event> hear = happened =>
        {
            if (trigger.IsEqual(happened)) goOn();
        };
        events.Register(hear);
        return new Undo(() => events.Unregister(hear));
    };

    /// <summary>
    /// The condition is asked by Play and not here, so even one that already holds goes on with the
    /// next Play at the earliest.
    /// </summary>
    public Step Until(Func<bool> holds) => goOn =>
    {
        var wait = (holds, goOn);
        waiting.Add(wait);
        return new Undo(() => waiting.Remove(wait));
    };

    public Step Seconds(float seconds) => After(seconds);

    public Step Turn() => After(0);

    /// <summary>
    /// The length is ignored. Made at time 5, over is 6, and the step goes on at 7, in the second
    /// Play. The count starts when After is called, not when its step is started.
    /// </summary>
    public Step After(float seconds)
    {
        var over = time + 1;
        return Until(() => time > over);
    }

    public Step Say(NaratorEmotion face, string text, NaratorType place, string? about) => goOn =>
    {
        Said.Add(text);
        said = (place == NaratorType.DOWN_RIGHT ? KXUiConfig.Window.TutorialNarratorDown : KXUiConfig.Window.TutorialNarrator, goOn);
        var own = said;
        // Takes back only its own line; if the lesson has said another one meanwhile, that one
        // stays.
        return new Undo(() => said = said == own ? null : said);
    };

    /// <summary>
    /// Needs no tap: it is held and not put into said, so Play leaves it alone until the lesson
    /// disposes it.
    /// </summary>
    public IDisposable Tell(NaratorEmotion face, string text, NaratorType place)
    {
        Said.Add(text);
        return Hold(text);
    }

    public Step TellToSwap(NaratorEmotion face, string text) => goOn =>
    {
        Said.Add(text);
        return Hold("a hand drags a card").During(After(0))(goOn);
    };

    /// <summary>
    /// Unlike in Say, the key is recorded and the place held as soon as Explain is called, before
    /// the returned step is started.
    /// </summary>
    public Step Explain(string at, string text, float timeToRead, string? besides, bool hopping)
    {
        Said.Add(text);
        return Hold(at).During(After(0));
    }

    public IDisposable Highlight(string name, string? parent) => Want(name);

    public IDisposable Gesture(string movement) => Want(movement);

    /// <summary>
    /// Only held, not wanted: a pointing hand alone does not make him click, whereas Highlight,
    /// Gesture and Hint do.
    /// </summary>
    public IDisposable PointAt(string name) => Hold($"a hand points at {name}");

    public IDisposable Hint(string name) => Want(name);

    public IDisposable Lock() => Hold("everything is locked");

    public IDisposable ShowObjects(bool show, params IReadOnlyList<string> names) => Hold(string.Join(", ", names));

    public IDisposable Switch<T>(string name, bool on) where T : Component => Hold(name);

    public IDisposable HoldMap() => Hold("the map is held");

    public void OpenBattle(string missionId) => coming.Enqueue(new(Types.WindowOpenFinished, ObjectNames.Versus.Ready));

    /// <summary>
    /// He closes it without being asked: opening and closing are two events, for two successive
    /// calls of Play.
    /// </summary>
    public void OpenWindow(string name, object? param)
    {
        coming.Enqueue(new(Types.WindowOpen, name));
        coming.Enqueue(new(Types.WindowCloseFinisihed, name));
    }

    public bool IsOpen(string window) => false;

    public void Send(Types type, string? param) => events.Dispatch(new Event(type, param));

    public (int Card, string Kind)? FindGoodThrow() => fought > 2 && IsReady(3) ? (3, "Goblin1") : null;

    /// <summary>
    /// IndexOf gives -1 for a card he has not taken along, which becomes null. With the default
    /// hand, "Lightning1" is 3.
    /// </summary>
    public int? FindCard(string id) => Hand.IndexOf(id) is >= 0 and var place ? place : null;

    public IDisposable Pause() => Hold(Stopped);

    public IDisposable SlowDown(float speed) => Hold("the battle is slow");

    /// <summary>
    /// The spell has a second condition: it is ready only as long as neither it nor the skill has
    /// been used. Without the spell in the hand, FindCard is null and the condition holds for each
    /// card.
    /// </summary>
    public bool IsReady(int card) => fought >= restsUntil[card] && (card != FindCard(Spell) || aimsUntil == 0);

    public void RestCard(int card, float seconds)
    {
    }

    public void SetEnergy(float energy)
    {
    }

    public void GetReady(int card)
    {
    }

    public void SetRange(int card, int range)
    {
    }

    public IDisposable LockCards(params IReadOnlyCollection<int> cards) => Hold($"{cards.Count} cards are locked");

    public IDisposable LockAllCardsBut(int card) => Hold("other cards are locked");

    public IDisposable LockButtons() => Hold("all buttons are locked");

    public IDisposable OnSummoned(Action tell) => Hold("somebody listens");

    public IDisposable HoldOpponents() => Hold("opponents wait");

    public IDisposable PointAt(Func<Vector2?> place) => Hold("a hand points at an opponent");

    public Func<Vector2?> FollowEnemy(string kind) => () => Vector2.Zero;

    public Step LookHome() => Seconds(0);

    public Step SetCameraRange(float range, float seconds) => After(seconds);

    /// <summary>
    /// One swipe brings everything into view, whatever the name.
    /// </summary>
    public bool Sees(string name) => hasSwiped;

    public bool SeesAll => false;

    public float WidestView => 20;

    public IDisposable ForbidZoom() => Hold("no zoom");

    public IDisposable ForbidSwipe() => Hold("no swipe");

    /// <summary>
    /// There is one wanted thing at a time and the latest wins. If A and then B are wanted, undoing
    /// A leaves B; undoing B leaves nothing, even if A is still held.
    /// </summary>
    private Undo Want(string thing)
    {
        wanted = thing;
        var highlight = Hold(thing);
        return new Undo(() =>
        {
            highlight.Dispose();
            if (wanted == thing) wanted = null;
        });
    }

    /// <summary>
    /// The same text may be in the list more than once and each undo removes one entry, so after
    /// two pauses both must be undone before the battle moves on.
    /// </summary>
    private Undo Hold(string what)
    {
        held.Add(what);
        return new Undo(() => held.Remove(what));
    }
}
