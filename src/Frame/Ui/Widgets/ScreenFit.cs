using Ostrel.Engine.Ui;
using Ostrel.Frame.Core.DeepLinks;

namespace Ostrel.Frame.Ui.Widgets;

/// <summary>Leaves its object out on screens at least twice as wide as high.</summary>
public sealed class HideOnUltrawide : UiComponent
{
    protected override void OnStart() => Object.ActiveSelf = Stage.ScreenSize.X < Stage.ScreenSize.Y * 2;
}

/// <summary>Tells when the screen has another size.</summary>
public sealed class ResolutionTracker : UiComponent
{
    public event Action? ResolutionChanged;

    public Vector2 LastResolution { get; private set; }

    protected override void OnCreated() => LastResolution = Stage.ScreenSize;

    protected override void OnUpdate()
    {
        if (LastResolution == Stage.ScreenSize) return;
        LastResolution = Stage.ScreenSize;
        ResolutionChanged?.Invoke();
    }
}

/// <summary>Lets the picture beside it cover what is around it, cut off rather than stretched.</summary>
public sealed class BackgroundScaler : UiComponent
{
    protected override void OnLayout()
    {
        if (Get<Image>()?.Sprite is not { } sprite) return;
        var around = ((RectTransform)Transform.Parent!).Size;
        var size = sprite.Size * MathF.Max(around.X / sprite.Size.X, around.Y / sprite.Size.Y);
        if (Rect.Size != size) Rect.Size = size;
    }
}

/// <summary>Follows the link that is clicked in the text beside it: to a place in the game, or to a web page.</summary>
public sealed class OpenHyperlinks : UiComponent, IPointerClick
{
    /// <summary>A link was clicked, and is followed next.</summary>
    public event Action? Leaving;

    public void OnClick(PointerEvent pointer)
    {
        if (Get<Label>()?.LinkAt(pointer.World) is not { } link) return;
        Leaving?.Invoke();
        if (link.StartsWith($"{AppDeepLinker.Scheme}:", StringComparison.Ordinal)) Root.Instance.DeepLinker.LinkTo(link);
        else WebPage.Open(link);
    }
}
