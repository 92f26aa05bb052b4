namespace Ostrel.Game.Ui.Home.Landing;

/// <summary>A large card of the home screen. The whole card is its button.</summary>
public abstract class LandingItem : UiComponent
{
    private static readonly Color Dimmed = new(0.5f, 0.46f, 0.66f);

    private readonly List<(Image Image, Color Colour)> pictures = [];
    private string id = "";

    /// <summary>Everything that is seen of the card.</summary>
    public SceneObject pnlContent = null!;

    public Label caption = null!;

    public Label titleText = null!;

    public Label subtitleText = null!;

    /// <summary>How the card stands: locked, finished and so on.</summary>
    public Image icon = null!;

    public Image mainImage = null!;

    public CButton button = null!;

    /// <summary>What a click does; a padlock hangs there while that is nothing.</summary>
    public SceneObject mainButton = null!;

    public SceneObject padlock = null!;

    public CButton? infoButton;

    /// <summary>Others find the card and its buttons by it.</summary>
    public string Id
    {
        get => id;
        set
        {
            id = value;
            Object.Name = ObjectNames.Home.BtnLanding + value;
            if (infoButton is not null) infoButton.Object.Name = "BtnInfo_" + value;
        }
    }

    protected static string Text(string key, params IReadOnlyList<string> tokens) => Root.Instance.Text.GetText(key, tokens);

    /// <summary>What is locked lies in the shade.</summary>
    protected void SetLocked(bool locked)
    {
        foreach (var (image, colour) in pictures) image.Color = locked ? colour * Dimmed : colour;
        mainButton.ActiveSelf = !locked;
        padlock.ActiveSelf = locked;
    }

    /// <summary>The line below the title; without a text there is none.</summary>
    protected void SetSubTitle(Sprite? picture, string text)
    {
        icon.Sprite = picture;
        icon.Object.ActiveSelf = picture is not null;
        subtitleText.Text = text;
    }

    /// <summary>It stays away where there is nothing to tell.</summary>
    protected void ShowInfoButton(bool shown) =>
        infoButton?.Object.ActiveSelf = shown && Root.Instance.Experimentation.Passes(Experimentation.LandingChapterInfo);

    protected override void OnCreated()
    {
        foreach (var image in pnlContent.AllInChildren<Image>(includeInactive: true))
        {
            if (image.Object != padlock) pictures.Add((image, image.Color));
        }

        ShowInfoButton(true);
    }
}
