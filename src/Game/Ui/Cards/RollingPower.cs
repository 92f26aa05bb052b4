using Ostrel.Engine.Animation.Tweens;

namespace Ostrel.Game.Ui.Cards;

/// <summary>The power of the player's team. When it has grown it counts up, and says by how much, as soon as the player looks at it again.</summary>
public sealed class RollingPower : UiComponent
{
    private const float CountTime = 0.7f;
    private const float GainTime = 1.4f;

    private int shown;
    private int wanted;
    private int shownTeam = -1;

    /// <param name="label">Where it stands.</param>
    /// <param name="power">See <see cref="DBUtils.GetShownPower(IEnumerable{ValueTuple{string, int}})"/>.</param>
    /// <param name="team">The team's number: another one has not grown.</param>
    public static void Show(Label label, int power, int team)
    {
        var counter = label.Object.GetOrAdd<RollingPower>();
        counter.wanted = power;
        if (counter.shownTeam == team) return;
        counter.Stage.Tweens.Cancel(label.Object);
        (counter.shown, counter.shownTeam) = (power, team);
        Write(label, power);
    }

    /// <summary>In the window of a card nobody sees it.</summary>
    protected override void OnUpdate()
    {
        if (wanted == shown || Root.Instance.UiManager.WindowManager.IsOpen(KXUiConfig.Window.CardInfoWindow)) return;
        var (label, from, gain) = (Get<Label>()!, shown, wanted - shown);
        shown = wanted;
        Stage.Tweens.Cancel(Object);
        Object.Tween(from, shown, CountTime, value => Write(label, (int)MathF.Round(value))).Ease(Eases.OutCubic);
        if (gain <= 0 || Root.Instance.Res.LoadTemplate("Prefabs/Ui/Components/Cards/PowerGain")?.Make(Object) is not { } note) return;
        note.InChildren<Label>()!.Text = $"+{gain}";
        After(GainTime, note.Destroy);
    }

    private static void Write(Label label, int power) => TextExt.Write(label, "STR_TEAM_POWER", "value", $"{power}");
}
