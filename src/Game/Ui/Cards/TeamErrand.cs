namespace Ostrel.Game.Ui.Cards;

/// <summary>The player goes to his teams and comes back. What he has come from, such as an event, waits unseen.</summary>
public static class TeamErrand
{
    /// <param name="then">When he is back.</param>
    /// <param name="card">What he wants there.</param>
    public static void Begin(Action? then = null, string? card = null)
    {
        var ui = Root.Instance.UiManager;
        if (ui.MainFrame is not { } frame) return;

        // From the home screen the player reaches the map without its button.
        var before = frame.GetActiveButtonId() ?? ObjectNames.MainFrame.Battle;
        List<string> waiting = [.. Enumerable.Range(0, ui.WindowManager.GetVisibleWindowsCount()).Select(ui.WindowManager.GetWindow).Select(static window => window.Name)];
        if (ui.CurrentScene() == KXUiConfig.Scene.Map)
        {
            foreach (var window in waiting) ui.WindowManager.SetWindowActive(window, false);
            frame.SetButtonActive(ObjectNames.MainFrame.Cards);
            ShowWayBack();
        }
        else
        {
            // On a battlefield there are no teams.
            SceneUtils.LoadSceneWithSplash(ObjectNames.MainFrame.Cards, data: SceneUtils.StayOnMap, onFinished: ShowWayBack);
        }

        void ShowWayBack()
        {
            if (card is not null) frame.MiddleContent<CardsContentController>()?.Seek(card);
            frame.ShowReturnBar(() =>
            {
                frame.SetButtonActive(before);
                foreach (var window in waiting) ui.WindowManager.SetWindowActive(window, true);
                then?.Invoke();
            });
        }
    }
}
