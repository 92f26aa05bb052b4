using Ostrel.Frame.Ui.Widgets;
using Ostrel.Logic.Protocol;

namespace Ostrel.Frame.Ui.Windows;

/// <summary>Says something; the player answers with OK.</summary>
[WindowName(KXUiConfig.Window.MessageWindow)]
public sealed class MessageController : GameWindow<MessageController, MessageController.MessageParams?, MessageView>
{
    public string Title { get; private set; } = "";

    public string Message { get; private set; } = "";

    protected override void Show()
    {
        var message = Param ?? new MessageParams();
        if (Param is not null)
        {
            (Title, Message) = (message.Title, message.Message);
            View.Initialize(Title, Message);
        }

        if (message.Answer is not null) View.lblOK?.Text = message.Answer;
        if (message.AcquireHud) KeepHudInSight();
        var canvas = Get<Canvas>()!;
        canvas.PointerPriority = canvas.SortingOrder += Context.WindowManager.GetWindowsCount();
        View.BtnOK.RemoveAllListeners();
        View.BtnOK.Clicked += () =>
        {
            message.OnConfirmClick?.Invoke();
            // This version cannot go on, so the message stays.
            if (message.ErrorCode != ServerStatus.OldVersion) Context.WindowManager.CloseWindow(Name, message.CloseImmediately);
        };

        // What only tells something goes by a click beside it, too.
        if (message.OnConfirmClick is not { } confirm) Object.GetOrAdd<FullScreenWindowCloser>();
        else if (Get<FullScreenWindowCloser>() is { } closer) closer.OnClick += confirm;
    }

    public sealed record MessageParams
    {
        /// <summary>Empty: the message has none.</summary>
        public string Title { get; init; } = "";

        public string Message { get; init; } = "";

        /// <summary>What the player answers; null: OK.</summary>
        public string? Answer { get; init; }

        public Action? OnConfirmClick { get; init; }

        public bool CloseImmediately { get; init; }

        /// <summary>The player's values stay in sight above it.</summary>
        public bool AcquireHud { get; init; }

        /// <summary>The server error that it reports; -1 without one.</summary>
        public int ErrorCode { get; init; } = -1;
    }
}

public sealed class MessageView : Window
{
    public CButton BtnOK = null!;

    public Label lblTitle = null!;

    public Label lblMessage = null!;

    public Label? lblOK;

    public void Initialize(string title, string message)
    {
        lblTitle.Text = title;
        lblTitle.Object.Parent!.ActiveSelf = title.Length > 0;
        lblMessage.Text = message;
    }
}
