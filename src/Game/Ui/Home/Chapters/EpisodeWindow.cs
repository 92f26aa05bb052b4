namespace Ostrel.Game.Ui.Home.Chapters;

/// <summary>The title of a chapter that begins: its picture comes out of the dark, and is wiped away when the player goes on.</summary>
public sealed class EpisodeWindow : GameWindow<EpisodeWindow, EpisodeWindow.Episode>
{
    public Image ImgEpisode = null!;
    public Image ImgBg = null!;
    public Label lblTitle = null!;
    public CButton BtnContinue = null!;

    /// <summary>From the picture to the way on.</summary>
    public float WaitDurationSec { get; set; } = 2;

    public float FadeDurationSec { get; set; } = 0.5f;

    protected override void Show()
    {
        lblTitle.Text = Param.Title;
        BtnContinue.Clicked += () => StartTask(FillOut());
        Root.Instance.AsyncFactory.Ui.GetEpisodeIntro(Param.Name, $"{Param.Name}_intro", picture =>
        {
            ImgEpisode.Sprite = picture;
            ImgEpisode.Enabled = picture is not null;
            StartTask(FadeOut());
        }, ImgEpisode);
    }

    /// <summary>Without a picture the title is read all the same.</summary>
    private IEnumerator<Wait> FadeOut()
    {
        yield return Wait.For(StartTask(Battle.Figures.Utils.LerpWithEase(Clock, 1, 0, FadeDurationSec, alpha => ImgBg.Color = ImgBg.Color.WithAlpha(alpha))));
        yield return Wait.Seconds(WaitDurationSec - FadeDurationSec);
        BtnContinue.Object.ActiveSelf = true;
    }

    private IEnumerator<Wait> FillOut()
    {
        BtnContinue.Object.ActiveSelf = false;
        yield return Wait.For(StartTask(Battle.Figures.Utils.LerpWithEase(Clock, 1, 0, FadeDurationSec, part => ImgEpisode.FillAmount = part)));
        Close();
    }

    /// <param name="Name">Its picture is called so.</param>
    /// <param name="Title">What it is called on the screen.</param>
    public sealed record Episode(string Name, string Title);
}
