/*
 * Turns what happens in the engine into time-stamped entries, in the order in which it is
 * reported. Units, skills and kills arrive through the events that the constructor subscribes to,
 * button presses through the models that Start hooks up, and damage and endings through direct
 * calls. Every path ends in the longer RecordEvent, which takes time and frame from the lookup.
 * The first ending to arrive writes the last entry and closes the log.
 */
using System.Globalization;
using System.Text.Json.Serialization;
using Ostrel.Logic.Battle.Rules;
using static Ostrel.Logic.Battle.Engine.MissionRecordEventTypes;

namespace Ostrel.Logic.Battle.Engine;

/// <summary>
/// Keeps the log of a battle and its result, and freezes when the battle ends. It travels to the server: the log alone in finish
/// requests, the public properties as they are in a real-time battle.
/// </summary>
public sealed class MissionRecord
{
    private readonly ComponentLookup lookup;

    public MissionRecord(ComponentLookup lookup, EventReporter events, BattleModes mode)
    {
        this.lookup = lookup;
        Mode = mode;
        events.OnUnitCreated += (unit, _) => RecordUnit(unit.Id, UnitSpawn, lookup.Team[unit.Id]);
        events.OnUnitDying += unit => RecordUnit(unit.Id, UnitDeath, GetOriginalSide(unit.Id));
        // Logged as a death too, but under the side the unit is on now, even when it is under mind
        // control.
        events.OnUnitOutOfBounds += unit => RecordUnit(unit.Id, UnitDeath, lookup.Team[unit.Id]);
        // The entry belongs to the character, while its position is the one that came with the
        // skill, not where the character stands.
        events.OnPlayerSkillUsed += (effect, position) => RecordEvent(lookup.Logic.PlayerId, Ability, position, CombatSide.Player, effect);
        events.OnEnemySkillUsed += (effect, position) => RecordEvent(lookup.Logic.EnemyId, Ability, position, CombatSide.Enemy, effect);
        events.OnUnitKilledUnit += RecordKill;
    }

    public MissionRecordData Record { get; } = new();

    public BattleModes Mode { get; }

    /// <summary>The local player fights from the right.</summary>
    public bool FlippedSides { get; set; }

    public string BattleId { get; set; } = "";

    /// <summary>The local player has won.</summary>
    [JsonIgnore]
    public bool IsPlayerVictory { get; private set; }

    /// <summary>The battle has ended; nothing more is recorded.</summary>
    [JsonIgnore]
    public bool GameOver { get; private set; }

    /// <summary>Begins the log, once both sides are complete.</summary>
    public void Start()
    {
        foreach (var character in (ReadOnlySpan<int>)[lookup.Logic.PlayerId, lookup.Logic.EnemyId])
        {
            // Call Start only once: a second call would subscribe again, and each button press
            // would be logged twice.
            lookup.Logic.GetBattleModel(character)!.OnButtonUsed += RecordButton;
            RecordEvent(character, PlayerSpawn, lookup.Team[character], Text(lookup.Character[character].Health));
        }
    }

    public void HealthDamage(int entity, int damage) =>
        RecordEvent(entity, MissionRecordEventTypes.HealthDamage, lookup.Team[entity], Text(damage));

    /// <summary>Whether damage to the entity has been recorded.</summary>
    public bool HasDamage(int entity)
    {
        foreach (var entry in Record.Events)
        {
            if (entry.EventType == MissionRecordEventTypes.HealthDamage && entry.Entity == entity)
                return true;
        }
        return false;
    }

    /// <summary>
    /// The entry names the character that died, so a victory is logged on the opponent.
    /// </summary>
    public void GameWon() => End(lookup.Logic.OpposingCharacter, PlayerDeath, true);

    public void GameLost() => End(lookup.Logic.LocalCharacter, PlayerDeath, false);

    /// <summary>
    /// The entry names the opponent whoever wins; the result is kept only in IsPlayerVictory.
    /// </summary>
    public void GameTimeOut(bool win) => End(lookup.Logic.OpposingCharacter, TimeOut, win);

    public void GameQuit(bool win) => End(lookup.Logic.LocalCharacter, PlayerQuits, win);

    public void OpponentQuit() => End(lookup.Logic.OpposingCharacter, PlayerQuits, true);

    private void End(int character, MissionRecordEventTypes type, bool win)
    {
        // The first ending counts: after GameWon, a GameTimeOut(false) adds nothing and the
        // victory stands.
        if (GameOver)
            return;
        // Must come before GameOver is set, or RecordEvent would drop this entry.
        RecordEvent(character, type, lookup.Team[character]);
        GameOver = true;
        IsPlayerVictory = win;
    }

    private void RecordButton(int button)
    {
        var stats = lookup.Stats[button];
        RecordEvent(button, stats.ManualEffect is null ? CardUsed : UnitSkillUsed, lookup.Team[button], stats.Id);
    }

    private void RecordUnit(int unit, MissionRecordEventTypes type, CombatSide side)
    {
        // Builders are left out here, as they are in RecordKill.
        if (lookup.Stats[unit].Id != Builder.Id)
            RecordEvent(unit, type, side, lookup.Stats[unit].OriginalId);
    }

    private void RecordKill(string attackerId, string targetId, int attacker)
    {
        // A kill with an empty id on either side is skipped. Position and side are those of the
        // attacker.
        if (attackerId is not ("" or Builder.Id) && targetId is not ("" or Builder.Id))
            RecordEvent(attacker, UnitKilledUnit, lookup.Team[attacker], attackerId, targetId);
    }

    /// <summary>A unit under mind control dies on the side that it came from.</summary>
    private CombatSide GetOriginalSide(int unit) =>
        lookup.StatusMindControl.Has(unit) ? Tools.FlipSide(lookup.Team[unit]) : lookup.Team[unit];

    private void RecordEvent(int entity, MissionRecordEventTypes type, CombatSide side, string value = "", string value2 = "") =>
        RecordEvent(entity, type, lookup.Position[entity], side, value, value2);

    private void RecordEvent(int entity, MissionRecordEventTypes type, float position, CombatSide side, string value, string value2 = "")
    {
        // The handlers stay subscribed after the end, so this check keeps later deaths and button
        // presses out of the log.
        if (GameOver)
            return;
        Record.Events.Add(new MissionRecordEvent
        {
            Time = lookup.Logic.PlayTime,
            Entity = entity,
            EventType = type,
            Pos = position,
            Side = side,
            Value = value,
            Value2 = value2,
            Frame = lookup.Logic.Frame,
        });
    }

    /// <summary>
    /// The culture is fixed so that the same number gives the same text on every machine, including
    /// the minus sign.
    /// </summary>
    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);
}
