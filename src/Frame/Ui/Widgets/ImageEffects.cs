/*
 * Runs small visual effects as linear tweens on the component's own object. The shine starts on
 * creation and loops, while the blend, the fade and the flying text wait for SetGroup, StartFade
 * and Init. A blend can be asked for again and replaces the tween before it. At its end the fader
 * removes only itself, but the flying text destroys its whole object.
 */
using Ostrel.Engine.Animation.Tweens;

namespace Ostrel.Frame.Ui.Widgets;

/// <summary>A shine that sweeps over the object's picture again and again.</summary>
public sealed class ShineShaderEffect : UiComponent
{
    public float Duration { get; set; } = 0.6f;

    public float Pause { get; set; } = 3;

    public float Width { get; set; } = 0.12f;

    protected override void OnCreated()
    {
        if (Get<Renderer>() is not { } picture) return;
        // The sweep writes into a copy, so the material that was found keeps its own values.
        var shine = Material.Find("Shine")!.Copy();
        shine["_ShineWidth"] = Width;
        shine["_ShineLocation"] = -1;
        picture.Material = shine;
        // The way past 1 + Width is the pause. With the defaults the place runs from -0.12 to 6.12
        // in 3.6 s, so it passes 1.12 after about 0.7 s and spends the rest beyond the picture.
        // Duration divides here and must be above 0.
        Object.Tween(-Width, 1 + Width + Pause / Duration, Duration + Pause, place => shine["_ShineLocation"] = place).Ease(Eases.Linear).Loop();
    }
}

/// <summary>Fades from one group of pictures to another.</summary>
public sealed class ImageBlend : UiComponent
{
    public float Duration { get; set; } = 0.3f;

    public Group First { get; set; } = new("", []);

    public Group Second { get; set; } = new("", []);

    /// <summary>Shows the group of that name and hides the other one, or the reverse.</summary>
    public void SetGroup(string name, bool active, bool animated)
    {
        // Any name other than First's picks Second.
        var (named, other) = First.Name == name ? (First, Second) : (Second, First);
        if (!active) (named, other) = (other, named);
        var (shown, hidden) = (ImagesOf(named), ImagesOf(other));
        // An older blend would otherwise go on writing its alphas over the new ones.
        Stage.Tweens.Cancel(Object);
        if (animated) Object.Tween(0, 1, Duration, Blend).Ease(Eases.Linear);
        else Blend(1);

        void Blend(float way)
        {
            foreach (var image in shown) image.Color = image.Color.WithAlpha(way);
            foreach (var image in hidden) image.Color = image.Color.WithAlpha(1 - way);
        }
    }

    private static List<Image> ImagesOf(Group group) => [.. group.Objects.SelectMany(static thing => thing.AllInChildren<Image>())];

    public sealed record Group(string Name, List<SceneObject> Objects);
}

/// <summary>Lets a picture that arrives late appear softly, then goes.</summary>
public sealed class Fader : UiComponent
{
    private Image? image;
    private Tween? fade;
    private float full;

    public void StartFade(float seconds)
    {
        image = Object.InChildren<Image>(includeInactive: true);
        // Leaving here keeps fade null, so OnDestroyed touches nothing.
        if (image is not { Object.IsActive: true })
        {
            Destroy();
            return;
        }

        full = image.Color.A;
        image.Enabled = true;
        fade = Object.Tween(0, full, seconds, alpha => image.Color = image.Color.WithAlpha(alpha)).Ease(Eases.Linear).Then(Destroy);
    }

    /// <summary>Whoever cuts it short leaves the picture as it was.</summary>
    protected override void OnDestroyed()
    {
        // Also runs after a finished fade, where the alpha is already full.
        if (fade is null || !image.Alive()) return;
        fade.Cancel();
        image.Color = image.Color.WithAlpha(full);
    }
}

/// <summary>A text that rises and fades, and is gone.</summary>
public sealed class FlyUpAndFade : UiComponent
{
    public Label Txt = null!;

    public float Distance { get; set; } = 300;

    public float Duration { get; set; } = 10;

    public void Init(string text, System.Numerics.Vector3 position)
    {
        Txt.Text = text;
        Object.SetParent(Root.Instance.UiManager.Env.SceneCanvas.TopPanel.Object, keepWorldPlace: false);
        Transform.Position = position;
        // Read only after the new parent and the world position are set, since the tween moves in
        // the parent's space.
        var start = Transform.LocalPosition;
        var fade = Object.GetOrAdd<Fade>();
        Object.Tween(0, 1, Duration, way =>
        {
            Transform.LocalPosition = start with { Y = start.Y + Distance * way };
            fade.Alpha = 1 - way;
        }).Ease(Eases.Linear).Then(Object.Destroy);
    }
}
