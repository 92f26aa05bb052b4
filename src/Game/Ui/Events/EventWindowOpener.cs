using Ostrel.Frame.Core;
using Ostrel.Frame.Ui;
using Ostrel.Logic.Core;

namespace Ostrel.Game.Ui.Events;

/// <summary>Leads back to the events.</summary>
public static class EventWindowOpener
{
    /// <param name="closeWindowId">Covers the change of scenes and closes then; null: the loading screen does.</param>
    public static void ReturnFromBattle(string? closeWindowId = null)
    {
        var section = Root.Instance.Experimentation.Passes(Experimentation.LandingScreen) ? ObjectNames.MainFrame.Landing : ObjectNames.MainFrame.Battle;
        if (closeWindowId is null) SceneUtils.LoadSceneWithSplash(section, skipFade: true);
        else SceneUtils.LoadSceneTransparent(section, closeWindowId, skipFade: true);
    }
}
