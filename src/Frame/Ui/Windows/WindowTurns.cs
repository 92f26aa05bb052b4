namespace Ostrel.Frame.Ui.Windows;

/// <summary>Who wants to say something without being asked; the first of them goes first.</summary>
public enum Speaker
{
    Privacy,
    Lesson,
    Unlock,
    Inbox,
    News,
    Rating,
}

/// <summary>
/// The one place that decides who may open a window by itself: one after the other, only on the map with nothing else on
/// screen. Nobody is forgotten; a window that went with its scene before the player closed it comes again.
/// </summary>
/// <param name="isFree">The player would see the window and could answer it.</param>
public sealed class WindowTurns(Func<bool> isFree)
{
    private const int MaxTries = 3;

    private readonly List<Speech> waiting = [];
    private Speech? current;
    private WindowController? window;
    private int holders;

    /// <summary>Somebody speaks or waits for it.</summary>
    public bool IsAsked => current is not null || waiting.Count > 0;

    /// <summary>Somebody speaks, or one of the first up to this one will as soon as the player can listen where he is.</summary>
    public bool IsAskedHere(Speaker last) => current is not null || waiting.Exists(speech => speech.Speaker <= last && speech.IsDue);

    /// <summary>Nobody speaks, and the player could listen at this moment.</summary>
    public bool IsFree => current is null && holders == 0 && isFree();

    /// <summary>Opens a window as soon as its turn has come.</summary>
    /// <param name="speaker">Who asks.</param>
    /// <param name="key">What it is about: who asks twice for the same is heard once, with his last words.</param>
    /// <param name="open">Opens the window and returns it.</param>
    /// <param name="when">What else must be so, such as the section that is open; others go first meanwhile.</param>
    /// <param name="priority">Among what the same one has to say, the highest first.</param>
    public void Ask(Speaker speaker, string key, Func<WindowController?> open, Func<bool>? when = null, int priority = 0)
    {
        if (current?.Key == key) return;
        if (waiting.FindIndex(speech => speech.Key == key) is >= 0 and var again)
        {
            waiting[again] = waiting[again] with { Open = open };
            return;
        }

        var speech = new Speech(speaker, key, open, when, priority);
        var at = waiting.FindIndex(other => other.Speaker > speaker || (other.Speaker == speaker && other.Priority < priority));
        waiting.Insert(at < 0 ? waiting.Count : at, speech);
    }

    /// <summary>Takes back what has not been shown yet.</summary>
    public void Withdraw(string key) => waiting.RemoveAll(speech => speech.Key == key);

    /// <summary>Nobody else may speak as long as the result is held: a lesson or a celebration goes on.</summary>
    public IDisposable Hold() => new Silence(this);

    /// <summary>Called every frame.</summary>
    public void Update()
    {
        if (current is not null && !HasEnded()) return;
        if (waiting.Count == 0 || !IsFree) return;
        if (waiting.Find(static speech => speech.IsDue) is not { } next) return;
        waiting.Remove(next);
        Open(next);
    }

    private void Open(Speech speech)
    {
        window = speech.Open();
        if (window is not null)
        {
            current = speech;
            window.View.CloseStart += OnClose;
        }
        else if (++speech.Tries < MaxTries)
        {
            waiting.Insert(0, speech);
        }
        else
        {
            Logging.Get("default").Error($"{speech.Key} cannot be shown");
        }
    }

    /// <summary>One that was not closed went with its scene.</summary>
    private bool HasEnded()
    {
        if (window.Alive()) return false;
        if (current is not null) waiting.Insert(0, current);
        current = null;
        return true;
    }

    private void OnClose(Window closed)
    {
        closed.CloseStart -= OnClose;
        (current, window) = (null, null);
    }

    private sealed record Speech(Speaker Speaker, string Key, Func<WindowController?> Open, Func<bool>? When, int Priority)
    {
        public bool IsDue => When?.Invoke() != false;

        public int Tries { get; set; }
    }

    private sealed class Silence : IDisposable
    {
        private WindowTurns? turns;

        public Silence(WindowTurns turns)
        {
            this.turns = turns;
            turns.holders++;
        }

        public void Dispose()
        {
            if (turns is not null) turns.holders--;
            turns = null;
        }
    }
}
