using Ostrel.Game.Battle.Avatars;
using Ostrel.Game.Ui.Hud;

namespace Ostrel.Game.Ui.Home.Chapters;

/// <summary>Greets the player in a new chapter with the cards that wait there, or takes leave of him after the last one.</summary>
[WindowName(KXUiConfig.Window.LeagueIntroWindow)]
public sealed class LeagueIntroWindowController : GameWindow<LeagueIntroWindowController, LeagueIntroWindowController.Params, LeagueIntroWindowView>
{
    private readonly ChapterCards cards = new();

    /// <summary>Seconds in which a hasty click does not close it.</summary>
    public float TimeToTapAppears { get; set; } = 1.2f;

    protected override void Show()
    {
        var (leagueName, openedFromChest, lastChapter) = Param;
        var canvas = Get<Canvas>()!;
        HudHelper.FlyBehind(canvas);
        View.ImgWhiteOut.ActiveSelf = openedFromChest;
        View.lastChapterPanel.ActiveSelf = lastChapter;
        View.leagueName.Text = lastChapter ? "" : TextUtility.ToCase(leagueName, TextCaseFormat.UpperCase);
        if (lastChapter)
        {
            View.title.Text = Text("STR_CONGRATULATIONS");
            View.player.Show(Context.User.Customization, canvas.SortingOrder);
        }

        View.cardPanel.ActiveSelf = View.nextLeagueUnlock.ActiveSelf = !lastChapter && cards.Fill(View.cardPanel, Context.User.Progress.MapLeague, static card => card.SelectAction = null);
        Context.SoundManager.PlaySfx(lastChapter ? "Player_levelup" : "Announce");
        StartTask(WaitForTap());
    }

    protected override void OnDestroyed() => cards.Release();

    private IEnumerator<Wait> WaitForTap()
    {
        View.tapToContinue.ActiveSelf = false;
        yield return Wait.Seconds(TimeToTapAppears);
        View.tapToContinue.ActiveSelf = true;
        yield return Wait.Until(() => Stage.Controls.PointerWentUp || Stage.Controls.BackWasPressed || Stage.Controls.ConfirmWasPressed);
        Close();
    }

    /// <param name="LeagueName">The chapter's name or number.</param>
    /// <param name="OpenedFromChest">The window comes out of the light of a chest.</param>
    /// <param name="LastChapter">There is no further one.</param>
    public sealed record Params(string LeagueName, bool OpenedFromChest, bool LastChapter);
}

public sealed class LeagueIntroWindowView : Window
{
    public Label title = null!;

    public Label leagueName = null!;

    public SceneObject ImgWhiteOut = null!;

    public SceneObject tapToContinue = null!;

    public SceneObject nextLeagueUnlock = null!;

    public SceneObject cardPanel = null!;

    public SceneObject lastChapterPanel = null!;

    /// <summary>Whoever has lit the last lantern.</summary>
    public AvatarFigure player = null!;
}
