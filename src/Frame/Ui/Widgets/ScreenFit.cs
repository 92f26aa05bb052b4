using Ostrel.Engine.Graphics;
using Ostrel.Engine.Scenes;
using Ostrel.Engine.Ui;

namespace Ostrel.Frame.Ui.Widgets;

/// <summary>Leaves its object out on screens at least twice as wide as high.</summary>
public sealed class HideOnUltrawide : UiComponent
{
    protected override void OnStart() => Object.ActiveSelf = Stage.ScreenSize.X < Stage.ScreenSize.Y * 2;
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

/// <summary>Opens the link that is clicked in the text beside it, if it leads to a web page.</summary>
public sealed class OpenHyperlinks : UiComponent, IPointerClick
{
    public void OnClick(PointerEvent pointer)
    {
        if (Get<Label>()?.LinkAt(pointer.World) is { } link) WebPage.Open(link);
    }
}
