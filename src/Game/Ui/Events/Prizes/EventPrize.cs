using Ostrel.Engine.Animation.Tweens;
using Ostrel.Engine.Ui;

namespace Ostrel.Game.Ui.Events.Prizes;

/// <summary>
/// A prize at its place in the event. Its template says what belongs to which look: an oven that burns, a balloon that bursts.
/// </summary>
public sealed class EventPrize : UiComponent, IPointerPress, IPointerHover
{
    /// <summary>In seconds: one hop, and from the first of two to the next first one.</summary>
    private const float HopTime = 0.3f;

    private const float HopEvery = 1.8f;
    private const float HopHeight = 12;

    private Tween? hops;

    public enum Looks
    {
        ToCome,

        /// <summary>The one that the player works for.</summary>
        Next,

        /// <summary>Earned, to be taken.</summary>
        Ready,

        Claimed,
    }

    public PrizePicture picture = null!;

    /// <summary>How many there are.</summary>
    public Label countText = null!;

    /// <summary>What it takes to win it.</summary>
    public Label? progressText;

    /// <summary>Differs from one prize to the next.</summary>
    public Image? variant;

    /// <summary>The pictures of <see cref="variant"/>, taken in turns.</summary>
    public List<Sprite> Variants { get; set; } = [];

    /// <summary>What is seen in each look; the rest always is.</summary>
    public List<SceneObject> ToCome { get; set; } = [];

    /// <inheritdoc cref="ToCome"/>
    public List<SceneObject> Next { get; set; } = [];

    /// <inheritdoc cref="ToCome"/>
    public List<SceneObject> Ready { get; set; } = [];

    /// <inheritdoc cref="ToCome"/>
    public List<SceneObject> Claimed { get; set; } = [];

    /// <summary>Heard when it is taken.</summary>
    public string TakenSound { get; set; } = "";

    /// <summary>The player wants to know more.</summary>
    public event Action? Touched;

    /// <summary>The mouse is elsewhere, or drags the list.</summary>
    public event Action? Left;

    public Looks Look { get; private set; }

    public Prize Prize { get; private set; } = null!;

    public void Init(Prize prize, int index, string progress = "")
    {
        Tell(prize);
        progressText?.Text = progress;
        if (variant is not null && Variants.Count > 0) variant.Sprite = Variants[index % Variants.Count];
        Show(Looks.ToCome);
    }

    /// <summary>It can become another one while it is seen: money for something that the player has got elsewhere.</summary>
    public void Tell(Prize prize)
    {
        if (prize == Prize) return;
        Prize = prize;
        picture.Show(prize);
        countText.Text = prize.Count;
    }

    public void Show(Looks look)
    {
        if ((Look, look) == (Looks.Ready, Looks.Claimed))
        {
            Object.SpringFrom(1.18f, 0.3f);
            Root.Instance.Sound.PlaySfx(TakenSound);
        }

        if (look != Look) Beckon(look == Looks.Ready);
        Look = look;
        List<SceneObject> seen = look switch
        {
            Looks.Next => Next,
            Looks.Ready => Ready,
            Looks.Claimed => Claimed,
            _ => ToCome,
        };
        foreach (var part in ToCome.Union(Next).Union(Ready).Union(Claimed)) part.ActiveSelf = seen.Contains(part);
    }

    public void OnPress(PointerEvent pointer) => Touched?.Invoke();

    public void OnRelease(PointerEvent pointer)
    {
        if (pointer.Dragged is not null) Left?.Invoke();
    }

    public void OnExit(PointerEvent pointer) => Left?.Invoke();

    /// <summary>What can be taken hops twice, and rests.</summary>
    private void Beckon(bool hopping)
    {
        hops?.Finish();
        hops = null;
        if (!hopping) return;
        var rest = picture.Transform.LocalPosition;
        hops = picture.Object.Tween(0, HopEvery, HopEvery, time =>
        {
            var height = time < 2 * HopTime ? MathF.Abs(MathF.Sin(time / HopTime * MathF.PI)) * HopHeight : 0;
            picture.Transform.LocalPosition = rest with { Y = rest.Y + height };
        }).Ease(Eases.Linear).Loop();
    }
}
