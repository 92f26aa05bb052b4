using Ostrel.Engine.Ui;
using KeyboardKey = Raylib_cs.KeyboardKey;

namespace Ostrel.Tools.Debugging;

/// <summary>A row of tabs over the game, and below them the page of the one pressed last. F1 shows and hides it all.</summary>
public sealed class ConsoleWindow : QuickUi
{
    private const float EGDE_GAP = 5;
    private const float WINDOW_GAP = 48;
    private const float BUTTON_WIDTH = 160;
    private const float BUTTON_HEIGHT = 40;

    private readonly List<ConsoleSubWindow> subWindows = [];
    private bool isHidden;

    /// <summary>None at first, and after a second press of its tab.</summary>
    public ConsoleSubWindow? ActiveWindow { get; private set; }

    public static ConsoleWindow CreateInstance(Stage stage)
    {
        var console = Create<ConsoleWindow>(stage);
        foreach (var page in (ReadOnlySpan<ConsoleSubWindow>)
        [
            new DebugConsoleSubWindow(), new FpsSubWindow(), new LocalizationSubWindow(), new ObjectPoolSubWindow(), new ServerSubWindow(), new TextSubWindow(),
        ])
        {
            console.AddSubWindow(page);
        }

        return console;
    }

    public void AddSubWindow(ConsoleSubWindow page) => subWindows.Add(page);

    protected override void OnGui()
    {
        if (Stage.Controls.WasPressed(KeyboardKey.F1)) isHidden = !isHidden;
        if (isHidden) return;
        for (var i = 0; i < subWindows.Count; i++)
        {
            var tab = new Box(new Vector2(EGDE_GAP + i * (BUTTON_WIDTH + EGDE_GAP), EGDE_GAP), new Vector2(BUTTON_WIDTH, BUTTON_HEIGHT));
            if (Button(tab, subWindows[i].Name)) ActiveWindow = ActiveWindow == subWindows[i] ? null : subWindows[i];
            subWindows[i].DrawOver(this);
        }

        if (ActiveWindow is null) return;
        var room = new Vector2(ScreenSize.X - 2 * EGDE_GAP, ScreenSize.Y - WINDOW_GAP - EGDE_GAP);
        ActiveWindow.OnDraw(this, Window(new Box(new Vector2(EGDE_GAP, WINDOW_GAP), Vector2.Min(room, ActiveWindow.Size)), ActiveWindow.Name));
    }

    protected override void OnDestroyed()
    {
        foreach (var page in subWindows) page.Dispose();
    }
}

/// <summary>One page of the console.</summary>
public abstract class ConsoleSubWindow(string name) : IDisposable
{
    public string Name => name;

    /// <summary>At most; as large as the screen if nothing else is said.</summary>
    public virtual Vector2 Size => new(float.MaxValue);

    /// <param name="gui">What it is drawn with.</param>
    /// <param name="place">Its room below the title.</param>
    public abstract void OnDraw(QuickUi gui, Box place);

    /// <summary>Drawn over the game while the console is there, also when another page is open.</summary>
    public virtual void DrawOver(QuickUi gui)
    {
    }

    public virtual void Dispose() => GC.SuppressFinalize(this);

    /// <summary>Buttons side by side.</summary>
    protected static Box Cell(Box place, int column, float width = 130, float height = 34) =>
        new(place.Min + new Vector2(column * (width + 6), 6), new Vector2(width, height));
}
