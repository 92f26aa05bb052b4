using System.Numerics;
using Ostrel.Engine.Scenes;
using Ostrel.Engine.Ui;
using Ostrel.Game.Core;
using Ostrel.Game.Ui.Rewards;

namespace Ostrel.Game.Map.Missions;

/// <summary>The picture of what a mission gives. While it is held, it tells what that is.</summary>
public sealed class MapIcon : Component, IPointerPress
{
    /// <summary>How far from the middle of the screen it tells, on the side away from the icon.</summary>
    private const float PopupPlace = 300;

    private SceneObject? popup;

    /// <summary>Writes what the mission gives; null when there is nothing to tell.</summary>
    public Action<ChestRewardInfo>? Rewards { get; set; }

    void IPointerPress.OnPress(PointerEvent pointer)
    {
        if (Rewards is null) return;
        popup = Root.Instance.Res.Instantiate("Prefabs/Ui/Components/Menu/ChestRewardInfo");
        popup.SetParent(Root.Instance.UiManager.Env.SceneCanvas.TopPanel.Object, keepWorldPlace: false);
        popup.Rect.AnchoredPosition = new Vector2(Transform.Position.X < 0 ? PopupPlace : -PopupPlace, 0);
        Rewards(popup.InChildren<ChestRewardInfo>()!);
    }

    void IPointerPress.OnRelease(PointerEvent pointer) => popup?.Destroy();

    protected override void OnDisabled() => popup?.Destroy();
}
