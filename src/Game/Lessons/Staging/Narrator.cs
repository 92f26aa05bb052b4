using Ostrel.Engine.Animation;
using Ostrel.Engine.Ui;

namespace Ostrel.Game.Lessons.Staging;

/// <summary>Where the narrator appears.</summary>
public enum NaratorType
{
    UP_LEFT = 0,
    UP_RIGHT = 1,
    DOWN_RIGHT = 2,
}

/// <summary>Her faces, in the order of her pictures.</summary>
public enum NaratorEmotion
{
    HAPPY = 0,
    NEUTRAL = 1,
    OOO = 2,
    GOOD = 3,
    FEAR = 4,
}

/// <summary>The window in which Tilda speaks until she is answered. A new record changes what the open window says.</summary>
[WindowName(KXUiConfig.Window.TutorialNarrator)]
public sealed class NarratorController : GameWindow<NarratorController, NarratorController.Params?, NarratorView>, IPointerWheel
{
    private Params? line;

    /// <summary>What she said has been answered.</summary>
    public bool IsHeard => line is null;

    protected override void Show()
    {
        if (Param is null) return;
        line = Param;
        View.mainPanel.Init(line.Type, line.Emotion, line.Text, tapToContinue: true);
        var button = Get<CButton>()!;
        button.RemoveAllListeners();
        button.Clicked += OnOk;
    }

    /// <summary>Whoever already does what she asks for has heard her.</summary>
    public void OnWheel(PointerEvent pointer)
    {
        if (View.CurrentState == Window.State.Open) Get<CButton>()!.OnClick(pointer);
    }

    /// <summary>Nobody waits for the answer to that any more.</summary>
    public void Forget(Params said)
    {
        if (line == said) line = null;
    }

    /// <summary>The answer may bring the next line.</summary>
    private void OnOk()
    {
        var heard = line;
        line = null;
        heard?.OkAction();
    }

    /// <param name="Text">In the player's language.</param>
    /// <param name="OkAction">Called once, when the player has read it.</param>
    public sealed record Params(NaratorType Type, NaratorEmotion Emotion, string Text, Action OkAction);
}

public sealed class NarratorView : Window
{
    public NarratorPanel mainPanel = null!;
}

/// <summary>Tilda and her bubble.</summary>
public sealed class NarratorPanel : BehaviourBase
{
    private NaratorEmotion? shown;

    public Label text = null!;
    public SceneObject lblTapToContinue = null!;

    /// <summary>Holds a picture for each face.</summary>
    public SceneObject emotions = null!;

    public void Init(NaratorType type, NaratorEmotion emotion, string line, bool tapToContinue)
    {
        // What is written reads from left to right on either side.
        var side = type == NaratorType.UP_RIGHT ? -1 : 1;
        foreach (var part in (ReadOnlySpan<SceneObject>)[Object, text.Object, lblTapToContinue])
            part.Transform.LocalScale = part.Transform.LocalScale with { X = side };
        text.Text = line;
        lblTapToContinue.ActiveSelf = tapToContinue;
        for (var i = 0; i < emotions.Children.Count; i++) emotions.Children[i].ActiveSelf = i == (int)emotion;
        Root.Instance.Sound.PlaySfx("Tilda");
        if (shown is not null) Get<Animator>()!.Play("Hop");
        shown = emotion;
    }

    /// <summary>Whoever is afraid trembles.</summary>
    protected override void OnUpdate()
    {
        if (shown == NaratorEmotion.FEAR && Get<Animator>() is { State: "Hover" } animator) animator.Play("Shake");
    }
}
