/*
 * Takes a rating in stars and sends it with an optional line of text. A click on a star runs
 * Light, which stores the count in lit and repaints the row, and then Say, which shows the face,
 * words and sound for that count; Send later reads lit. Say has to follow Light with at least one
 * star, since it indexes by lit - 1.
 */
using Ostrel.Engine.Animation.Tweens;
using Ostrel.Engine.Ui;
using Ostrel.Game.Services.Reports;

namespace Ostrel.Game.Ui.Home;

/// <summary>The player lights as many stars as the game deserves, and may leave a line for its makers.</summary>
public sealed class RateAppWindow : GameWindow<RateAppWindow>
{
    /// <summary>What the moth makes of one star, two, and so on.</summary>
    private static readonly string[] Faces = ["afraid", "surprised", "neutral", "happy", "proud"];

    private int lit;

    public SceneObject stars = null!;
    public Image moth = null!;
    public Label lblWords = null!;
    public TextInput InputLine = null!;
    public CButton BtnRateAppOK = null!;
    public CButton BtnRateAppCancel = null!;

    protected override void Show()
    {
        Light(0);
        for (var i = 0; i < stars.Children.Count; i++)
        {
            // A copy for each turn of the loop; the handlers would otherwise share i and see its
            // last value.
            var star = i + 1;
            stars.Children[i].Get<CButton>()!.Clicked += () =>
            {
                Light(star);
                Say();
            };
        }

        BtnRateAppOK.Clicked += Send;
        BtnRateAppCancel.Clicked += () =>
        {
            AnalyticsManager.Track(AnalyticsEvent.rate_game, ("rate", "no"));
            Close();
        };
    }

    private void Light(int count)
    {
        lit = count;
        for (var i = 0; i < stars.Children.Count; i++)
        {
            stars.Children[i].Child("on")!.ActiveSelf = i < count;
            stars.Children[i].Child("off")!.ActiveSelf = i >= count;
        }

        // Stays disabled at 0, so a star has to be chosen before anything is sent.
        BtnRateAppOK.Enable(count > 0);
    }

    private void Say()
    {
        // Three stars give Faces[2], "neutral"; the row may hold no more stars than Faces has
        // entries.
        moth.Sprite = Context.ResourceManager.Load<Sprite>($"Sprites/Narrator/{Faces[lit - 1]}");
        lblWords.Text = Text($"STR_RATE_{lit}");
        Context.SoundManager.PlaySfx($"Star{lit}");
        stars.Children[lit - 1].Child("on")!.SpringFrom(0.7f, 0.3f);
    }

    /// <summary>The window stays until the server has it.</summary>
    private void Send()
    {
        var cover = new Cover();
        Root.Instance.Session.Ask<object>(
            "/rating",
            new { stars = lit, line = InputLine.Value },
            _ =>
            {
                cover.Dispose();
                AnalyticsManager.Track(AnalyticsEvent.rate_game, ("rate", "yes"));
                // The window may be gone by the time the reply comes.
                if (this.Alive()) Close();
            },
            error =>
            {
                cover.Dispose();
                UiMessageBox.Say(error.TextKey);
            });
    }
}
