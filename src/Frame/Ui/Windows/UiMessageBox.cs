using Ostrel.Frame.Ui.Shop;
using Ostrel.Logic.Definitions;

namespace Ostrel.Frame.Ui.Windows;

/// <summary>Opens the windows that every screen needs, in one call.</summary>
public static class UiMessageBox
{
    private static IWindowManager Windows => Root.Instance.UiManager.WindowManager;

    /// <summary>Says something above everything else. While another message is read, this one waits for its turn.</summary>
    public static void OpenMessage(string title, string message, Action? onConfirm = null, bool closeImmediately = false, int errorCode = -1, string? answer = null)
    {
        // Whoever clicks twice is told once.
        if (onConfirm is null && Windows.GetWindow(KXUiConfig.Window.MessageWindow) is MessageController told && (told.Title, told.Message) == (title, message)) return;
        var text = new MessageController.MessageParams
        {
            Title = title,
            Message = message,
            OnConfirmClick = onConfirm,
            CloseImmediately = closeImmediately,
            ErrorCode = errorCode,
            Answer = answer,
        };

        // It may carry the only way on, so it stays when the scene changes.
        Root.Instance.UiManager.Messages.Add(() => MessageController.Open(text, toFrontLayer: true)?.DestroyOnSceneLoad = false);
    }

    /// <summary>Says one of the game's texts, without a title.</summary>
    public static void Say(string textId, params IReadOnlyList<string> tokens) => OpenMessage("", Root.Instance.Text.GetText(textId, tokens));

    /// <summary>Leads from the message to the page for letters to the makers.</summary>
    public static void OpenSupportMessage(string message) =>
        OpenMessage("", message, () => Windows.OpenWindow(KXUiConfig.Window.EmailSupportWindow, message), closeImmediately: true);

    public static void OpenYesNoMessage(string question, Action? onYes, Action? onNo = null) =>
        QuestionController.Open(new() { LblQuestion = question, OnConfirm = onYes, OnCancel = onNo }, toFrontLayer: true);

    /// <summary>The page that says what chests and packs hold, and how likely: for this player, in his language.</summary>
    public static void OpenChestsDropChances() =>
        WebPage.Open($"{Root.Instance.ServerController.Url}/drops/?{Root.User.Id}&language={Root.Instance.Session.Connection.Language}");

    /// <summary>Says that gems or coins are short, and leads to where they are to be had and back.</summary>
    public static void OpenNotEnoughResources(Cost cost, Action? onConfirm = null, Action? onCancel = null) => QuestionController.Open(
        new()
        {
            LblQuestion = Root.Instance.Text.GetText(cost.Hard > 0 ? "STR_WARNING_NOT_ENOUGH_GEMS" : "STR_WARNING_NOT_ENOUGH_COINS"),
            OnConfirm = onConfirm ?? (() => ShopErrand.Begin(cost.Hard > 0 ? ObjectNames.Shop.GemsShopCategory : ObjectNames.Shop.CoinsShopCategory)),
            OnCancel = onCancel,
        },
        name: KXUiConfig.Window.NotEnoughResourcesWindow);
}

/// <summary>Opens the windows of one name one after the other: each may carry the only way on, or a reward.</summary>
public sealed class WindowQueue
{
    private readonly Queue<Action> waiting = [];
    private readonly IWindowManager windows;
    private readonly string name;

    public WindowQueue(string name, IWindowManager windows, IEventDispatcher events)
    {
        (this.name, this.windows) = (name, windows);
        events.Register(Types.WindowCloseFinisihed, _ => ShowNext());
        events.Register(Types.SceneLoaded, _ => ShowNext());
    }

    /// <param name="open">Opens the window, now or when its turn has come.</param>
    public void Add(Action open)
    {
        waiting.Enqueue(open);
        ShowNext();
    }

    private void ShowNext()
    {
        if (waiting.Count > 0 && windows.CanOpenWindow(name)) waiting.Dequeue()();
    }
}
