using System.Reflection;
using Ostrel.Engine.Audio;
using Ostrel.Engine.Templates;
using Ostrel.Frame.Net;

namespace Ostrel.Game;

/// <summary>The window in which the game can start: with its stage, templates and sounds.</summary>
public sealed class GameHost : IDisposable
{
    private static readonly int[] iconSizes = [16, 32, 48, 256];

    private readonly SoundLibrary sounds;

    /// <param name="content">What came with the game.</param>
    /// <param name="folder">Where the game keeps what it remembers.</param>
    /// <param name="title">Of the window.</param>
    /// <param name="size">Of the window; null for as large as the screen allows.</param>
    /// <param name="silent">Leaves the sound device alone.</param>
    /// <param name="code">Whose components templates may name besides the game's.</param>
    public GameHost(ContentFolder content, string folder, string title = "Ostrel", (int Width, int Height)? size = null, bool silent = false, params Assembly[] code)
    {
        var stage = new Stage(new GameLog(), SystemTime.Clock);
        if (content != stage.Painter.Content) stage.Painter.UseContent(content);
        stage.Painter.Fonts.WarmUp();
        var templates = new TemplateLibrary(stage, content.Open, [.. Features.Code, .. code]);
        templates.WarmUp();
        Window = new NativeWindow(stage, title, size, iconSizes.Select(icon => content.PathOf($"Icon/icon-{icon}.png")).OfType<string>());
        sounds = new SoundLibrary(content, Path.Combine(folder, "sounds"), stage.Log, silent);
        stage.On(FramePhase.Draw, sounds.Update);
        templates.Read(sounds.Load);
        Root.Setup = new GameSetup
        {
            Templates = templates,
            Content = content,
            DataFolder = folder,

            // None, for what needs no player.
            Server = new ServerController(new Uri("http://localhost"), ""),
            Features = new Features(),
            Quit = () => Window.IsClosing = true,
        };
    }

    public NativeWindow Window { get; }

    public void Dispose()
    {
        sounds.Dispose();
        Window.Dispose();
    }
}
