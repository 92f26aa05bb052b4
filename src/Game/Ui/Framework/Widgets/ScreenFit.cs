using Ostrel.Engine.Ui;

namespace Ostrel.Game.Ui.Framework.Widgets;

/// <summary>Leaves its object out on screens at least twice as wide as high.</summary>
public sealed class HideOnUltrawide : Component
{
    protected override void OnStart() => Object.ActiveSelf = Stage.ScreenSize.X < Stage.ScreenSize.Y * 2;
}

/// <summary>Opens the link that is clicked in the text beside it, if it leads to a web page.</summary>
public sealed class OpenHyperlinks : Component, IPointerClick
{
    public void OnClick(PointerEvent pointer)
    {
        if (Get<Engine.Graphics.Label>()?.LinkAt(pointer.World) is { } link) WebPage.Open(link);
    }
}
