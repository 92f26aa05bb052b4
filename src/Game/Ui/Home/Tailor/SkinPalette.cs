/*
 * Builds one button for each colour of the wardrobe and reports a click through Chosen. It keeps
 * no choice of its own: the listener stores the colour and calls Show, which paints the box and
 * marks the button.
 */
using Ostrel.Game.Battle.Avatars;

namespace Ostrel.Game.Ui.Home.Tailor;

/// <summary>The powder box, and the colours of skin that open below it.</summary>
public sealed class SkinPalette : UiComponent
{
    public CButton BtnSkinColorSelector = null!;

    /// <summary>Shows the chosen colour on the box.</summary>
    public Image colour = null!;

    public SceneObject palette = null!;
    public SceneObject pnlSkinButtons = null!;

    /// <summary>Everything beside the colours.</summary>
    public CButton btnColorsCloser = null!;

    public event Action<string>? Chosen;

    /// <summary>
    /// Leaves out children without a "selected" mark, so Show can rely on finding one.
    /// </summary>
    private IEnumerable<SceneObject> Buttons => pnlSkinButtons.Children.Where(static child => child.Child("selected") is not null);

    public void Show(string skin)
    {
        colour.Sprite = Blob(skin);
        foreach (var button in Buttons) button.Child("selected")!.ActiveSelf = button.Name == skin;
    }

    protected override void OnCreated()
    {
        BtnSkinColorSelector.Clicked += () => palette.ActiveSelf = !palette.ActiveSelf;
        btnColorsCloser.Clicked += () => palette.ActiveSelf = false;
        var template = Frame.Core.Root.Instance.Res.LoadTemplate("Prefabs/Ui/Components/Home/SkinColor")!;
        foreach (var color in Wardrobe.Shared.Colors)
        {
            var button = template.Make(pnlSkinButtons);
            // The name is the key by which Show finds the chosen button, so it must stay equal to
            // the colour's name.
            button.Name = color.Name;
            button.Get<Image>()!.Sprite = Blob(color.Name);
            button.Get<CButton>()!.Clicked += () =>
            {
                palette.ActiveSelf = false;
                // The mark does not move here; it follows when the listener calls Show with the
                // new colour.
                Chosen?.Invoke(color.Name);
            };
        }
    }

    private Sprite? Blob(string skin) => Stage.Painter.Sprites.Load("Sprites/Wardrobe/skin", new Dictionary<string, string> { ["tone"] = Wardrobe.Shared.ToneOf(skin) });
}
