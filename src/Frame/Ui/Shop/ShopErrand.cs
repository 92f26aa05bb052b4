using Ostrel.Frame.Ui.MainFrame;
using Ostrel.Frame.Ui.Windows;

namespace Ostrel.Frame.Ui.Shop;

/// <summary>
/// The player goes to the shop for something that he lacks and comes back with it: his windows wait unseen, and one button
/// leads back to them. It belongs to the main frame as long as he is away.
/// </summary>
public sealed class ShopErrand : UiComponent
{
    private string category = "";

    /// <summary>Where the player was.</summary>
    private string section = "";

    private List<string> windows = [];

    /// <summary>The windows that stay open behind the shop.</summary>
    public static IReadOnlyCollection<string> WaitingWindows => Current?.windows ?? [];

    private static IEnumerable<WindowController> Windows
    {
        get
        {
            var manager = Root.Instance.UiManager.WindowManager;
            return Enumerable.Range(0, manager.GetVisibleWindowsCount()).Select(manager.GetWindow);
        }
    }

    private static MainFrameController? Frame => Root.Instance.UiManager.MainFrame;

    private static ShopErrand? Current => Frame?.Get<ShopErrand>();

    /// <summary>From another scene, or in the shop itself, there is no way back.</summary>
    /// <param name="category">The category of the shop that has it.</param>
    public static void Begin(string category)
    {
        if (Frame is { Object.IsActive: true } frame && frame.GetActiveButtonId() != ObjectNames.MainFrame.Shop && Current is null)
        {
            frame.Object.Add(new ShopErrand
            {
                category = category,
                section = frame.GetActiveButtonId() ?? ObjectNames.MainFrame.Battle,
                windows = [.. Windows.Select(static window => window.Name).Where(static name => name != KXUiConfig.Window.NotEnoughResourcesWindow)],
            });
            frame.ShowReturnBar(static () => Current?.Return());
        }

        ShopDoor.Open(category);
    }

    /// <summary>Something of that category was bought: who came for it goes back.</summary>
    public static void End(string category)
    {
        if (Current?.category == category) Frame!.Return();
    }

    /// <summary>The player is about to open a window anew. If that one waits for him, he does not go back to it.</summary>
    public static void Forget(string window)
    {
        if (Current is not { } errand || !errand.windows.Contains(window)) return;
        errand.DestroyNow();
        Frame!.Return();
        foreach (var waiting in errand.windows) Root.Instance.UiManager.WindowManager.CloseWindow(waiting, immediately: true);
    }

    private void Return()
    {
        DestroyNow();
        Frame!.SetButtonActive(section);
        foreach (var window in windows) Root.Instance.UiManager.WindowManager.SetWindowActive(window, true);
    }
}
