using System.Globalization;
using Ostrel.Engine.Animation.Tweens;
using Ostrel.Game.Battle.Avatars;

namespace Ostrel.Game.Ui.Results;

/// <summary>One of the two players of a finished battle.</summary>
public sealed class ScoreItem : UiComponent
{
    private const float PopTime = 0.3f;

    public Label playerName = null!;
    public Image icon = null!;
    public Label trophiesLabel = null!;
    public SceneObject trophiesPanel = null!;

    /// <summary>Says who has won.</summary>
    public Label label = null!;

    public SceneObject winnerGlow = null!;

    /// <summary>The first child of each is its crown.</summary>
    public List<SceneObject> SlotsGos { get; set; } = [];

    /// <param name="name">The player.</param>
    /// <param name="look">His avatar.</param>
    /// <param name="isPlayer">It is the player himself.</param>
    /// <param name="trophies">What the battle has changed; 0 is not shown.</param>
    public void Init(string name, CustomizationConfig look, bool isPlayer, int trophies)
    {
        playerName.Text = name;
        trophiesLabel.Text = trophies.ToString(CultureInfo.InvariantCulture);
        trophiesPanel.ActiveSelf = trophies != 0;
        label.Object.Parent!.ActiveSelf = winnerGlow.ActiveSelf = false;
        foreach (var slot in SlotsGos) slot.Children[0].ActiveSelf = false;
        CustomOstrelIcon.ShowFace(icon, look, isPlayer);
    }

    public IEnumerator<Wait> SetCrownsWithAnimation(int crowns, float delay)
    {
        foreach (var slot in SlotsGos.Take(crowns))
        {
            Pop(slot.Children[0]);
            Root.Instance.Sound.PlaySfx("LevelUp");
            yield return Wait.Seconds(delay);
        }
    }

    public void ShowWinner(string text)
    {
        label.Text = text;
        winnerGlow.ActiveSelf = true;
        Pop(label.Object.Parent!);
    }

    private static void Pop(SceneObject thing)
    {
        thing.ActiveSelf = true;
        thing.Transform.LocalScale = Vector3.Zero;
        thing.ScaleTo(Vector3.One, PopTime).Ease(Eases.OutBack);
    }
}
