using System.Globalization;
using Ostrel.Engine.Animation;
using Ostrel.Engine.Animation.Tweens;
using Ostrel.Engine.Templates;
using Ostrel.Logic.Battle.Engine.Components;

namespace Ostrel.Game.Ui.BattleHud;

/// <summary>The crowns of both sides. A new one flies from the avatar that has lost it.</summary>
public sealed class CrownController : UiComponent
{
    private const float FlightTime = 0.8f;

    private readonly int[] crowns = new int[2];

    public CrownStatusSlots playerSlots = null!;
    public CrownStatusSlots enemySlots = null!;

    /// <summary>Where the crowns of the player, and those of the enemy, begin their flight.</summary>
    public SceneObject playerCrownStart = null!;

    public SceneObject enemyCrownStart = null!;

    public Template CrownBigStatusPrefab { get; set; } = null!;

    public void SetActive(bool active) => playerSlots.Object.ActiveSelf = enemySlots.Object.ActiveSelf = active;

    /// <param name="side">As the battle sees it.</param>
    /// <param name="count">All that the side has now.</param>
    /// <param name="flipped">The player fights from the other side.</param>
    public void OnCrownChanged(CombatSide side, int count, bool flipped)
    {
        if (side is not (CombatSide.Player or CombatSide.Enemy)) return;
        var isPlayer = side == CombatSide.Player != flipped;
        for (ref var shown = ref crowns[isPlayer ? 0 : 1]; shown < count;) OnCrownReceived(isPlayer, ++shown);
    }

    private void OnCrownReceived(bool isPlayer, int number)
    {
        var (slots, start) = isPlayer ? (playerSlots, playerCrownStart) : (enemySlots, enemyCrownStart);
        var crown = CrownBigStatusPrefab.Make(start);
        var (from, to) = (crown.Transform.Position, slots.icon.Transform.Position);
        crown.Tween(0, 1, FlightTime, way =>
        {
            crown.Transform.Position = Vector3.Lerp(from, to, way);
            crown.Transform.LocalScale = Vector3.One * (1 - way * 0.5f);
        }).Ease(Eases.InQuad).Then(() =>
        {
            crown.Destroy();
            slots.ReceiveCrown(number);
        });
    }
}

/// <summary>How many crowns one side has.</summary>
public sealed class CrownStatusSlots : UiComponent
{
    public Label count = null!;
    public SceneObject icon = null!;

    public void ReceiveCrown(int number)
    {
        count.Text = number.ToString(CultureInfo.InvariantCulture);
        Get<Animator>()!.SetTrigger("Bump");
    }
}
