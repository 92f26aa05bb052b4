using Ostrel.Engine.Scenes;
using Ostrel.Frame.Core;
using Ostrel.Frame.Ui.Widgets;
using Ostrel.Frame.Ui.Windows;
using Ostrel.Game.Ui.Clans.Members;
using Ostrel.Logic.Protocol;

namespace Ostrel.Game.Ui.Clans;

/// <summary>The place of the player's clan with its pages.</summary>
public sealed class ActiveClanController : ClanContentBase
{
    private Clan? clan;

    /// <summary>Seen as soon as the clan is known.</summary>
    public SceneObject place = null!;

    public ClanController members = null!;
    public CButton EditBtn = null!;
    public CButton LeaveBtn = null!;

    public override void Refresh() => ClansUtils.GetClanInfo(ClanKey, OnClanInfoLoaded);

    protected override void OnCreated()
    {
        EditBtn.Clicked += () => CreateClanWindow.Open(clan);
        LeaveBtn.Clicked += static () => UiMessageBox.OpenYesNoMessage(Root.Instance.Text.GetText("STR_QUESTION_LEAVE_CLAN"), ClansHandler.Leave);
    }

    private void OnClanInfoLoaded(Clan loaded)
    {
        if (!this.Alive()) return;
        clan = loaded;
        place.ActiveSelf = true;
        EditBtn.Object.ActiveSelf = clan.Leader == Root.Instance.Session.UserKey;
        members.Show(clan);
    }
}
