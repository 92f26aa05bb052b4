/*
 * Shows a running score: Init hides both health bars and subscribes Show to the damage and the
 * hunter counter, each of which reports a total that replaces the old one.
 */
using Ostrel.Engine.Animation.Tweens;
using Ostrel.Logic.Battle.Engine;

namespace Ostrel.Game.Ui.BattleHud;

/// <summary>The player's points in an event battle that counts damage or prey.</summary>
public sealed class BeatEmUpController : UiComponent
{
    public Label lblScore = null!;

    public void Init(EventReporter events, SceneObject parent, OstrelProfile player, OstrelProfile enemy)
    {
        Object.SetParent(parent, keepWorldPlace: false);
        player.HideBar();
        enemy.HideBar();
        events.OnDamageCounterChange += (_, total, _) => Show(total);
        events.OnHunterCounterChange += Show;
        Show(0);
    }

    private void Show(int score)
    {
        lblScore.Text = TextUtils.GetNumberWithSpacing(score);
        // Skipped at zero, so that the first Show(0) does not make the label jump.
        if (score > 0) lblScore.Object.Tween(1.3f, 1, 0.25f, size => lblScore.Transform.LocalScale = new Vector3(size, size, 1));
    }
}
