using Ostrel.Engine.Ui;

namespace Ostrel.Game.Ui.Rewards;

/// <summary>Shows what is in a chest as long as it is pressed.</summary>
public sealed class ChestInfoController : UiComponent, IPointerPress
{
    public SceneObject pnlChestInfo = null!;

    public void OnPress(PointerEvent pointer) => pnlChestInfo.ActiveSelf = true;

    public void OnRelease(PointerEvent pointer) => pnlChestInfo.ActiveSelf = false;
}
