/*
 * Runs a side's plays from press to payment. CastCard sorts a press into a unit, an aimed effect
 * or a wait for a position, which comes back through CastPositionalCard. The two Use methods lock
 * the button and hand the play to the card processor or the sync processor. UseUp ends the play:
 * it unlocks the button and takes energy, charge and uses. Between those moments the locks are the
 * record of plays under way, and GetPromisedEnergy counts their cost against new presses.
 */
using Ostrel.Logic.Battle.Engine.Modes;

namespace Ostrel.Logic.Battle.Engine.Input;

/// <summary>
/// One side's input. A press locks the button and queues the play, or sends it to the battle server; energy, charge and uses
/// are only taken when the play takes effect.
/// </summary>
public sealed class BattleUiModel : IBattleUiModel
{
    private readonly ComponentLookup lookup;
    private readonly int playerEntity;
    private readonly CardProcessor cardProcessor;
    private readonly SyncPvpProcessor? syncProcessor;
    private readonly List<BattleUiButtonModel> unitButtons;

    /// <param name="syncProcessor">In a real-time battle, where plays go instead of the card processor.</param>
    public BattleUiModel(ComponentLookup lookup, PlayerInfo player, int playerEntity, CardProcessor cardProcessor, SyncPvpProcessor? syncProcessor)
    {
        this.lookup = lookup;
        this.playerEntity = playerEntity;
        this.cardProcessor = cardProcessor;
        this.syncProcessor = syncProcessor;
        // Cards and skills need their entities and stats before this runs, because each button
        // reads them in its constructor. A card without a manual skill gets no skill button, and a
        // skill button has no further one below it.
        unitButtons = player.UnitIds.ConvertAll(card =>
        {
            var skill = player.GetSkillButton(card);
            return new BattleUiButtonModel(this, lookup, card, skill == -1 ? null : new BattleUiButtonModel(this, lookup, skill, null));
        });
        // The hand shares these button instances, so UseUp can find a used card in it by
        // reference.
        CardButtonSwitcher = new CardButtonSwitcher(unitButtons);
        Energy = new ChargingValueModel(lookup.Charging, playerEntity);
    }

    public event Action<int>? OnButtonUsed;

    public event Action<string>? OnSpellCasted;

    public IReadOnlyList<IBattleUiButtonModel> UnitButtons => unitButtons;

    public IRechargeableValue Energy { get; }

    public CardButtonSwitcher CardButtonSwitcher { get; }

    public IBattleUiButtonModel? GetButton(int entity)
    {
        foreach (var button in unitButtons)
        {
            if (button.Entity == entity)
                return button;
            if (button.SkillButtonModel?.Entity == entity)
                return button.SkillButtonModel;
        }
        return null;
    }

    /// <summary>
    /// Without limited units the result is -1 whatever Count says; 0 means used up and blocks the
    /// card.
    /// </summary>
    public int GetUnitUses(int entity) => lookup.GlobalParams.LimitedUnitsEnabled ? lookup.Stats[entity].Count : -1;

    /// <summary>
    /// Counts the cost of locked buttons too. With 5 energy and a locked card of cost 3, another
    /// card of cost 3 needs 6 and is unavailable, although nothing has been paid yet.
    /// </summary>
    public bool IsUnitAvailable(int entity) => IsAffordable(entity, GetPromisedEnergy());

    /// <summary>
    /// Promises are left out because the play being resolved is normally locked itself, and its
    /// cost would be counted twice: with 5 energy, a locked card of cost 3 would need 6.
    /// </summary>
    public bool CanTakeEffect(int entity) => IsAffordable(entity, 0);

    /// <summary>
    /// Tests neither energy, charge nor the lock, so callers check Available first.
    /// </summary>
    public void CastCard(int entity)
    {
        if (!lookup.Manager.CanCreateUnit || GetUnitUses(entity) == 0 || GetButton(entity) is not { } button)
            return;
        var stats = lookup.Stats[entity];
        // A plain unit card needs no position. A manual effect with autoaim finds its own, and
        // everything else waits in the targeting tracker without being locked, so it promises no
        // energy while the player aims.
        if (!stats.EffectOnly && !stats.Placeable)
            UseUnitButton(button);
        else if (lookup.EffectStats[entity].Autoaim && stats.ManualEffect is not null)
            UseEffect(button, GetAutoaimPosition(lookup.Team[entity]));
        else
            lookup.TargetingTracker.RegisterTargetingEventForEntity(entity, playerEntity);
    }

    /// <summary>The card may have become too dear while the player was aiming; then nothing happens.</summary>
    public void CastPositionalCard(int entity, float position)
    {
        if (GetButton(entity) is { Available: true } button)
            UseEffect(button, position);
    }

    public void UseUp(int entity)
    {
        if (GetButton(entity) is not { } button)
            return;
        button.Lock = false;
        lookup.Charging.ResetCharge(entity);
        lookup.Charging.ReduceChargeByAmount(playerEntity, lookup.Stats[entity].Cost);
        // Only a positive count drops, so -1 stays unlimited and 0 never turns into it.
        if (GetUnitUses(entity) > 0)
            lookup.Stats[entity].Count--;
        if (lookup.GlobalParams.RandomDecks)
            CardButtonSwitcher.UseUp(button);
        OnButtonUsed?.Invoke(entity);
    }

    private bool IsAffordable(int entity, int promised)
    {
        if (GetUnitUses(entity) == 0)
            return false;
        if (lookup.GlobalParams.RandomDecks && !CardButtonSwitcher.IsVisible(entity))
            return false;
        ref readonly var charge = ref lookup.Charging.Components[entity];
        return lookup.Manager.CanCreateUnit
            && charge.CurrentCharge >= charge.MaxCharge
            && lookup.Charging[playerEntity].CurrentCharge >= lookup.Stats[entity].Cost + promised;
    }

    /// <summary>What the plays that are still under way will cost.</summary>
    private int GetPromisedEnergy()
    {
        var cost = 0;
        foreach (var button in unitButtons)
        {
            if (button.Lock)
                cost += button.Cost;
            if (button.SkillButtonModel is { Lock: true } skill)
                cost += skill.Cost;
        }
        return cost;
    }

    private void UseUnitButton(IBattleUiButtonModel button)
    {
        var (entity, team) = (button.Entity, lookup.Team[button.Entity]);
        button.Lock = true;
        if (syncProcessor is not null)
            syncProcessor.UseCard(lookup.Stats[entity].Id, isEffect: false);
        else
            cardProcessor.AddTrigger(lookup.Logic.PlayTime, entity, team);
        lookup.Animation.StartStateTransition(lookup.GetPlayer(team), AnimationStates.CharacterSummon);
    }

    private void UseEffect(IBattleUiButtonModel button, float position)
    {
        var (entity, team) = (button.Entity, lookup.Team[button.Entity]);
        button.Lock = true;
        // The server gets ids instead of entities. An effect that merely summons a unit is sent as
        // that unit's card with a position, not as an effect.
        if (syncProcessor is null)
            cardProcessor.AddTrigger(lookup.Logic.PlayTime, entity, team, position);
        else if (lookup.EffectStats[entity] is { Id: EffectStats.SUMMON_UNIT, Extras: UnitStats unit })
            syncProcessor.UseCard(unit.Id, isEffect: false, position);
        else
            syncProcessor.UseCard(lookup.EffectStats[entity].Id, isEffect: true, position);
        lookup.Animation.StartStateTransition(lookup.GetPlayer(team), AnimationStates.CharacterCast);
        OnSpellCasted?.Invoke(button.ImageName);
    }

    /// <summary>At the foremost opponent, or at the opposing character when nobody can be targeted.</summary>
    private float GetAutoaimPosition(CombatSide team)
    {
        var opponents = Tools.FlipSide(team);
        var first = lookup.TargetMemory.FirstUnit(opponents);
        return lookup.Position[first == -1 ? lookup.GetPlayer(opponents) : first];
    }
}
