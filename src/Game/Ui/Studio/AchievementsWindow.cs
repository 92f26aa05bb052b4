using Ostrel.Game.Services.Social;

namespace Ostrel.Game.Ui.Studio;

/// <summary>A blanket with a place for every great deed. The sheep says what to do for one, and how far the player has come.</summary>
public sealed class AchievementsWindow : GameWindow<AchievementsWindow>
{
    private const string MissingRamp = "grey";
    private static readonly Color Missing = Color.Parse("#9A90BC", null);

    /// <summary>The patch of each deed, its colour and its text, in the order of <see cref="Deed.All"/>.</summary>
    private static readonly (string Patch, string Ramp, string Text)[] Patches =
        [("patch1", "blue", "STR_PATCH_ARENA_ABOUT"), ("patch2", "aqua", "STR_PATCH_ROAD_ABOUT"), ("patch3", "coral", "STR_PATCH_STAR_ABOUT")];

    public Label lblAbout = null!;
    public SceneObject progress = null!;
    public RectTransform progressFill = null!;
    public Label lblProgress = null!;
    public SceneObject patches = null!;
    public CButton BtnBack = null!;

    protected override void Show()
    {
        BtnBack.Clicked += Close;
        foreach (var (deed, (name, ramp, text)) in Deed.All.Zip(Patches))
        {
            var patch = patches.Child(name)!;
            var isDone = deed.IsDone(Context.User);
            patch.Get<Image>()!.Ramp = isDone ? ramp : MissingRamp;
            patch.Child("picture")!.Get<Image>()!.Color = isDone ? Color.White : Missing;
            patch.Get<CButton>()!.Clicked += () => Tell(deed, text);
        }

        // The next one to do speaks for itself.
        var (next, (_, _, about)) = Deed.All.Zip(Patches).OrderBy(pair => pair.First.IsDone(Context.User)).First();
        Tell(next, about);
    }

    private void Tell(Deed deed, string text)
    {
        var (done, isDone) = (deed.Count(Context.User), deed.IsDone(Context.User));
        lblAbout.Text = isDone ? $"{Text(text)} {Text("STR_PATCH_DONE")}" : Text(text);
        progress.ActiveSelf = !isDone && deed.Goal > 1;
        lblProgress.Text = $"{done} / {deed.Goal}";
        progressFill.FillTo((float)done / deed.Goal);
    }
}
