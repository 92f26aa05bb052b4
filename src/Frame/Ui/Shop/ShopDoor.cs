namespace Ostrel.Frame.Ui.Shop;

/// <summary>Leads every screen to the shop.</summary>
public static class ShopDoor
{
    private static UiManager Ui => Root.Instance.UiManager;

    /// <summary>Opens the shop at one of its categories; from another scene the game goes back to the map first.</summary>
    public static void Open(string category)
    {
        if (Ui.MainFrame is not { } frame) return;
        Ui.WindowManager.CloseAllWindows(ShopErrand.WaitingWindows);
        if (frame.Object.IsActive)
        {
            frame.SetButtonActive(ObjectNames.MainFrame.Shop);
            ScrollShop();
            return;
        }

        Ui.LoadScene(KXUiConfig.Scene.Map, new LoadSceneParam
        {
            UsedTransition = new LoadSceneParam.Transition(KXUiConfig.Transition.LoadingWithSplash),
            MainFrameSection = ObjectNames.MainFrame.Shop,
            OnFinished = ScrollShop,
        });

        void ScrollShop() => frame.MiddleContent<IShopContent>()?.SetScrollToCategory(category);
    }
}

/// <summary>The section of the shop, as those see it who send the player there.</summary>
public interface IShopContent
{
    void SetScrollToCategory(string category);
}
