using Ostrel.Engine.Ui;
using Ostrel.Game.Ui.Rewards;

namespace Ostrel.Game.Map.Missions;

/// <summary>The picture of what a mission gives. While it is held, it tells what that is; after a short click for long enough to read it.</summary>
public sealed class MapIcon : Component, IPointerPress
{
    /// <summary>How far from the middle of the screen it tells, on the side away from the icon.</summary>
    private const float PopupPlace = 300;

    private const float ShortClick = 0.3f;
    private const float ReadingTime = 3;

    private SceneObject? popup;
    private double pressedAt;
    private double? goesAt;

    /// <summary>Writes what the mission gives; null when there is nothing to tell.</summary>
    public Action<ChestRewardInfo>? Rewards { get; set; }

    void IPointerPress.OnPress(PointerEvent pointer)
    {
        if (Rewards is null) return;
        Hide();
        pressedAt = Clock.Time;
        popup = Root.Instance.Res.Instantiate(Paths.ChestRewardInfoTemplate);
        popup.Add<PassingNote>();
        popup.SetParent(Root.Instance.UiManager.Env.SceneCanvas.TopPanel.Object, keepWorldPlace: false);
        popup.Rect.AnchoredPosition = new Vector2(Transform.Position.X < 0 ? PopupPlace : -PopupPlace, 0);
        Rewards(popup.InChildren<ChestRewardInfo>()!);
    }

    void IPointerPress.OnRelease(PointerEvent pointer)
    {
        if (Clock.Time - pressedAt > ShortClick) Hide();
        else goesAt = Clock.Time + ReadingTime;
    }

    protected override void OnUpdate()
    {
        if (goesAt is { } due && (Clock.Time > due || Stage.Controls.PointerWentDown)) Hide();
    }

    protected override void OnDisabled() => Hide();

    private void Hide()
    {
        if (popup.Alive()) popup.Destroy();
        (popup, goesAt) = (null, null);
    }
}
