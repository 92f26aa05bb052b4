using Ostrel.Engine.Animation;
using Ostrel.Engine.Audio;
using Ostrel.Engine.Templates;
using Ostrel.Engine.Ui;
using Ostrel.Frame.Net;
using Ostrel.Frame.Resources;
using Ostrel.Game;
using Ostrel.Game.Ui.Events;
using Ostrel.Logic.Definitions.Document;
using KeyboardKey = Raylib_cs.KeyboardKey;

namespace Ostrel.Tools.Gallery;

/// <summary>Shows any template by name, with the sample texts that stand in it; windows as a player meets them.</summary>
public sealed class Gallery(ContentFolder content, IEngineLog log) : IDisposable
{
    private static readonly string[] FigureStates = ["Idle", "Move", "Attack", "Cast", "Summon", "Dazed", "Death"];

    private readonly SoundLibrary sounds = new(content, Path.Combine(Path.GetTempPath(), "ostrel-gallery"), log, silent: true);

    /// <summary>What the last one has remembered counts for nothing here.</summary>
    private readonly PassingFolder folder = new();

    private readonly Lazy<Data> data = new(() => JSONDataFactory.LoadFrom(content.Root));

    /// <summary>In which the texts stand.</summary>
    public DeviceLanguage Language { get; init; } = DeviceLanguage.English;

    /// <summary>All that can be shown, by resource path.</summary>
    public IReadOnlyList<string> Entries { get; } =
        [.. content.List("Prefabs", ".xml").Select(static path => path[..^".xml".Length])];

    /// <summary>
    /// Opens a window with the named entry: Page Up and Page Down go to its neighbours, F5 reads the
    /// files again, the digits put figures into their states, P shows how they are made. With
    /// <c>--shot</c> saves a picture of it and ends, with <c>--sheets</c> pictures of all drawings side by side, with
    /// <c>--windows</c> one of each window; the result is 1 when anything was wrong.
    /// </summary>
    public static int Run(ContentFolder content, ToolOptions asked)
    {
        var log = new ConsoleLog();
        if (asked.Find("--sheets") is { } folder)
        {
            new ContactSheets(content, log).Write(folder);
            return log.HasErrors ? 1 : 0;
        }

        using var gallery = new Gallery(content, log) { Language = asked.Language("--language") };
        if (asked.Find("--windows") is { } pictures)
        {
            gallery.SaveWindows(pictures, asked.Size("--size") ?? NativeWindow.UsualSize);
            return log.HasErrors ? 1 : 0;
        }

        var name = asked.Given.FirstOrDefault("Gallery/Kit");
        if (gallery.Find(name) is not { } entry)
        {
            log.Error($"there is no template \"{name}\"");
            return 1;
        }

        gallery.Show(entry, asked.Find("--shot"), asked.Seconds("--at", 0), asked.Size("--size") ?? NativeWindow.UsualSize, asked.Has("--points"));
        return log.HasErrors ? 1 : 0;
    }

    /// <summary>The entry of that path, or the first whose path ends so.</summary>
    public string? Find(string name) =>
        Entries.FirstOrDefault(entry => entry.Equals(name, StringComparison.OrdinalIgnoreCase))
        ?? Entries.FirstOrDefault(entry => entry.EndsWith("/" + name, StringComparison.OrdinalIgnoreCase));

    /// <summary>Replaces what the stage shows by the entry.</summary>
    public SceneObject Open(Stage stage, string entry)
    {
        var templates = new TemplateLibrary(stage, content.Open, [.. Features.Code, typeof(Gallery).Assembly]);
        templates.Read<AudioClip>(sounds.Load);
        GiveServices(templates);
        var shown = templates.Load(entry)!;
        if (BattleStand.Suits(shown))
        {
            var stand = BattleStand.Open(data.Value);
            stand.Show(shown);
            return stand.Object;
        }

        templates.LoadScene("Scenes/Gallery");

        // The prizes and buttons of an event's place come with the window of its type.
        if (data.Value.LiveOpsEvents.Values.FirstOrDefault(known => EventSkin.PathOf(known, EventSkin.Window) == entry) is { } fair)
        {
            Root.Instance.UiManager.OnBootFinished(MadeUp.CreatePlayer(data.Value));
            return Root.Instance.UiManager.WindowManager.OpenWindow(EventWindowOpener.GetWindowName(fair.EventType), fair.EventId)!.Object;
        }

        if (entry.StartsWith(Paths.WindowDir, StringComparison.Ordinal) && shown.Get<WindowController>() is { } window)
        {
            Root.Instance.UiManager.OnBootFinished(MadeUp.CreatePlayer(data.Value));
            if (Samples.Find(window.GetType(), shown.Name, out var sample)) return Root.Instance.UiManager.WindowManager.OpenWindow(shown.Name, sample)!.Object;
        }

        return shown.Make(shown.Original.Transform is RectTransform ? Root.Instance.UiManager.Env.SceneCanvas.BottomPanel.Object : stage.Find("World"));
    }

    /// <summary>What is shown stands in the game's own user interface; there is no player and no server.</summary>
    private void GiveServices(TemplateLibrary templates)
    {
        TakeServices();
        Root.Setup = new GameSetup
        {
            Templates = templates,
            Content = content,
            DataFolder = folder.Path,
            Language = Language,
            Server = new ServerController(new Uri("http://127.0.0.1"), ""),
            Features = new Features(),
        };
    }

    private static void TakeServices()
    {
        if (!Root.IsQuitting) Root.Instance.Object.DestroyNow();
    }

    public void Dispose()
    {
        TakeServices();
        sounds.Dispose();
        folder.Dispose();
    }

    /// <summary>A picture of each window, when all that moves in has arrived.</summary>
    private void SaveWindows(string folder, (int Width, int Height) size)
    {
        const int frames = 180;
        Directory.CreateDirectory(folder);
        var stage = new Stage(log);
        using var window = new NativeWindow(stage, "Ostrel: windows", size);
        foreach (var entry in Entries.Where(static entry => entry.StartsWith(Paths.WindowDir, StringComparison.Ordinal)))
        {
            Open(stage, entry);
            for (var frame = 0; frame < frames; frame++) stage.Step();
            window.Frame();
            stage.Painter.SavePicture(Path.Combine(folder, $"{entry[Paths.WindowDir.Length..]}.png"));
            while (stage.Painter.PictureIsWanted) window.Frame();
        }
    }

    private void Show(string entry, string? picture, float at, (int Width, int Height) size, bool showsPoints)
    {
        var stage = new Stage(log);
        using var window = new NativeWindow(stage, $"Ostrel: {entry}", size);
        Open(stage, entry);
        var gizmos = showsPoints ? QuickUi.Create<GizmoHelper>(stage) : null;
        if (picture is not null)
        {
            while (stage.Find<BattleStand>() is { IsReady: false }) stage.Step();
            for (var time = 0f; time < at; time += 1 / 60f) stage.Step();
            window.Frame();
            stage.Painter.SavePicture(picture);
            while (stage.Painter.PictureIsWanted) window.Frame();
            return;
        }

        stage.On(FramePhase.Input, () =>
        {
            if (stage.Controls.Typed is [>= '1' and <= '7' and var digit])
            {
                foreach (var animator in stage.FindAll<Animator>()) animator.Play(FigureStates[digit - '1']);
            }

            if (stage.Controls.Typed is "p")
            {
                if (gizmos.Alive()) gizmos.Object.Destroy();
                else gizmos = QuickUi.Create<GizmoHelper>(stage);
            }

            var by = (stage.Controls.WasPressed(KeyboardKey.PageDown) ? 1 : 0) - (stage.Controls.WasPressed(KeyboardKey.PageUp) ? 1 : 0);
            if (by == 0 && !stage.Controls.WasPressed(KeyboardKey.F5)) return;
            entry = Entries[(Entries.ToList().IndexOf(entry) + by + Entries.Count) % Entries.Count];
            Open(stage, entry);
        });
        window.Run();
    }

    private sealed class ConsoleLog : IEngineLog
    {
        public bool HasErrors { get; private set; }

        public void Warning(string text) => Console.Error.WriteLine(text);

        public void Error(string text, Exception? cause = null)
        {
            HasErrors = true;
            Console.Error.WriteLine(cause is null ? text : $"{text}: {cause}");
        }
    }
}
