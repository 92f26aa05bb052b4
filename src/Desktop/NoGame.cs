using Ostrel.Engine;
using Ostrel.Engine.Audio;
using Ostrel.Engine.Graphics;
using Ostrel.Engine.Scenes;
using Ostrel.Engine.Templates;
using Ostrel.Game.Core;
using Ostrel.Game.Net;
using Ostrel.Game.Ui.Framework;
using Ostrel.Game.Ui.Framework.Windows;

namespace Ostrel.Desktop;

/// <summary>The window of a program that cannot play: it says why, and closes.</summary>
internal static class NoGame
{
    public static void Show(ContentFolder content, string textId, params string[] tokens)
    {
        var log = new GameLog();
        var folder = Directory.CreateTempSubdirectory("ostrel-").FullName;
        var stage = new Stage(log);
        using (var window = new Window(stage, "Ostrel"))
        using (var sounds = new SoundLibrary(content, folder, log, silent: true))
        {
            var templates = new TemplateLibrary(stage, content.Open, typeof(Root).Assembly);
            templates.Read(sounds.Load);
            Root.Setup = new GameSetup
            {
                Templates = templates,
                Content = content,
                DataFolder = folder,
                Server = new ServerController(new Uri("http://127.0.0.1"), ""),
                Quit = () => window.IsClosing = true,
            };
            LevelLoadingVisual.Show(showProgressBar: false);
            UiMessageBox.OpenMessage("", Root.Instance.Text.GetText(textId, tokens), Root.Instance.Quit);
            window.Run();
        }

        Directory.Delete(folder, recursive: true);
    }
}
