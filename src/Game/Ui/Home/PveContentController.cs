using Ostrel.Engine.Animation;
using Ostrel.Frame.Ui.MainFrame;
using Ostrel.Game.Ui.Home.Quests;
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Ui.Home;

/// <summary>The section that lies over the campaign map: as long as it is open, the map is seen.</summary>
public class PveContentController : MainFrameMiddleController<PveContentView>
{
    public override void Load()
    {
        base.Load();
        Refresh();
    }

    public override void Refresh()
    {
        View.ShowNewQuests(true);
        View.Notifications?.Refresh();
    }

    /// <summary>
    /// The player has come to the region of that name. Where he has never been, he hears what is wrong there; later, which
    /// league of the arena its portal asks for, while there is time.
    /// </summary>
    public void ShowRegion(string mapId, bool isNew, LeagueDefinition? shutPortal = null)
    {
        TextExt.Write(View.lblRegion, $"STR_REGION_{mapId.ToUpperInvariant()}");
        if (isNew || shutPortal is null) TextExt.Write(View.lblStory, $"STR_STORY_{mapId.ToUpperInvariant()}");
        else TextExt.Write(View.lblStory, "STR_PORTAL_ASKS", "leagueName", Context.TextManager.GetText(shutPortal.LeagueName));
        View.regionTitle.SetTrigger(isNew || shutPortal is not null ? "tell" : "show");
    }
}

/// <summary>The same where the home screen is the beginning of everything: it leads back there.</summary>
public sealed class PveContentLandingController : PveContentController
{
    public override void Load()
    {
        View.BackToLanding!.Clicked += static () => Root.Instance.UiManager.MainFrame!.SetButtonActive(ObjectNames.MainFrame.Landing);
        base.Load();
    }

    /// <summary>No button below belongs to it.</summary>
    public override void Open() => Root.Instance.UiManager.MainFrame!.DeselectButtons();
}

public sealed class PveContentView : MainFrameMiddleView
{
    public CButton BtnNewQuests = null!;

    public SceneObject PnlNewQuests = null!;

    public Label lblRegion = null!;

    public Label lblStory = null!;

    public Animator regionTitle = null!;

    public CButton? BackToLanding;

    public MapNotifController? Notifications;

    /// <summary>Quests are shown only to who can have some.</summary>
    public void ShowNewQuests(bool state) => PnlNewQuests.ActiveSelf = state && Root.User.AreQuestsUnlocked;

    protected override void OnCreated() =>
        BtnNewQuests.Clicked += static () => QuestsLandingWindow.Open();
}
