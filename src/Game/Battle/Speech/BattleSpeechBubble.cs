using Ostrel.Engine.Animation;
using Ostrel.Game.Battle.Cameras;
using Ostrel.Game.Battle.Figures;

namespace Ostrel.Game.Battle.Speech;

/// <summary>What an avatar says, beside its head for some seconds of battle time, and never beyond the edge of the screen.</summary>
public sealed class BattleSpeechBubble : BehaviourBase, IClipEvents
{
    private const string Folder = "Prefabs/Battle/Taunts/";

    private IBattleSession battleSession = null!;
    private int endTime;
    private bool isPlayer = true;
    private bool closing;

    public Label lblText = null!;
    public SpriteRenderer bubble = null!;
    public SceneObject pnlEmoticon = null!;

    /// <summary>A face needs less width than a sentence, and more height.</summary>
    public Sprite FaceBubble { get; set; } = null!;

    public Sprite TextBubble { get; set; } = null!;

    public Animator animator = null!;

    /// <summary>The one that the avatar speaks with, or a new one; null when it has no mouth.</summary>
    public static BattleSpeechBubble? Of(Visual avatar)
    {
        if (avatar.Poi("speech") is not { } mouth) return null;
        if (mouth.Object.Children is [var shown, ..]) return shown.Get<BattleSpeechBubble>();
        var bubble = Root.Instance.Res.Instantiate<BattleSpeechBubble>(Folder + "SpeechBubble");
        bubble.Init(mouth);
        return bubble;
    }

    /// <summary>Hangs it on a point of the avatar, at its own size.</summary>
    public void Init(Transform parent)
    {
        var size = parent.WorldScale;
        Object.SetParent(parent.Object, keepWorldPlace: false);
        Transform.LocalPosition = Vector3.Zero;
        Transform.LocalScale = new Vector3(1 / size.X, 1 / size.Y, 1);
    }

    /// <summary>In place of what it shows now.</summary>
    public void ShowTxt(string txt, int duration, IBattleSession battleSession, bool isPlayer)
    {
        pnlEmoticon.ActiveSelf = false;
        bubble.Sprite = TextBubble;
        Show(txt, duration, battleSession, isPlayer);
    }

    /// <summary>One of the faces that players send each other, with its sound.</summary>
    public void ShowFace(string id, int duration, IBattleSession battleSession, bool isPlayer)
    {
        ShowEmoticon(Root.Instance.Res.LoadTemplate(Folder + id)!.Make(), duration, battleSession, isPlayer);
        Root.Instance.Sound.PlaySfx($"taunt_{id}");
    }

    public void ShowEmoticon(SceneObject emoticon, int duration, IBattleSession battleSession, bool isPlayer)
    {
        if (pnlEmoticon.Children is [var shown, ..]) shown.Destroy();
        pnlEmoticon.ActiveSelf = true;
        bubble.Sprite = FaceBubble;
        var size = emoticon.Transform.WorldScale;
        emoticon.SetParent(pnlEmoticon, keepWorldPlace: false);
        emoticon.Transform.LocalPosition = Vector3.Zero;
        emoticon.Transform.LocalScale = new Vector3(size, 1);
        Show("", duration, battleSession, isPlayer);
    }

    public void Close()
    {
        if (closing) return;
        closing = true;
        animator.SetTrigger("Close");
    }

    /// <summary>Turns the bubble to its speaker; its text stays readable.</summary>
    public void SetSide(bool isPlayer)
    {
        if (this.isPlayer == isPlayer) return;
        this.isPlayer = isPlayer;
        foreach (var part in (ReadOnlySpan<Transform>)[Transform, lblText.Transform]) part.SetScaleX(-part.LocalScale.X);
    }

    void IClipEvents.OnClipEvent(ClipEvent happening, AnimationClip clip)
    {
        if (closing && happening.Name == "OnAnimationEnd") Object.Destroy();
    }

    protected override void OnLateUpdate()
    {
        if (battleSession is null) return;
        StayOnScreen(battleSession.BattleVisual.Context.BattleEnv.BattleCamera);
        if (endTime < battleSession.BattleScheduler.BattleElapsedTime()) Close();
    }

    private void Show(string text, int duration, IBattleSession session, bool isPlayer)
    {
        battleSession = session;
        lblText.Text = text;
        endTime = session.BattleScheduler.BattleElapsedTime() + duration * 1000;
        SetSide(isPlayer);
    }

    /// <summary>The outer edge keeps to the screen's while the speaker stands too near to it.</summary>
    private void StayOnScreen(BattleCam camera)
    {
        var (box, here, home) = (bubble.Bounds, Transform.Position.X, Transform.Parent!.Position.X);
        Transform.SetPositionX(isPlayer
            ? MathF.Max(home, camera.MinCoords.X + here - box.Min.X)
            : MathF.Min(home, camera.MaxCoords.X + here - box.Max.X));
    }
}
