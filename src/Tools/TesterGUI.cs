using System.Globalization;
using Ostrel.Engine.Ui;
using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.Core.Analytics;

namespace Ostrel.Tools;

/// <summary>
/// Buttons for what players cannot try at will: videos, counted events, a crash. Whoever draws the path through the
/// corners of the screen in one stroke opens it, and closes it again.
/// </summary>
public sealed class TesterGUI : QuickUi
{
    public const string DefaultSequence = "TL;TR;BR;BL";

    private const float CornerSize = 0.2f;

    private static readonly BaseLog Log = Logging.Get("default");

    private readonly List<string> inputSequence = [];
    private readonly TaleTrials tales = new();
    private string[] sequenceArray = [];
    private string lastCorner = "";
    private FPSCounter? counter;

    /// <summary>The corners in their order, such as "TL;BR"; U and D may stand for T and B. One that makes no sense opens nothing.</summary>
    public string Sequence
    {
        set
        {
            string[] corners = [.. value.ToUpperInvariant().Split(';', StringSplitOptions.RemoveEmptyEntries).Select(static corner => corner.Replace('U', 'T').Replace('D', 'B'))];
            var isValid = corners.Length > 0 && Array.TrueForAll(corners, static corner => corner is "TL" or "TR" or "BL" or "BR");
            sequenceArray = isValid ? corners : [];
            if (!isValid) Log.Error("Sequence is invalid. Not possible to unlock screen with this sequence.");
        }
    }

    public bool Hidden { get; private set; } = true;

    /// <summary>The server can ask all testers to use it, whatever they know of command lines.</summary>
    public static IEnumerator<Wait> CreateWhenWanted(Stage stage)
    {
        yield return Wait.Until(static () => SdkCore.GetService<IFirebaseRemoteConfigService>()?.RemoteConfig.GetValueOrDefault("TESTER_GUI_ON") == "TRUE");
        Create<TesterGUI>(stage).Sequence = DefaultSequence;
    }

    protected override void OnGui()
    {
        Follow();
        if (Hidden) return;
        tales.Draw(this);
        if (Item("Exit Tester Mode", 0.8f, 0)) Hidden = true;
        if (Item("Firebase Log Event", 0, 0.1f)) SdkCore.GetService<IFirebaseService>()?.LogEvent("testEvent", new Dictionary<string, object?> { ["keyA"] = 1f, ["keyB"] = "val2", ["keyC"] = 15 });
        if (Item("Firebase Fetch RemoteConfig", 0.2f, 0.1f)) SdkCore.GetService<IFirebaseRemoteConfigService>()?.FetchRemoteConfig();
        if (Item("CRASH TEST", 0.8f, 0.1f)) new Thread(static () => throw new InvalidOperationException("This is a test crash, ignore.")).Start();
        if (Item("Show FPS", 0.8f, 0.3f) && counter is null) counter = Create<FPSCounter>(Stage);
        if (!Item("Hide FPS", 0.8f, 0.4f)) return;
        counter?.Object.Destroy();
        counter = null;
    }

    protected override void OnDestroyed()
    {
        counter?.Object.Destroy();
        tales.End();
    }

    /// <summary>A button; places and sizes are shares of the screen.</summary>
    public bool Item(string caption, float x, float y, float width = 0.2f) => Button(Share(x, y, width, 0.1f), caption);

    public Box Share(float x, float y, float width, float height) => new(new Vector2(x, y) * ScreenSize, new Vector2(width, height) * ScreenSize);

    /// <summary>The last corners of a stroke count; any before them do not matter.</summary>
    private void Follow()
    {
        var controls = Stage.Controls;
        if (controls.PointerWentDown)
        {
            inputSequence.Clear();
            lastCorner = "";
        }

        if (!controls.IsPointerDown || FindCorner(controls.Pointer / ScreenSize) is var corner && corner == lastCorner) return;
        lastCorner = corner;
        if (corner.Length > 0) inputSequence.Add(corner);
        if (sequenceArray.Length == 0 || !inputSequence.TakeLast(sequenceArray.Length).SequenceEqual(sequenceArray)) return;
        inputSequence.Clear();
        Hidden = !Hidden;
    }

    private static string FindCorner(Vector2 share)
    {
        var row = share.Y >= 1 - CornerSize ? "T" : share.Y <= CornerSize ? "B" : "";
        var column = share.X <= CornerSize ? "L" : share.X >= 1 - CornerSize ? "R" : "";
        return row.Length > 0 && column.Length > 0 ? row + column : "";
    }
}

/// <summary>The frames of a second, smoothed.</summary>
public sealed class FPSCounter : QuickUi
{
    private const float Smoothing = 0.9f;
    private const float RefreshTime = 0.4f;

    private float average = 1;
    private float sinceUpdate;
    private int fps;

    protected override void OnGui()
    {
        if (Clock.UnscaledDelta > 0) average = Smoothing * average + (1 - Smoothing) / Clock.UnscaledDelta;
        if (sinceUpdate < RefreshTime) sinceUpdate += Clock.Delta;
        else (fps, sinceUpdate) = ((int)MathF.Round(average), 0);
        Button(new Box(new Vector2(0.8f, 0.75f) * ScreenSize, new Vector2(0.2f, 0.1f) * ScreenSize), fps.ToString(CultureInfo.InvariantCulture));
    }
}
