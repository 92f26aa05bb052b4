using Ostrel.Engine.Ui;
using Ostrel.Game.Battle;
using Ostrel.Logic.Battle.Engine.Input;

namespace Ostrel.Game.Ui.BattleHud;

/// <summary>A card in the player's hand. A click plays it, and so does dragging it onto the battlefield.</summary>
public class BattleButtonController : Controller
{
    /// <summary>The card that comes next; it cannot be played yet.</summary>
    public const int Next = -1;

    private Action? cancelAction;
    private float energyValue;

    /// <summary>Energy comes at changing speeds.</summary>
    private bool showsSpeed;

    /// <summary>The player wants to use it.</summary>
    public event Action<BattleButtonController>? UseAction;

    public BattleButtonView View { get; private set; } = null!;

    public Param Params { get; private set; } = null!;

    public IBattleUiButtonModel Model => Params.BattleButton;

    /// <summary>The place in the hand, <see cref="Next"/>, or a higher one of a card that waits.</summary>
    public int CardIndex
    {
        get;
        set
        {
            field = value;
            View.SetKey(value is >= 0 and < 9 ? $"{value + 1}" : "");
        }
    }

    /// <summary>The player is choosing a place for it, or takes it back.</summary>
    public bool InCancelMode { get; private set; }

    /// <summary>A lesson does not want it played, and shows it as it likes.</summary>
    public bool IsLocked { get; private set; }

    /// <summary>Whether it could be played right now.</summary>
    public bool CanUse => CanBeChosen && !Params.Hud.ExistsSpellCancel;

    /// <summary>Whoever is still choosing a place for another card may change his mind.</summary>
    private bool CanBeChosen => !IsLocked && CardIndex >= 0 && Model.Available && !Params.Session.BattleLogic.GameOver;

    protected virtual float ChargeState => Params.Session.User.Data.RandomDecks.Enabled ? energyValue / Math.Max(1, Model.Cost) : Model.ChargeState;

    public override void Init(object? param)
    {
        Params = (Param)param!;
        CardIndex = Params.CardIndex;
        showsSpeed = Root.Instance.Experimentation.Passes(Experimentation.ABEnergyPresets);
        View.Button.Clicked += OnClick;
        View.Cancel.Clicked += () => cancelAction?.Invoke();
        View.Cancel.InjectUiContext(Context);
        View.Refused += OnRefused;
        ShowCard();
        EndAiming();
        Get<BattleButtonDrag>()?.Init(this);
    }

    /// <summary>The energy as it is in this frame.</summary>
    public void OnEnergyBarProgress(IRechargeableValue energy)
    {
        energyValue = energy.Value;
        var isFull = energy.Value / energy.MaxValue > 0.99f;
        View.EnergyFull = isFull && CardIndex >= 0 && Model.Available;
        if (showsSpeed) View.cooldownParticles?.ActiveSelf = isFull && Model.ChargeState < 0.99f;
    }

    public void LockButton(bool locked)
    {
        IsLocked = locked;
        View.Button.Enabled = !locked;
        View.SetToInActiveMode(locked);
    }

    public void EnableDrag(bool enable) => Get<BattleButtonDrag>()?.EnableDrag(enable);

    public void BeginAiming(Action cancel)
    {
        (InCancelMode, cancelAction) = (true, cancel);
        View.SetToCancelMode(true);
    }

    public void EndAiming()
    {
        (InCancelMode, cancelAction) = (false, null);
        View.SetToCancelMode(false);
        View.SetToInActiveMode(IsLocked);
    }

    public void Use()
    {
        if (IsLocked || CardIndex < 0 || Params.Hud.TakesBackFor(this)) return;
        UseAction?.Invoke(this);
        View.PlayPressAnimation();
    }

    /// <param name="place">In the display.</param>
    public void CreatePressParticle(Vector2 place)
    {
        if (View.useEffectGo?.Make(Params.Hud.Object) is { } sparks) sparks.Transform.Position = new Vector3(place, 0);
    }

    /// <summary>Something else plays it, or tries to.</summary>
    public void ShowPress()
    {
        if (CanUse) View.PlayPressAnimation();
        else OnRefused();
    }

    /// <summary>Takes back the choice of a place.</summary>
    public void CancelAiming() => cancelAction?.Invoke();

    /// <summary>As if the player had clicked on it.</summary>
    public void OnKey()
    {
        if (!Stage.Pointers.Allows(InCancelMode ? View.Cancel.Object : Object)) return;
        if (InCancelMode) CancelAiming();
        else if (CanBeChosen) View.Button.OnClick(new PointerEvent());
        else OnRefused();
    }

    /// <summary>The battle is over.</summary>
    public void Finish()
    {
        UseAction = null;
        EnableDrag(false);
        EndAiming();
    }

    protected override void OnCreated() => View = Get<BattleButtonView>()!;

    protected override void OnUpdate()
    {
        if (Params is null || IsLocked) return;
        var isNext = CardIndex == Next;
        View.SetAvailable(isNext || Model.Available, tooDear: !isNext && Model.ChargeState >= 1 && energyValue < Model.Cost);
        View.SetChargeState(isNext ? 1 : ChargeState);
        if (View.lblUsageCount is not null) View.SetRemainingUses(Model.RemainingUses);
    }

    protected virtual void ShowCard()
    {
        var definition = Params.Session.User.Data.Units[Model.ImageName];
        View.SetCost(Model.Cost);
        View.SetRarity(definition.Rarity);
        View.hunter?.ActiveSelf = Root.User.HuntersOf(Params.Session.BattleParams.EventId).Contains(definition.Id);
        View.SetName(TextUtils.GetUnitName(definition.Name, stars: 1, Context.TextManager));
        View.SetLevel(Context.TextManager.GetText("STR_LEVEL", "value", $"{Params.Session.BattleLogic.Lookup.Stats[Model.Entity].Level}"));
        Root.Instance.StartTask(Root.Instance.AsyncFactory.Ui.GetCardPortrait(Model.ImageName, Model.Stars, View.SetUnitIcon, View.imgUnitIcon, squared: true));
    }

    private void OnClick()
    {
        if (!Params.Hud.ExistsSpellCancel) CreatePressParticle(Transform.World.Translation);
        Use();
    }

    private void OnRefused()
    {
        if (IsLocked || CardIndex < 0 || InCancelMode || Params.Session.BattleLogic.GameOver) return;
        Context.SoundManager.PlaySfx("NoEnergy");
        View.Shake();
        if (Model.ChargeState >= 1) Params.Hud.GameView.NoCostEnergyBar.Bump();
    }

    /// <param name="BattleButton">The card in the battle.</param>
    /// <param name="CardIndex">Its place at the start.</param>
    /// <param name="Session">The battle.</param>
    /// <param name="Hud">What the card belongs to.</param>
    public sealed record Param(IBattleUiButtonModel BattleButton, int CardIndex, IBattleSession Session, GameSceneController Hud);
}
