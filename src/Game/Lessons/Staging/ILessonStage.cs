namespace Ostrel.Game.Lessons.Staging;

/// <summary>
/// All that a lesson can do: speak, point, lock, stop the battle, and wait for the player. What comes back from the first
/// four is held for as long as it shall last.
/// </summary>
public interface ILessonStage
{
    /// <summary>The battle that runs.</summary>
    ILessonBattle Battle { get; }

    /// <summary>Until that happens.</summary>
    Step On(Types type, string? param = null, string? param2 = null);

    Step Until(Func<bool> holds);

    Step Seconds(float seconds);

    /// <summary>Until the player sees the screen, and nothing else speaks to him.</summary>
    Step Turn();

    /// <summary>Until the player has read it and clicks. For what he is to do there is <see cref="Tell"/>.</summary>
    /// <param name="face">How she looks.</param>
    /// <param name="text">What she says.</param>
    /// <param name="place">Where she likes best to stand.</param>
    /// <param name="about">The thing that she speaks of.</param>
    Step Say(NaratorEmotion face, string text, NaratorType place = NaratorType.UP_LEFT, string? about = null);

    /// <summary>Says it beside something that the player is to do, and leaves the mouse to him.</summary>
    IDisposable Tell(NaratorEmotion face, string text, NaratorType place = NaratorType.UP_LEFT);

    /// <summary>Says it while a hand drags a card of the collection into the team, until the player has done the same or has something else in mind.</summary>
    Step TellToSwap(NaratorEmotion face, string text);

    /// <summary>A small bubble at something on the screen, until the player clicks anywhere.</summary>
    /// <param name="at">What it explains.</param>
    /// <param name="text">The explanation.</param>
    /// <param name="timeToRead">Seconds before a click counts.</param>
    /// <param name="besides">Things of that name are spoken of as well.</param>
    /// <param name="hopping">One after the other they hop.</param>
    Step Explain(string at, string text, float timeToRead = 1, string? besides = null, bool hopping = false);

    /// <summary>Everything but that object is dark and out of reach, and a hand points at it.</summary>
    /// <param name="name">The object.</param>
    /// <param name="parent">It is looked for in there only.</param>
    IDisposable Highlight(string name, string? parent = null);

    /// <summary>Nothing can be touched, not even a window that opens: only for what ends by itself.</summary>
    IDisposable Lock();

    /// <summary>A hand over the whole screen that shows a movement.</summary>
    IDisposable Gesture(string movement);

    /// <summary>A hand points there while she speaks of it.</summary>
    IDisposable PointAt(string name);

    /// <summary>A hand at that pixel, wherever it moves.</summary>
    IDisposable PointAt(Func<Vector2?> place);

    /// <summary>A hand points there after a while, and leaves everything else as it is.</summary>
    IDisposable Hint(string name);

    /// <summary>Things of the screen appear, or disappear. What is not there is left out.</summary>
    IDisposable ShowObjects(bool show, params IReadOnlyList<string> names);

    /// <summary>A thing, or what lies on it, does something or does not: a <see cref="DragComponent"/> lets itself be dragged, for example.</summary>
    /// <typeparam name="T">What is switched.</typeparam>
    IDisposable Switch<T>(string name, bool on) where T : Component;

    /// <summary>The map neither opens the next battle by itself nor turns to another region.</summary>
    IDisposable HoldMap();

    /// <summary>Opens the last screen before that battle.</summary>
    void OpenBattle(string missionId);

    void OpenWindow(string name, object? param = null);

    bool IsOpen(string window);

    void Send(Types type, string? param = null);
}

/// <summary>What a lesson can do in a battle. Cards are counted from 0.</summary>
public interface ILessonBattle
{
    /// <summary>It may stand still while the player learns: nobody else plays along.</summary>
    bool CanWait { get; }

    /// <summary>The player chooses a place for a spell.</summary>
    bool IsAiming { get; }

    /// <summary>The button for the skill of a unit; null when there is none in this battle.</summary>
    string? SkillButton { get; }

    bool IsSkillReady { get; }

    /// <summary>No opponent is on his way.</summary>
    bool IsRoadQuiet { get; }

    /// <summary>An opponent has come so far that a spell does not miss him.</summary>
    bool IsSomebodyNear { get; }

    /// <summary>A spell that can be thrown now and would hit three opponents, with the kind of one in their middle.</summary>
    (int Card, string Kind)? FindGoodThrow();

    /// <summary>The place of that unit's or spell's card in the hand; null when it has stayed at home.</summary>
    int? FindCard(string id);

    IDisposable Pause();

    IDisposable SlowDown(float speed);

    /// <summary>Until so many seconds of battle have passed.</summary>
    Step After(float seconds);

    /// <summary>The card has rested, and there is enough energy for it.</summary>
    bool IsReady(int card);

    /// <summary>The card has rested after so many seconds; 0 is now.</summary>
    void RestCard(int card, float seconds);

    void SetEnergy(float energy);

    /// <summary>The card has rested, and there is enough energy for it.</summary>
    void GetReady(int card);

    void SetRange(int card, int range);

    IDisposable LockCards(params IReadOnlyCollection<int> cards);

    /// <summary>Energy is kept for that card.</summary>
    IDisposable LockAllCardsBut(int card);

    /// <summary>Only the battlefield and windows can be touched, and what the player is aiming taken back.</summary>
    IDisposable LockButtons();

    /// <summary>Tells when a unit comes to the player's side.</summary>
    IDisposable OnSummoned(Action tell);

    /// <summary>Opponents wait where they are, and go on when what was thrown at them has struck.</summary>
    IDisposable HoldOpponents();

    /// <summary>
    /// The pixel of an opponent, wherever he goes: one of that kind if there is one, else the foremost. When he falls, that of
    /// another who can be seen together with his place, or none.
    /// </summary>
    Func<Vector2?> FollowEnemy(string kind = "");

    /// <summary>The view glides so close to the player's own side that the other one is out of sight.</summary>
    Step LookHome();

    /// <summary>The view glides until so many units of the road are seen, and from then on nobody sees more at once.</summary>
    Step SetCameraRange(float range, float seconds);

    bool Sees(string name);

    /// <summary>The view is as wide as it can be.</summary>
    bool SeesAll { get; }

    /// <summary>Units of the road that can be seen at once.</summary>
    float WidestView { get; }

    IDisposable ForbidZoom();

    IDisposable ForbidSwipe();
}

/// <summary>What many lessons do.</summary>
public static class LessonStageExtensions
{
    /// <summary>Until the player has pressed it; nothing else can be pressed.</summary>
    public static Step Press(this ILessonStage stage, string name, string? parent = null) => goOn =>
    {
        var light = stage.Highlight(name, parent);
        var click = stage.On(Types.Click, name)(goOn);
        return new Undo(() =>
        {
            click.Dispose();
            light.Dispose();
        });
    };

    /// <summary>The same, with a word about it.</summary>
    public static Step Ask(this ILessonStage stage, string name, NaratorEmotion face, string text, string? parent = null, NaratorType place = NaratorType.UP_LEFT) => goOn =>
        stage.Tell(face, text, place).During(stage.Press(name, parent))(goOn);

    /// <summary>For as long as that lasts.</summary>
    public static Step During(this IDisposable held, Step step) => goOn =>
    {
        IDisposable waiting;
        try
        {
            waiting = step(goOn);
        }
        catch
        {
            held.Dispose();
            throw;
        }

        return new Undo(() =>
        {
            waiting.Dispose();
            held.Dispose();
        });
    };
}
