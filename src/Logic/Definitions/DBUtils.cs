using Ostrel.Logic.Definitions.Campaign;
using Ostrel.Logic.Definitions.Shop;

namespace Ostrel.Logic.Definitions;

/// <summary>
/// The formulas of the game: every rule that turns definitions and a level, a player or a battle into a value. Levels
/// count from 1. Client and server must get the same values, so the precision and rounding of each step matter.
/// </summary>
public sealed class DBUtils(Data data)
{
    /// <summary>So many of it are one point of power.</summary>
    private const int ShownPower = 10;

    private const int MissionsPerTile = 10;

    /// <summary>A boss against the players who are met around it.</summary>
    private const float BossPower = 1.5f;

    /// <summary>The road begins with so much of the power of the first player met.</summary>
    private const float FirstPower = 0.75f;

    // Cards

    /// <summary>Soft currency to leave the level.</summary>
    public int GetLevelUpPrice(int level, string rarity) => Table(rarity).SC[level - 1];

    /// <summary>Player experience for leaving the level.</summary>
    public int GetLevelUpXpGain(int level, string rarity) => Table(rarity).XpGain[level - 1];

    /// <summary>Copies to leave the level.</summary>
    public int GetLevelUpCount(int level, string rarity) => Table(rarity).Copies[level - 1];

    /// <summary>The level of a common card that is as strong: the rarer ones gain twice as much with each level.</summary>
    public static int GetCommonLevel(int level, string rarity) => rarity == Rarities.Common ? level : 2 * level - 1;

    public int GetStarsFromLevel(int level, string rarity) => Table(rarity).Evo[level - 1];

    /// <summary>The first level with the stars, 0 if there is none.</summary>
    public int GetLevelFromStars(int stars, string rarity) => Table(rarity).Evo.IndexOf(stars) + 1;

    public List<string> GetUnlockedPerkIds(UnitDefinition unit, int level)
    {
        var stars = GetStarsFromLevel(level, unit.Rarity);
        var unlocked = new List<string>();
        foreach (var perk in unit.Perks)
            if (perk.Star <= stars) unlocked.Add(perk.Perk);
        return unlocked;
    }

    public int ScaleAttack(UnitDefinition unit, int level, IReadOnlyList<string>? extraPerks = null)
    {
        float damage = Table(unit.Rarity).Damage[level - 1];
        var attack = unit.AttackCoef * damage * (1 + 0.2f * CountPerk("Brutalo", unit, level, extraPerks));
        return attack < 0.01f ? 0 : Math.Max(1, (int)MathF.Round(attack, MidpointRounding.ToEven));
    }

    public int ScaleHealth(UnitDefinition unit, int level, IReadOnlyList<string>? extraPerks = null)
    {
        float health = Table(unit.Rarity).HP[level - 1];
        return (int)(unit.HealthCoef * health * (1 + 0.2f * CountPerk("Unnatural_Growth", unit, level, extraPerks)));
    }

    /// <summary>Energy that playing the card takes.</summary>
    public int ScaleCost(UnitDefinition unit, int level, IReadOnlyList<string>? extraPerks = null) =>
        CountPerk("Good_for_the_environment", unit, level, extraPerks) > 0 ? (int)(unit.EnergyCost * 0.9f) : unit.EnergyCost;

    /// <summary>How often the perk is unlocked at the level or given as an extra.</summary>
    private int CountPerk(string perkId, UnitDefinition unit, int level, IReadOnlyList<string>? extraPerks)
    {
        var stars = GetStarsFromLevel(level, unit.Rarity);
        var count = 0;
        foreach (var perk in unit.Perks)
            if (perk.Star <= stars && perk.Perk == perkId) count++;
        for (var i = 0; i < extraPerks?.Count; i++)
            if (extraPerks[i] == perkId) count++;
        return count;
    }

    public float GetRatioFromLevel(string rarity, int level) => (float)level / data.Globals.GetMaxUnitLevel(rarity);

    public int GetLevelFromRatio(string rarity, float ratio) => Math.Max(1, (int)(data.Globals.GetMaxUnitLevel(rarity) * ratio));

    private UnitStatsProgression.Progression Table(string rarity) => data.UnitStats.Progressions[rarity];

    // Spells and the avatar

    /// <summary>Power of the unit's special spell.</summary>
    public int ScaleSkillAttack(UnitDefinition unit, int level) => ScaleSkillAttack(level, Speciality(unit).Value, unit.Rarity);

    /// <summary>A level outside the rarity's range counts as the nearest one inside.</summary>
    public int ScaleSkillAttack(int level, float coef, string rarity)
    {
        level = Math.Max(1, Math.Min(level, data.Globals.GetMaxUnitLevel(rarity)));
        return Math.Max(1, (int)(Table(rarity).Damage[level - 1] * coef));
    }

    /// <summary>The avatar's attack at a player level; the last row holds for all levels above.</summary>
    public int ScaleCharacterAttack(int level) => data.UserLevels[Math.Min(level, data.UserLevels.Count) - 1].Attack;

    /// <summary>The avatar's full health at a player level, under the rules of a battle.</summary>
    public int GetAvatarHealth(int level, CustomSettings rules) =>
        (int)Math.Round((double)((rules.OstrelDefense?.HealthMultiplier ?? 1) * data.UserLevels[level - 1].Health), MidpointRounding.ToEven);

    public float ScaleSpellAoE(SpellDefinition spell, int level) => spell.Area + spell.AreaCoef * (level - 1);

    public float ScaleSpellCooldown(SpellDefinition spell, int level) => spell.Cooldown + spell.CooldownCoef * (level - 1);

    public float ScaleSpellTime(SpellDefinition spell, int level) => spell.Time + spell.TimeCoef * (level - 1);

    public float GetSpellAreaOfEffect(UnitDefinition unit, int level) => ScaleSpellAoE(Speciality(unit), level);

    public float GetSpellCooldown(UnitDefinition unit, int level) => ScaleSpellCooldown(Speciality(unit), level);

    public float GetSpellDuration(UnitDefinition unit, int level) => ScaleSpellTime(Speciality(unit), level);

    private SpellDefinition Speciality(UnitDefinition unit) => data.Spells[unit.Speciality ?? ""];

    // Power scores

    public int CalculateUnitPowerOrsk(string unitId, int level) => (int)MeasureUnit(unitId, level);

    /// <summary>The power that players read: so large that every level of a card shows.</summary>
    public int GetShownPower(IEnumerable<(string Unit, int Level)> team) => (int)Math.Round(team.Sum(card => MeasureUnit(card.Unit, card.Level)) * ShownPower);

    /// <summary>The same where only the whole number is known.</summary>
    public static int GetShownPower(int power) => power * ShownPower;

    private double MeasureUnit(string unitId, int level)
    {
        var unit = data.Units[unitId];
        if (unit.IsSpell) return MeasureSpell(unit, level);

        // The yardstick is a Common unit of level 1: how fast does the unit kill it, how many of its blows does it survive?
        var yardstick = Table(Rarities.Common);
        var timeToKill = yardstick.HP[0] / (double)ScaleAttack(unit, level);
        timeToKill = timeToKill < 1 ? timeToKill * unit.AttackSpeed : (timeToKill - 1) * unit.AttackCooldown + unit.AttackSpeed;

        // Both curves meet at 2: whoever kills faster is never worth less.
        var offence = timeToKill >= 2 ? 1 / (timeToKill - 1.5) : Math.Max(2, (float)Math.Log(timeToKill) * -25f + 5.1);

        var blows = ScaleHealth(unit, level) / (double)yardstick.Damage[0];
        var survival = blows <= 1 ? 0.5 : (blows - 1) * 2.2f + 0.5;
        var defence = survival <= 5
            ? -0.1 * survival + 0.015 + 0.42 * (survival * survival)
            : 0.447 * survival + 10.6 - 0.000252 * (survival * survival);

        double range = MathF.Max(0, unit.Range - 2);
        var reach = Math.Round(Math.Min(100, 7 * range - 0.014 * (range * range)), 1, MidpointRounding.ToEven);
        var splash = Math.Round(65 * Math.Log10(unit.SplashRange + 1d), 1, MidpointRounding.ToEven);

        var total = offence + defence + reach + splash;
        if (double.IsFinite(total)) return total;
        Logging.Get("default").Error($"Failed to calculate unit score for unit: {unitId} {total}");
        return MeasureSpell(unit, level);
    }

    private static float MeasureSpell(UnitDefinition unit, int level) => unit.Rarity == Rarities.Common
        ? 70f * (level - 1) / 39 + 30
        : 75f * (level - 1) / 19 + 35;

    /// <summary>Empty slots add nothing.</summary>
    public int CalculateTeamPowerOrsk(IEnumerable<CardInfo?> team) => team.Sum(c => c is null ? 0 : CalculateUnitPowerOrsk(c.Id, c.Level));

    public int CalculateTeamPowerOrsk(IEnumerable<PublicUnit?> team) => team.Sum(u => u is null ? 0 : CalculateUnitPowerOrsk(u.Id, u.Level));

    public int CalculateTeamPowerOrsk(IEnumerable<EnemyDefinition.EnemyUnit?> team) =>
        team.Sum(u => u is null ? 0 : CalculateUnitPowerOrsk(u.UnitId, u.Level));

    /// <summary>
    /// The power that a mission's opponent is shown with. Its own cards say little, since it calls them at a pace of its own: from
    /// stage to stage it rises from that of the players met before to that of the next ones, and a boss is more than that.
    /// </summary>
    public int GetOpponentPower(Mission mission)
    {
        var own = CalculateTeamPowerOrsk(mission.EnemyTeam?.Units ?? []);
        if (mission.League == 0) return own;
        var place = GetMissionNumber(mission.Id);
        var players = data.Missions.Values.Where(static other => other is { MissionType: MissionTypes.MapPvp, League: > 0 })
            .Select(other => (Place: GetMissionNumber(other.Id), Power: (other.TeamPower + other.MaxTeamPower) / 2f)).OrderBy(static player => player.Place).ToList();
        if (players.Count == 0) return own;
        var before = players.LastOrDefault(player => player.Place < place, (Place: 0, Power: players[0].Power * FirstPower));
        var after = players.Find(player => player.Place > place) is { Place: > 0 } next ? next : before;
        var around = float.Lerp(before.Power, after.Power, (place - before.Place) / MathF.Max(1, after.Place - before.Place));
        return mission.EnemyTeam is { Boss: true } ? (int)MathF.Max(own, around * BossPower) : (int)around;
    }

    // The map

    /// <summary>The mission's running number over the whole map: -1 for an unknown mission, 0 for one beside the map.</summary>
    public int GetMissionNumber(string missionId)
    {
        if (!data.Missions.TryGetValue(missionId, out var mission)) return -1;
        if (mission.League == 0) return 0;
        var tilesBefore = data.MapProgress.Take(mission.League - 1).Sum(tiles => tiles.Count);
        return (tilesBefore + mission.Tier - 1) * MissionsPerTile + mission.Order;
    }

    /// <summary>Whether the first mission comes strictly after the second.</summary>
    public bool IsMissionAfter(string firstId, string secondId)
    {
        Mission first = data.Missions[firstId], second = data.Missions[secondId];
        return (first.League, first.Tier, first.Order).CompareTo((second.League, second.Tier, second.Order)) > 0;
    }

    /// <summary>The keyword's units that a player who came this far can meet.</summary>
    public List<UnitDefinition> GetAllAvailableUnitsWithKeyword(string keyword, string pveMissionId, int pvpLeague, ICollection<string> ignoredIds) =>
        [.. data.Keywords[keyword].Select(id => data.Units[id]).Where(u => IsAvailable(u, pveMissionId, pvpLeague, ignoredIds))];

    public List<UnitDefinition> GetAllAvailableUnits(string pveMissionId, int pvpLeague, ICollection<string> ignoredIds) =>
        [.. data.Units.Values.Where(u => IsAvailable(u, pveMissionId, pvpLeague, ignoredIds))];

    private bool IsAvailable(UnitDefinition unit, string pveMissionId, int pvpLeague, ICollection<string> ignoredIds) =>
        unit.InTheGame
        && (unit.UnlockedInLeague == 0 || pvpLeague >= unit.UnlockedInLeague)
        && (string.IsNullOrEmpty(unit.UnlockedInGame)
            || data.Missions.ContainsKey(unit.UnlockedInGame) && IsMissionAfter(pveMissionId, unit.UnlockedInGame))
        && !ignoredIds.Contains(unit.Id);

    // Chests and prices

    /// <summary>The chest of this type for the highest league that the player reached; empty for an unknown type.</summary>
    public string GetScaledChestId(string chestType, IUser user)
    {
        var league = user.HighestLeagueIndexes.GetValueOrDefault(user.ChestProgressionArena);
        return data.SlotChestProgression.TryGetValue(chestType, out var chests) ? chests[Math.Min(league, chests.Count - 1)] : "";
    }

    /// <summary>What the chest promises of each rarity, by name: to this player, who may not find some kinds of cards yet.</summary>
    public SortedDictionary<string, ChestHint> GetChestHints(string chestId, IUser? user = null)
    {
        var hints = new SortedDictionary<string, ChestHint>(StringComparer.Ordinal);
        foreach (var rarity in Rarities.All) hints.Add(rarity, new ChestHint());
        foreach (var draw in data.ChestContent[chestId])
        {
            if (!data.ItemListDefs.TryGetValue(draw.ItemList, out var list) || (user is not null && !CanFindAny(list.RarityHint, user))) continue;
            var hint = hints[list.RarityHint];
            if (draw.IsCertain) hint.Guaranteed += draw.MinAmount;
            else hint.Chance = true;
        }
        foreach (var hint in hints.Values) hint.Chance &= hint.Guaranteed <= 0;
        return hints;
    }

    private bool CanFindAny(string rarity, IUser user)
    {
        var league = user.HighestLeagueIndexes.GetValueOrDefault(user.MainArena);
        return data.Units.Values.Any(unit => unit.Rarity == rarity && (user.Cards.ContainsKey(unit.Id) || unit.CanBeFound(league, user.IsMissionFinished)));
    }

    /// <summary>What the item costs now, which is what the server takes.</summary>
    public Cost GetStoreItemCost(StoreItem item) => item.GetCostAt(SystemTime.UtcFrameTime);

    /// <summary>The price of the next repetition, growing by the base value times the type's coefficient.</summary>
    public Cost GetLinearCumulativeCost(IUser user, string type, int baseValue) =>
        new() { Hard = (int)(PurchaseCounter(user, type) * (data.CumulativeCosts[type][0].Coef * baseValue)) };

    /// <summary>The price of the next repetition by the type's table; the last row holds for all that follow.</summary>
    public Cost GetDirectCumulativeCost(IUser user, string type) => GetDirectCumulativeCost(type, PurchaseCounter(user, type));

    /// <summary>The same for a known number of purchases so far.</summary>
    public Cost GetDirectCumulativeCost(string type, int bought)
    {
        var rows = data.CumulativeCosts[type];
        var row = rows[Math.Min(bought, rows.Count - 1)];
        return new() { Soft = row.DirectSC, Hard = row.DirectHC };
    }

    /// <summary>The type of purchase that brings another opponent, on the map or in the arena.</summary>
    public static string GetReplacePurchase(bool onMap) => onMap ? "Replace_map" : "Replace_arena";

    private static int PurchaseCounter(IUser user, string type) => user.TimedEffects.Find(e => e.EffectType == type)?.Counter ?? 0;

    /// <summary>Soft currency for another PvP opponent.</summary>
    public int GetPvpRefreshCost() => data.Globals.SCCostForPvpRefresh;

    public bool FulFillRequirements(Requirement requirement, IUser user) =>
        requirement.Missions.TrueForAll(user.Progress.CompletedMissions.Contains) && user.Level >= requirement.Level;

    public string GetUnitSpeedText(string type, float value) =>
        data.SpeedTexts[type].Find(label => label.Min < value && value <= label.Max)?.Text ?? "";

    // Battles

    /// <summary>The default rules with those of the event, map or mode laid over them, and then the mission's own.</summary>
    public CustomSettings SelectBattleSettings(BattleRequest battle)
    {
        var occasion = battle switch
        {
            { EventId.Length: > 0 } => battle.EventId,
            { Arena: var arena } when arena == data.Globals.MapArena => arena,
            { Mode: BattleModes.Hotseat } => "Hotseat",
            { Mode: BattleModes.Sync } => "Sync",
            _ => "Pve",
        };
        var settings = data.CustomSettings[CustomSettings.Default];
        foreach (var name in (ReadOnlySpan<string?>)[occasion, battle.MissionId])
            if (!string.IsNullOrEmpty(name) && data.CustomSettings.TryGetValue(name, out var rules)) settings = settings.Combine(rules);
        return settings;
    }

    /// <summary>The computer opponent's energy per millisecond, the same in every league.</summary>
    public float GetAiEnergyFlow() => data.Globals.EnergyRechargeSpeedMs;

    public int GetInitialAIEnergy(int league) =>
        data.AIEnergyCoefs.TryGetValue(league, out var coefs) ? coefs.InitialEnergy : (int)data.Globals.InitialEnergyAmount;

    public LeagueDefinition GetLeague(string arena, int index) => data.Leagues[arena][index];
}
