using Ostrel.Game.Battle.Avatars;

namespace Ostrel.Game.Ui.Arena.Live;

/// <summary>Two tins and a string: what is different when somebody else plays at this very moment. It is seen once.</summary>
public sealed class FacebookSyncInfoWindow : GameWindow<FacebookSyncInfoWindow, FacebookSyncInfoWindow.FacebookSyncInfoParams>
{
    /// <summary>Both hands hold the tin.</summary>
    private static readonly Dictionary<string, string> Call = new()
    {
        ["place"] = "none",
        ["front"] = "call-can",
        ["frontElbow"] = "150 248",
        ["frontHand"] = "224 196",
        ["backElbow"] = "196 236",
        ["backHand"] = "176 250",
    };

    /// <summary>The player, in his own clothes.</summary>
    public Image you = null!;

    /// <summary>Who answers.</summary>
    public Label lblDesc1 = null!;

    public CButton BtnPlay = null!;
    public CButton BtnBack = null!;

    protected override void Show()
    {
        Root.Instance.DataSaver.Save(KXUiConfig.DataKey.SeenSyncPvpInfo, 1);
        CustomOstrelIcon.ShowPhoto(you, Context.User.Customization, Call);
        if (Param.Friend is { } friend) lblDesc1.Text = friend;
        BtnPlay.Clicked += () =>
        {
            CloseNow();
            Param.OnClose();
        };
        BtnBack.Clicked += Close;
    }

    /// <param name="OnClose">The player wants to begin.</param>
    /// <param name="Friend">The name of the only one who can answer.</param>
    public sealed record FacebookSyncInfoParams(Action OnClose, string? Friend = null);
}
