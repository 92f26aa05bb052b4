using Ostrel.Engine.Animation;
using Ostrel.Game.Battle;
using Ostrel.Game.Battle.Avatars;
using Ostrel.Game.Battle.Ending;
using Ostrel.Game.Services.Ads;

namespace Ostrel.Game.Ui.Results;

/// <summary>Calls out victory, defeat or draw, and goes on when the server has answered the end of the battle.</summary>
[WindowName(KXUiConfig.Window.WinLoseWindow)]
public sealed class WinLoseController : GameWindow<WinLoseController, WinLoseController.WinLoseParams, WinLoseView>
{
    private const string OnAnimationEnd = nameof(OnAnimationEnd);

    /// <summary>Seconds for the word to fall into its place and be read. Whoever still plays cards does not hurry past it.</summary>
    private const float ReadingTime = 1.6f;

    private ClipMoments outro = null!;
    private double openedAt;
    private bool skippingAnim;

    public AnimationHelpController winCntr = null!;
    public AnimationHelpController loseCntr = null!;

    private AnimationHelpController Shown => Param.BattleResult.Status == ResultStatus.Won ? winCntr : loseCntr;

    protected override void Show()
    {
        openedAt = Clock.Time;
        View.Initialize(Param.BattleResult.Status, Text("STR_VICTORY"), Text("STR_DEFEAT"));
        if (Shown == winCntr && View.hero is { } hero)
        {
            hero.Object.ActiveSelf = true;
            hero.Show(Context.User.Customization, Get<Canvas>()!.SortingOrder);
        }

        outro = new ClipMoments(this, (OnAnimationEnd, static () => { }));
        Shown.OnAnimEnd += () => outro.Reach(OnAnimationEnd);
        outro.Play(Shown.Get<Animator>(), "Outro");
        StartTask(WaitForFinishMissionResp());
    }

    protected override void OnUpdate()
    {
        var controls = Stage.Controls;
        if (skippingAnim || Clock.Time < openedAt + ReadingTime || !(controls.PointerWentDown || controls.BackWasPressed || controls.ConfirmWasPressed || controls.Typed.Length > 0)) return;
        skippingAnim = true;
        Stage.FindAll<BattleSession>().FirstOrDefault()?.BattleVisual.SoundHandler.OnWinLooseOutroSkip();
        Shown.Get<Animator>()!.Speed = 5;
    }

    private IEnumerator<Wait> WaitForFinishMissionResp()
    {
        yield return Wait.Until(() => !outro.Playing);
        yield return Wait.For(StartTask(Param.BattleResult.PostBattleModel.Reply.Await()));

        AdHelper.Interrupt(AdPlaces.INT_AfterBattle, () =>
        {
            // The next window is there before this one goes.
            Param.OnContinue.Raise();
            Close();
        });
    }

    /// <param name="BattleResult">How it went.</param>
    /// <param name="OnContinue">Opens what follows.</param>
    public sealed record WinLoseParams(BattleResult BattleResult, Action? OnContinue = null);
}

public sealed class WinLoseView : Window
{
    public SceneObject winSprite = null!;

    /// <summary>The player, when there is only one.</summary>
    public AvatarFigure? hero;

    public SceneObject loseSprite = null!;
    public Label lblVicotry = null!;
    public Label lblDefeat = null!;

    /// <param name="status">How it ended for the player on the left.</param>
    /// <param name="victory">What a victory is called.</param>
    /// <param name="defeat">What a defeat is called.</param>
    public void Initialize(ResultStatus status, string victory, string defeat)
    {
        winSprite.ActiveSelf = status == ResultStatus.Won;
        loseSprite.ActiveSelf = status != ResultStatus.Won;
        lblVicotry.Text = TextUtility.ToCase(victory, TextCaseFormat.UpperCase);
        lblDefeat.Text = TextUtility.ToCase(status == ResultStatus.Draw ? Root.Instance.Text.GetText("STR_DRAW") : defeat, TextCaseFormat.UpperCase);
    }
}
