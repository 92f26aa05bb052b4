/*
 * Builds one dictionary that describes a battle and sends it at the beginning and again at the
 * end. The constructor fills in what is known when the battle is loaded, ReportStart sends it,
 * Finish adds the result and the closing figures, and ReportEnd sends it once more. BattleReports
 * makes these calls in this order, and may wait between Finish and ReportEnd for the server's
 * answer. Each report goes to analytics, the social network and the attribution service, with a
 * further analytics event for each card of the player's team.
 */
using System.Security.Cryptography;
using System.Text;
using Ostrel.Game.Battle;
using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.Core.Analytics;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Battle.Engine.Setup;

namespace Ostrel.Game.Services.Reports;

/// <summary>What reports tell of one battle. Its beginning and its end share one description.</summary>
internal sealed class LevelData
{
    /// <summary>
    /// Its presence in the data also marks the battle as ended; see Finish.
    /// </summary>
    private const string Result = "level_result";

    private readonly IBattleSession session;
    private readonly Dictionary<string, object?> data;

    /// <param name="battle">Has just been loaded.</param>
    /// <param name="startCause">"map" or "restart".</param>
    public LevelData(IBattleSession battle, string startCause)
    {
        session = battle;
        var (config, user) = (battle.BattleConfig, battle.User);
        var (own, other) = (config.Player, config.Enemy);
        data = new Dictionary<string, object?>
        {
            ["level_mode"] = $"{battle.BattleMode}",
            ["level_finished_missions"] = user.GetFinishedMissionCount(),
            ["level_player_units"] = Units(own),
            ["level_enemy_units"] = Units(other),
            ["level_player_total_hitpoints"] = own.Stats.Health,
            ["level_enemy_total_hitpoints"] = other.Stats.Health,
            ["level_player_unitroles"] = Roles(own),
            ["level_enemy_unitroles"] = Roles(other),
            ["level_player_units_avg_energy_cost"] = Mean(own, static unit => unit.Cost),
            ["level_enemy_units_avg_energy_cost"] = Mean(other, static unit => unit.Cost),
            ["level_player_units_avg_rarity"] = Mean(own, Rarity),
            ["level_enemy_units_avg_rarity"] = Mean(other, Rarity),
            ["level_start_cause"] = startCause,
            ["level_name"] = config.Level.MissionId,
            ["level_number"] = user.Data.Utils.GetMissionNumber(config.Level.MissionId ?? ""),
        };
        if (battle.BattleMode != BattleModes.Pvp || battle.BattleParams.Opponent is not { } opponent) return;
        data["level_arena_name"] = config.Arena;
        // Sends the first twelve hex digits (48 bits) of a SHA-256 hash over the id and the app
        // instance id, so an opponent keeps the same name as long as the latter stays.
        data["level_enemy_name"] = Disguise(opponent.Id);
        data["level_enemy_level"] = opponent.LastKnownLevel;
        data["level_enemy_power"] = opponent.TeamPower;

        int Rarity(UnitStats unit) => Rarities.NumberOf(user.Data.Units[unit.OriginalId].Rarity);

        // Sorted, so the order of the units in the team does not matter; duplicates stay, as in
        // "a,a,b".
        string Roles(PlayerConfig side) => string.Join(',', side.Team.Select(unit => user.Data.Units[unit.OriginalId].UnitType).Order(StringComparer.Ordinal));
    }

    public void ReportStart()
    {
        ReportUnits(AnalyticsEvent.level_start_unit);
        NoteStamina();
        // With the service there, Track adds the standard data to this same dictionary, so the two
        // calls after it pass those on too. The unit events above work on copies and leave it as
        // it was.
        AnalyticsManager.Track(AnalyticsEvent.level_start, data);
        FacebookLayer.StartLevelNotif(data);
        AppsFlyerLayer.TrackRichEvent("level_start", data);
    }

    /// <summary>Only the first end of a battle counts.</summary>
    /// <returns>Whether it was the first.</returns>
    public bool Finish(string result)
    {
        // TryAdd fails when a result is there, so a later end changes neither the result nor the
        // figures below.
        if (!data.TryAdd(Result, result)) return false;
        var logic = session.BattleLogic;
        // These figures belong to the moment of the end; ReportEnd may come later, after the
        // server's answer.
        data["level_duration"] = logic.PlayTime;
        data["level_player_end_hitpoints"] = HealthOf(logic.PlayerId);
        data["level_enemy_end_hitpoints"] = HealthOf(logic.EnemyId);
        NoteStamina();
        return true;

        // A character without an entry in Health counts as 0.
        int HealthOf(int character) => logic.Lookup.Health.Has(character) ? logic.Lookup.Health[character] : 0;
    }

    public void ReportEnd()
    {
        AnalyticsManager.Track(AnalyticsEvent.level_end, data);
        ReportUnits(AnalyticsEvent.level_end_unit);
        FacebookLayer.EndLevelNotif(data);
        AppsFlyerLayer.TrackRichEvent("level_end", data);
    }

    private static string Units(PlayerConfig side) => string.Join(',', side.Team.Select(static unit => unit.OriginalId).Order(StringComparer.Ordinal));

    /// <summary>
    /// DefaultIfEmpty puts in a 0, because Average throws on an empty team; costs 3, 4 and 4 give
    /// about 3.67.
    /// </summary>
    private static double Mean(PlayerConfig side, Func<UnitStats, int> value) => side.Team.Select(value).DefaultIfEmpty().Average();

    /// <summary>The same opponent can be told again, but nobody can tell who it is.</summary>
    private static string Disguise(string id) =>
        Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(id + SdkCore.GetService<IFirebaseService>()?.AppInstanceId)))[..12];

    private void ReportUnits(AnalyticsEvent type)
    {
        foreach (var card in session.User.GetTeam(session.User.Teams.CurrentTeam).OfType<CardInfo>())
        {
            // A copy, so that one card's unit keys do not get into the shared description.
            AnalyticsManager.Track(type, new Dictionary<string, object?>(data)
            {
                ["unit_id"] = card.DefinitionId,
                ["unit_stars"] = card.Stars,
                ["unit_level"] = card.Level,
                ["unit_type"] = card.Definition.UnitType,
                ["unit_rarity"] = card.Definition.Rarity,
                ["unit_perks"] = string.Join(',', card.UnlockedPerks),
                ["unit_energy_cost"] = card.Cost,
            });
        }
    }

    /// <summary>In events that ask for it.</summary>
    private void NoteStamina()
    {
        var (user, id) = (session.User, session.BattleParams.EventId);
        if (id.Length == 0 || !user.Data.LiveOpsEvents.TryGetValue(id, out var definition)) return;
        if (!definition.RestrictionMode.Equals("stamina", StringComparison.OrdinalIgnoreCase)) return;
        // Overwrites the value from the start, so the end report carries the stamina as it is
        // then; if the event is not found, the earlier value stays.
        if (user.LiveOpsEvents.Find(running => running.Id == id) is { } running) data["stamina"] = running.Stamina;
    }
}
