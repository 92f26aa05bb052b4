using Ostrel.Engine.Ui;
using Ostrel.Game.Battle;

namespace Ostrel.Game.Ui.BattleHud;

/// <summary>
/// Plays a card that is dragged out of the hand. One that needs a place shows its reach on the ground, and is taken back when
/// it returns to the hand.
/// </summary>
public sealed class BattleButtonDrag : UiComponent
{
    /// <summary>The ring where a spell would hit nobody.</summary>
    private static readonly Color Nobody = new(0.45f, 0.45f, 0.5f, 0.8f);

    private BattleButtonController button = null!;
    private DragComponent drag = null!;
    private SceneObject? indicator;
    private SpellReach? reach;
    private bool isPlaceable;
    private float effectRange;
    private bool isDragging;
    private int moves;

    /// <summary>The line that the card must cross, as a share of the screen's height from below.</summary>
    public float DragThreshold { get; set; } = 0.3f;

    /// <summary>A drag with fewer moves is a click.</summary>
    public int TapFrames { get; set; } = 10;

    private Vector2 OnField => button.Params.Session.BattleVisual.Context.BattleEnv.BattleCamera.Main.ToWorld(Stage.Controls.Pointer);

    private bool IsAboveHand => Stage.Controls.Pointer.Y >= Stage.ScreenSize.Y * DragThreshold;

    public void Init(BattleButtonController button)
    {
        this.button = button;
        var lookup = button.Params.Session.BattleLogic.Lookup;
        var stats = lookup.Stats[button.Model.Entity];
        var effect = lookup.EffectStats.Has(button.Model.Entity) ? lookup.EffectStats[button.Model.Entity] : null;
        var findsItsPlace = stats.ManualEffect is not null && effect is { Autoaim: true };
        isPlaceable = (stats.EffectOnly || stats.Placeable) && !findsItsPlace;
        effectRange = (effect is { Range: > 0 } ? effect.Range : 1) * lookup.Logic.LogicToVisualScale;
        reach = isPlaceable ? SpellReach.Of(button.Params.Session, button.Model.Entity) : null;
        drag = Get<DragComponent>()!;
        (drag.UseDragRestriction, drag.CustomRestrictionFunc) = (true, _ => button.CanUse);
        drag.BeginDragAction += OnBegin;
        drag.DragAction += (_, _) => OnMove();
        drag.EndDragAction += (_, pointer) => OnEnd(pointer);
    }

    public void EnableDrag(bool enable)
    {
        if (isDragging) Stage.Pointers.Cancel();
        drag.Enabled = enable;
    }

    protected override void OnUpdate()
    {
        if (button is null) return;

        // Something else has played the card, or the battle is over.
        if (isDragging && (button.Params.Session.BattleLogic.GameOver || button.Model.ChargeState < 1)) Stage.Pointers.Cancel();
        ShowIndicator(isPlaceable && button.InCancelMode && (isDragging ? IsAboveHand : Stage.Pointers.Target is null));
    }

    protected override void OnDisabled() => ShowIndicator(false);

    protected override void OnDestroyed()
    {
        indicator?.Destroy();
        if (!Root.IsQuitting) reach?.Hide();
    }

    private void OnBegin(DragComponent source, PointerEvent pointer)
    {
        (isDragging, moves) = (true, 0);
        if (!isPlaceable) return;
        Use();
        button.View.Cancel.Object.ActiveSelf = false;
    }

    /// <summary>Whoever waits for a click on the card takes the drag for one.</summary>
    private void Use()
    {
        button.Use();
        Event.Send(Types.Click, Object.Name);
    }

    private void OnMove()
    {
        moves++;
        button.View.Size = Math.Clamp(1.2f * DragThreshold * Stage.ScreenSize.Y / MathF.Max(1, Stage.Controls.Pointer.Y), 0.8f, 1.2f);
    }

    private void OnEnd(PointerEvent pointer)
    {
        isDragging = false;
        button.View.Size = 1;

        // A drag also ends when the window loses the focus or is covered.
        var controls = Stage.Controls;
        var isDropped = controls.HasFocus && !controls.IsPointerDown && Stage.Pointers.Enabled;
        var isTap = moves < TapFrames;
        if (isDropped && (IsAboveHand || isTap)) button.CreatePressParticle(pointer.World);
        if (!isPlaceable)
        {
            if (isDropped && (IsAboveHand || isTap)) Use();
        }
        else if (button.InCancelMode)
        {
            if (isDropped && IsAboveHand) button.Params.Session.BattleVisual.Picker.BattleFieldTouchAction?.Invoke(OnField);
            else if (isDropped && isTap) button.View.Cancel.Object.ActiveSelf = true;
            else button.CancelAiming();
        }
    }

    private void ShowIndicator(bool show)
    {
        if (!show)
        {
            if (indicator.Alive() && indicator.ActiveSelf) reach?.Hide();
            if (indicator.Alive()) indicator.ActiveSelf = false;
            return;
        }

        if (!indicator.Alive())
        {
            indicator = Root.Instance.Res.Instantiate(Paths.EffectDir + "RangeEffect");
            indicator.Transform.LocalScale = new Vector3(effectRange, effectRange, 1);
        }

        indicator.ActiveSelf = true;
        var env = button.Params.Session.BattleVisual.Context.BattleEnv;
        indicator.Transform.Position = new Vector3(OnField.X, env.PathY + env.HillAt(OnField.X), 0);
        if (reach is null) return;
        reach.Show(OnField.X);
        indicator.InChildren<SpriteRenderer>()!.Color = reach.IsAnybodyAt(OnField.X) ? Color.White : Nobody;
    }
}
