using System.Text.Json;
using System.Text.Json.Nodes;
using Ostrel.Logic.Battle.Engine.Input;
using Ostrel.Logic.Protocol.RealTime;
using static Ostrel.Logic.Protocol.RealTime.PvpServerAction;
using static Ostrel.Logic.Protocol.RealTime.PvpServerEvent;

namespace Ostrel.Logic.Battle.Engine.Modes;

/// <summary>
/// The battle's side of a real-time match. Every play goes to the battle server and takes effect on both clients when it
/// comes back, at the battle time that the server has given it.
/// </summary>
public sealed class SyncPvpProcessor : GameProcessor
{
    /// <summary>Something has come too late to be played.</summary>
    public const string NetworkIssue = "STR_PVP_NETWORK_ISSUE";

    /// <summary>The other player has gone: the battle is won.</summary>
    public const string OpponentLeft = "STR_PVP_SYNC_LEFT";

    private const string Cancelled = "STR_PVP_SYNC_CANCEL";

    private readonly IPvpServerConnection serverConnection;
    private readonly IEntityFactory factory;

    /// <summary>Received and not yet applied, in the order of their arrival.</summary>
    private readonly List<PvpServerEvent> serverEvents = [];

    public SyncPvpProcessor(ComponentLookup lookup, IEntityFactory factory, IPvpServerConnection serverConnection)
        : base(lookup, Filter.CreateFilter(lookup.Character))
    {
        this.factory = factory;
        this.serverConnection = serverConnection;
        Events.OnLoss += SendRecord;
        Events.OnVictory += SendRecord;
        foreach (var type in (ReadOnlySpan<EventType>)[EventType.Taunt, EventType.Disconnected, EventType.BattleUpdated, EventType.UsedCard])
            serverConnection.SetHandler(type, AddServerEvent);
    }

    private BattleLogic Logic => Lookup.Logic;

    private EventReporter Events => Lookup.Logic.Events;

    /// <param name="position">For a card that is aimed.</param>
    public void UseCard(string cardId, bool isEffect, float? position = null) => serverConnection.Perform(new(ActionType.UseCard, new JsonObject
    {
        ["cardId"] = cardId,
        ["position"] = position ?? 0,
        ["usePosition"] = position is not null,
        ["isEffect"] = isEffect,
    }));

    public void Taunt(string taunt) => serverConnection.Perform(new(ActionType.Taunt, new JsonObject { ["taunt"] = taunt }));

    /// <param name="won">The local player won.</param>
    public void FinishBattle(bool won, string userKey) =>
        serverConnection.Perform(new(ActionType.Finish, new JsonObject { ["winner"] = won, ["userKey"] = userKey }));

    /// <summary>An event that comes too late is applied all the same, but the two clients have parted: the battle is cancelled.</summary>
    public void AddServerEvent(PvpServerEvent serverEvent)
    {
        if (GetTime(serverEvent) is var time && time != 0 && time < Logic.PlayTime)
        {
            Logging.Get("net").Error($"{serverEvent.Type} of {time} ms came at {Logic.PlayTime} ms.");
            Events.RaiseOnCancel(NetworkIssue);
        }
        serverEvents.Add(serverEvent);
    }

    protected override void Run(IRunContext context)
    {
        for (var i = 0; i < serverEvents.Count;)
        {
            var serverEvent = serverEvents[i];
            if (GetTime(serverEvent) >= Logic.PlayTime)
            {
                i++;
                continue;
            }
            serverEvents.RemoveAt(i);
            Apply(serverEvent);
        }
    }

    private void Apply(PvpServerEvent serverEvent)
    {
        switch (serverEvent.Type)
        {
            case EventType.Disconnected:
                Events.RaiseOnDisconnect();
                break;
            case EventType.BattleUpdated when SyncPvpBattle.From(serverEvent) is { State: SyncPvpBattle.BattleState.Cancelled } battle:
                Events.RaiseOnCancel(battle.Winner is null ? Cancelled : OpponentLeft);
                break;
            case EventType.Taunt:
                Events.Taunt(GetSender(serverEvent), Get(serverEvent, "taunt", ""));
                break;
            case EventType.UsedCard:
                HandleUsedCard(serverEvent);
                break;
        }
    }

    private void HandleUsedCard(PvpServerEvent serverEvent)
    {
        var owner = GetSender(serverEvent);
        var model = Logic.GetBattleModel(owner)!;
        if (FindButton(model, Get(serverEvent, "cardId", "")) is not { Entity: var card } button)
            return;

        // What a card cannot do, or what has become too dear on the way, nobody sees happen.
        var (stats, position, isAimed) = (Lookup.Stats[card], Get(serverEvent, "position", 0f), Get(serverEvent, "usePosition", false));
        if (!model.CanTakeEffect(card) || !float.IsFinite(position) || isAimed != (stats.EffectOnly || stats.Placeable))
        {
            button.Lock = false;
            return;
        }

        try
        {
            // Whether it is an effect the card knows, whatever the other player's program says.
            if (!isAimed)
                factory.CreateUnit(owner, stats);
            else if (stats.EffectOnly)
                factory.CreateEffect(Lookup.Team[owner], position, Lookup.EffectStats[card]);
            else
                factory.SpawnUnitAt(owner, stats, position);
        }
        finally
        {
            model.UseUp(card);
        }
    }

    /// <summary>The first card with the id, or else the first manual skill.</summary>
    private static IBattleUiButtonModel? FindButton(IBattleUiModel model, string cardId) => model.UnitButtons
        .Concat(model.UnitButtons.Select(card => card.SkillButtonModel).OfType<IBattleUiButtonModel>())
        .FirstOrDefault(button => button.ImageName == cardId);

    private void SendRecord(MissionRecord record) =>
        serverConnection.Perform(new(ActionType.SendRecord, new JsonObject { ["record"] = JsonSerializer.SerializeToNode(record) }));

    /// <summary>The character that the event comes from: "enemy" is the one on the right.</summary>
    private int GetSender(PvpServerEvent serverEvent) => Get(serverEvent, "enemy", false) ? Logic.EnemyId : Logic.PlayerId;

    /// <summary>The battle time at which the event takes effect, 0 for at once.</summary>
    private static int GetTime(PvpServerEvent serverEvent) => Get(serverEvent, "time", 0);

    private static T Get<T>(PvpServerEvent serverEvent, string name, T defaultValue) =>
        serverEvent.Payload?[name] is JsonValue value && value.TryGetValue(out T? result) && result is not null ? result : defaultValue;
}
