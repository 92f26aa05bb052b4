using Ostrel.Game.Battle;
using Ostrel.Game.Battle.Figures;
using Ostrel.Game.Battle.Speech;

namespace Ostrel.Game.Ui.BattleHud;

/// <summary>What two players in a real-time battle have to say to each other: a few faces and sentences.</summary>
public sealed class TauntController : UiComponent
{
    private const int Duration = 4;

    private IBattleSession battleSession = null!;
    private Visual playerOstrel = null!;
    private Visual enemyOstrel = null!;

    public SceneObject faces = null!;
    public SceneObject texts = null!;

    private TauntView View => Get<TauntView>()!;

    /// <summary>The buttons of all taunts that there are; each bears the taunt's id.</summary>
    private IEnumerable<SceneObject> Taunts => faces.Children.Concat(texts.Children);

    public void InitSpeechBubble(IBattleSession session, Visual player, Visual enemy)
    {
        (battleSession, playerOstrel, enemyOstrel) = (session, player, enemy);
        if (!CanActivate()) return;
        session.BattleLogic.Events.OnTaunt += OnTaunt;
        foreach (var taunt in Taunts) taunt.Get<CButton>()!.Clicked += () => OnTauntClick(taunt.Name);
        View.InitSpeechBubble();
    }

    private bool CanActivate() => battleSession.BattleMode == BattleModes.Sync;

    private void OnTauntClick(string id)
    {
        View.ShowHideSpeakBubble();
        ShowSpeechBubble(fromEnemy: false, id);
        battleSession.BattleLogic.PlayerTaunt(id);
    }

    /// <summary>The player's own come back too, and are seen already. Nobody else decides what there is to say.</summary>
    private void OnTaunt(int entity, string id)
    {
        if (entity == battleSession.BattleLogic.OpposingCharacter && Taunts.Any(taunt => taunt.Name == id)) ShowSpeechBubble(fromEnemy: true, id);
    }

    private void ShowSpeechBubble(bool fromEnemy, string id)
    {
        var bubble = BattleSpeechBubble.Of(fromEnemy ? enemyOstrel : playerOstrel);
        if (id.StartsWith("STR_", StringComparison.Ordinal)) bubble?.ShowTxt(Root.Instance.Text.GetText(id), Duration, battleSession, !fromEnemy);
        else bubble?.ShowFace(id, Duration, battleSession, !fromEnemy);
    }
}

/// <summary>The box with the taunts, behind its button.</summary>
public sealed class TauntView : UiComponent
{
    public CButton BtnTaunt = null!;
    public SceneObject pnlSpeechBubble = null!;
    public CButton speechBubbleCloser = null!;

    private ClipMoments closing = null!;

    public void InitSpeechBubble()
    {
        closing = new ClipMoments(this, ("OnAnimationEnd", () => SetOpen(false)));
        pnlSpeechBubble.Get<AnimationHelpController>()!.OnAnimEnd += () => closing.Reach("OnAnimationEnd");
        BtnTaunt.Clicked += ShowHideSpeakBubble;
        speechBubbleCloser.Clicked += ShowHideSpeakBubble;
        SetOpen(false);
    }

    public void ShowHideSpeakBubble()
    {
        if (!pnlSpeechBubble.ActiveSelf) SetOpen(true);
        else if (!closing.Playing) closing.Play(pnlSpeechBubble.Get<Engine.Animation.Animator>(), "Close");
    }

    /// <summary>Until the battle begins nothing is seen of it.</summary>
    protected override void OnCreated() => BtnTaunt.Object.ActiveSelf = false;

    private void SetOpen(bool open) =>
        (BtnTaunt.Object.ActiveSelf, pnlSpeechBubble.ActiveSelf, speechBubbleCloser.Object.ActiveSelf) = (!open, open, open);
}
