/*
 * Opens a silent game on a temporary folder, shows the text in a message box that quits when
 * answered, and returns once the window has closed.
 */
using Ostrel.Engine;
using Ostrel.Frame.Core;
using Ostrel.Frame.Ui;
using Ostrel.Frame.Ui.Windows;
using Ostrel.Game;

namespace Ostrel.Desktop;

/// <summary>The window of a program that cannot play: it says why, and closes.</summary>
internal static class NoGame
{
    public static void Show(ContentFolder content, string textId, params string[] tokens)
    {
        var folder = Directory.CreateTempSubdirectory("ostrel-").FullName;
        using (var game = new GameHost(content, folder, silent: true))
        {
            LevelLoadingVisual.Show(showProgressBar: false);
            UiMessageBox.OpenMessage("", Root.Instance.Text.GetText(textId, tokens), Root.Instance.Quit);
            game.Window.Run();
        }

        // Only now has the block above disposed of the game that was given this folder.
        Directory.Delete(folder, recursive: true);
    }
}
