/*
 * Turns the league index in Param into a hint that names the league, and offers a way back or on
 * to the arena section of the main frame.
 */
namespace Ostrel.Game.Ui.Home.Chapters;

/// <summary>The next chapter waits for a league of the arena, whose index it gets.</summary>
public sealed class ChapterLockedWindow : GameWindow<ChapterLockedWindow, int>
{
    public Label LblHint = null!;
    public CButton BtnOpenArena = null!;
    public CButton BtnBack = null!;

    protected override void Show()
    {
        var league = Context.User.GetLeagueDefinition(Context.User.MainArena, Param);
        // An index without a league leaves the name empty, so the hint still appears.
        LblHint.Text = Text("STR_CHAPTER_LOCKED", "leagueName", league is null ? "" : Text(league.LeagueName));
        BtnBack.Clicked += Close;
        BtnOpenArena.Clicked += () =>
        {
            Close();
            Root.Instance.UiManager.MainFrame?.SetButtonActive(ObjectNames.MainFrame.YVArena);
        };
    }
}
