/*
 * Checks that the tables behind missions, scripted opponents, live events and battle settings fit
 * together. The methods read the shared world data, and in places the raw JSON in text, and hand
 * what does not hold to Require or Problem with table, row and member, so that one run can list
 * many mistakes. They change no data and do not rely on one another's results. Most rules run
 * across tables, so a row may be reported because of a change elsewhere.
 */
using System.Text.Json;
using System.Text.RegularExpressions;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Definitions.Ai;

namespace Ostrel.Logic.Tests.World;

/// <summary>Missions, scripted opponents, events and the rules that battles follow.</summary>
internal sealed partial class WorldChecker
{
    private void CheckCampaign()
    {
        // Missions and PvpMissions form one road, sorted by league, region and order. Rows with
        // league 0 are not part of it, and only the bosses of Missions count as camps.
        var main = world.Missions!.Select(row => (Id: row.Key, row.Value.League, row.Value.Region, row.Value.Order, From: row.Value.UnlocksThrough, Camp: row.Value.Type is "Boss" or "MinorBoss"))
            .Concat(world.PvpMissions!.Select(row => (Id: row.Key, row.Value.League, row.Value.Region, row.Value.Order, From: row.Value.UnlocksThrough, Camp: false)))
            .Where(mission => mission.League > 0).OrderBy(mission => (mission.League, mission.Region, mission.Order)).ToList();
        Require(main.Count > 0 && main[0].Id == FirstMission && string.IsNullOrEmpty(main[0].From), "Missions", FirstMission, "UnlocksThrough", "the campaign begins here and needs nothing before it");
        // Holds the last mission on the road that is no camp. With A, boss B and C in order, both
        // B and C must unlock through A, because a camp hangs beside the road and does not carry
        // it on.
        var reached = "";
        foreach (var mission in main)
        {
            var table = world.Missions!.ContainsKey(mission.Id) ? "Missions" : "PvpMissions";
            // League 1 and region 2 ask for an id that starts with "l01_t02_".
            Require(mission.Id.StartsWith($"l{mission.League:00}_t{mission.Region:00}_", StringComparison.Ordinal), table, mission.Id, "Region", "does not fit its id");
            Require((mission.From ?? "") == reached, table, mission.Id, "UnlocksThrough", $"the road comes from \"{reached}\"");
            if (!mission.Camp) reached = mission.Id;
            // Leagues and regions count from 1 and the lists from 0. The counts are tested first
            // so that a missing row is reported instead of throwing.
            Require(world.MapProgress!.Count >= mission.League && world.MapProgress[mission.League - 1].Count >= mission.Region, table, mission.Id, "Region", "the map has no such region");
        }
        // The other direction: the loop above finds missions without a region, this one finds
        // regions without a mission.
        for (var chapter = 1; chapter <= world.MapProgress!.Count; chapter++)
        {
            for (var region = 1; region <= world.MapProgress[chapter - 1].Count; region++)
                Require(main.Exists(mission => mission.League == chapter && mission.Region == region), "MapProgress", $"{chapter}", $"{region}", "the region is empty");
            // A camp sorted behind the final road mission does not count as the chapter's last.
            Require(world.MapLeagueRewards!.Count >= chapter && world.MapLeagueRewards[chapter - 1].LastMission == main.Last(mission => mission.League == chapter && !mission.Camp).Id,
                "MapLeagueRewards", $"{chapter - 1}", "LastMission", "must be the chapter's last on the road");
        }
        foreach (var (id, mission) in world.Missions!)
        {
            Require(mission.EnrageTimer > 0, "Missions", id, nameof(mission.EnrageTimer), "the storm would begin at once");
            // The pattern is stored twice, in the mission and in Ai.Missions, and both must be
            // changed together.
            Require(world.Ai!.Missions.TryGetValue(id, out var script) && script.PatternId == mission.AIPattern, "Missions", id, nameof(mission.AIPattern), "Ai.Missions says otherwise");
        }
        foreach (var (id, mission) in world.PvpMissions!)
            Require(mission.TeamPower > 0 && mission.TeamPower <= mission.MaxTeamPower, "PvpMissions", id, nameof(mission.TeamPower), "must lie between 1 and MaxTeamPower");
        foreach (var mission in Missions.Except(world.Env!.MissionEnvironments!.Keys)) Problem("Env", "MissionEnvironments", mission, "is missing");
        Require(world.Ai!.Missions.ContainsKey("l00_t00_tut1001"), "Ai", "Missions", "l00_t00_tut1001", "every mission without a script of its own leans on it");
    }

    /// <summary>
    /// For scripts with DirectSpawnRate, a unit counts as coming if some state spawns it at once,
    /// or has an interval above 0 and shorter than the state's length. An interval of 10 in a state
    /// that ends after 8 seconds fails, and so does one of exactly 8. Without a timed transition a
    /// state's length is float.MaxValue, so any ordinary interval fits.
    /// </summary>
    private void CheckScripts()
    {
        foreach (var (id, script) in world.Ai!.Definitions)
        {
            // Binds the table and the script's id, so the checks below name only the member.
            void Script(bool holds, string member, string what) => Require(holds, "Ai", id, member, what);
            var team = script.EnemyTeam!;
            Script(team.Health > 0 && team.Level >= 1, "EnemyTeam", "needs health and a level");
            Script(team.Units is { Count: > 0 }, "EnemyTeam.Units", "is empty");
            // A null list was reported just above; the empty one lets the remaining checks go on.
            foreach (var unit in team.Units ?? [])
            {
                Script(unit.HealthModifier > 0 && unit.DamageModifier > 0, $"EnemyTeam.{unit.UnitId}", "its modifiers would leave nothing of it");
                Script(world.Minions!.TryGetValue(unit.UnitId, out var card) && unit.Level >= 1 && unit.Level <= settings.GetMaxUnitLevel(card.Rarity), $"EnemyTeam.{unit.UnitId}", "there is no such level");
            }
            // Compares in the order of the table, so the keys 1, 0 fail as well as 0, 2.
            Script(script.States.Keys.SequenceEqual(Enumerable.Range(0, script.States.Count)), "States", "must be numbered from 0 without gaps");

            // A state that ends sooner than a unit's interval begins to wait for it anew each time.
            foreach (var (place, unit) in (team.Units ?? []).Index())
                Script(!script.DirectSpawnRate || script.States.Values.Any(state => state.ImmediateSpawns.ElementAtOrDefault(place) || state.FixedSpawnRate.ElementAtOrDefault(place) is > 0 and var interval && interval < LengthOf(state)), $"EnemyTeam.{unit.UnitId}", "never comes");

            // Collects the states that can be reached from the beginning. Add returns false for a
            // state already seen, which ends the recursion on loops; an unknown state is skipped
            // here and reported with its transition below.
            var entered = new HashSet<int>();
            void Enter(int state)
            {
                if (!script.States.TryGetValue(state, out var found) || !entered.Add(state)) return;
                // NextRandomState, if given, replaces NextState, so the single target is then not
                // followed.
                foreach (var way in found.Transitions) foreach (var next in way.NextRandomState ?? [way.NextState]) Enter(next);
            }
            Enter(script.BeginningState);
            foreach (var (key, state) in script.States)
            {
                Script(entered.Contains(key), $"States.{key}", "no way leads there");
                Script(state.Id == key, $"States.{key}.Id", $"is {state.Id}");
                // Position in these lists matches position in the team, so a shorter list would
                // leave units without an entry. DirectSpawnRate decides whether FixedSpawnRate or
                // Ratios is needed; longer lists pass.
                var cards = team.Units?.Count ?? 0;
                Script((script.DirectSpawnRate ? state.FixedSpawnRate.Count : state.Ratios.Count) >= cards && state.ImmediateSpawns.Count >= cards, $"States.{key}", $"its lists must be as long as the team, {cards}");
                foreach (var way in state.Transitions)
                    Script(Enum.IsDefined(way.Event) && (way.NextRandomState ?? [way.NextState]).TrueForAll(script.States.ContainsKey), $"States.{key}.Transitions", $"{way.Event} leads nowhere");
            }
        }
    }

    /// <summary>In seconds, if nothing else ends it.</summary>
    private static float LengthOf(AIState state) =>
        state.Transitions.Where(static way => way.Event is ScriptedAIEvent.TimeElapsed or ScriptedAIEvent.GroupTimeElapsed).Select(static way => way.Param).DefaultIfEmpty(float.MaxValue).Min();

    private void CheckEvents()
    {
        foreach (var (id, happening) in world.LiveOpsEvents!)
        {
            void Event(bool holds, string member, string what) => Require(holds, "LiveOpsEvents", id, member, what);
            var tiers = happening.RewardTiers ?? [];
            // An event without rows gets an empty list, so any MissionIds it names are then
            // reported as a mismatch.
            var missions = world.LiveOpsMissions!.TryGetValue(id, out var rows) ? rows : [];
            Event(happening.EventId == id, nameof(happening.EventId), $"is \"{happening.EventId}\"");
            // Equal to its own sorted copy without duplicates means strictly rising: 1, 3, 3 fails
            // against 1, 3, and 3, 1 fails against 1, 3.
            Event(tiers.Count > 0 && tiers.Select(tier => tier.Points).SequenceEqual(tiers.Select(tier => tier.Points).Distinct().Order()), nameof(happening.RewardTiers), "their points must rise");
            // Order counts here too, not just the same set of ids.
            Event((happening.MissionIds ?? []).SequenceEqual(missions.Select(mission => mission.Id)), nameof(happening.MissionIds), "LiveOpsMissions lists others");
            // A generated opponent needs a power range, any other needs a script under the
            // mission's id.
            foreach (var mission in missions)
                Event(mission.UseGenerator ? mission.TeamPower > 0 && mission.TeamPower <= mission.MaxTeamPower : world.Ai!.Missions.ContainsKey(mission.Id), mission.Id, "has neither a script nor a power for its opponent's deck");
            // What the tiers and settings must hold depends on the type. A new type needs a case
            // here, or its events are reported as unknown.
            switch (happening.EventType)
            {
                case "SoloGrind":
                    // Five missions need five skipping costs and a last tier at 5 points.
                    Event(tiers[^1].Points == missions.Count && happening.SkippingCosts?.Count == missions.Count, nameof(happening.SkippingCosts), "steps, prices and the last tier's points must match");
                    break;
                case "DungeonLoot":
                    // The points are already known to rise, so a last value equal to the count
                    // makes positive points run 1, 2, 3 and so on.
                    Event(tiers.Count <= 31 && tiers[^1].Points == tiers.Count && tiers.TrueForAll(tier => tier.DropChance > 0), nameof(happening.RewardTiers), "at most 31 items, numbered, each with a chance");
                    break;
                case "Hunter":
                    Event(tiers.TrueForAll(tier => tier.GetHunterIds().TrueForAll(world.Minions!.ContainsKey)), "HunterId", "names an unknown unit");
                    // The settings are looked up by the event's id. The pattern fails for a
                    // missing counter as well as a disabled one.
                    Event(world.CustomSettings!.TryGetValue(id, out var hunt) && hunt.HunterCounter is { Enabled: true, RarityPoints.Count: 5 }, "CustomSettings", "nothing would be counted");
                    break;
                case "BeatThemUp":
                    Event(world.CustomSettings!.TryGetValue(id, out var beating) && beating.DamageCounter is { Enabled: true, DamageTiers.Count: > 0 }, "CustomSettings", "nothing would be counted");
                    break;
                default:
                    Event(false, nameof(happening.EventType), $"\"{happening.EventType}\" is unknown");
                    break;
            }
        }
    }

    private void CheckSettings()
    {
        // Globals hold values of many kinds; only those that look like a mission id are tested.
        foreach (var (key, value) in world.Globals!.Where(setting => MissionId().IsMatch(setting.Value)))
            Require(Missions.Contains(value), "Globals", key, "value", $"there is no mission \"{value}\"");
        // The raw JSON is walked so that an id is found at any depth. The first and last steps of
        // its path name the row and the member in the report.
        foreach (var (path, value) in WorldReferences.Walk(text.GetProperty("TutorialFlow")))
            if (value.ValueKind == JsonValueKind.String && MissionId().IsMatch(value.GetString()!))
                Require(Missions.Contains(value.GetString()!), "TutorialFlow", path[0], path[^1], $"there is no mission \"{value}\"");
        // The keys under which settings may be stored: fixed names, the map arena, live events and
        // missions. A kind of battle with a new key must be added here.
        string[] battles = [CustomSettings.Default, settings.MapArena, "Pve", "Hotseat", "Sync", .. world.LiveOpsEvents!.Keys, .. Missions];
        foreach (var (key, rules) in world.CustomSettings!)
        {
            void Rules(bool holds, string member, string what) => Require(holds, "CustomSettings", key, member, what);
            Rules(battles.Contains(key), "key", "no battle asks for it");
            Rules(rules.EnergyPreset is null || rules.EnergyPreset.CooldownOverdriveCoef >= 1, "EnergyPreset.CooldownOverdriveCoef", "below 1 a card is never ready again");
            // Presets that are missing or have steps switched off pass. With steps on, a null list
            // compares as unequal and is reported.
            Rules(rules.EnergyPreset is not { EnergyStepsEnabled: true } energy || energy.EnergySteps?[0].MaxEnergy == energy.EnergyStepsInitialMaxEnergy, "EnergyPreset.EnergySteps", "must begin with the initial maximum");
            // Time phases need at least one enabled counter: eggs, damage or hunted units.
            Rules(rules.TimePhases is not { Enabled: true } || rules.BattleEggs is { Enabled: true } || rules.DamageCounter is { Enabled: true } || rules.HunterCounter is { Enabled: true }, "TimePhases", "a match on time that counts nothing is always lost");
        }
    }

    /// <summary>
    /// Only the beginning is matched, as in "l00_t00_tut1001"; whether the mission exists is asked
    /// separately.
    /// </summary>
    [GeneratedRegex("^l[0-9]{2}_t[0-9]{2}_")]
    private static partial Regex MissionId();
}
