using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Logic.Player;

/// <summary>What is asked about the player's collection and about the cards that there are.</summary>
public static class CardUtils
{
    public const string SpellsPanel = "Spells";

    /// <summary>Enemies that never become cards of the player.</summary>
    private const string MiniBoss = "MB_";

    public static bool IsCardOwned(this IUser user, string cardId) => user.Cards.ContainsKey(cardId);

    public static bool IsCardInTeam(this IUser user, string unitId, int teamIndex) => user.Teams.IsCardInParty(unitId, teamIndex);

    /// <param name="user">The player.</param>
    /// <param name="inventoryOnly">Without the cards of the team.</param>
    /// <param name="teamIndex">The team.</param>
    public static List<UnitDefinition> GetInventoryUnitDefs(this IUser user, bool inventoryOnly, int teamIndex) =>
        user.Data.Find(unit => IsCard(unit) && !(inventoryOnly && user.IsCardInTeam(unit.Id, teamIndex)));

    /// <summary>Whether the same cards stand in the same slots, as far as both lists go.</summary>
    public static bool IsTeamEqual(IReadOnlyList<CardInfo?> team, IReadOnlyList<CardInfo?> other) =>
        team.Zip(other).All(static pair => pair.First?.Id == pair.Second?.Id);

    /// <summary>Empty slots stay empty.</summary>
    public static List<string?> GetUnitsId(IEnumerable<CardInfo?> cards) => [.. cards.Select(static card => card?.Id)];

    public static string GetFactionPanelForCard(UnitDefinition unit) => unit.IsSpell ? SpellsPanel : unit.Faction;

    public static List<UnitDefinition> GetUnitDefsForFactionPanel(this IData data, string panel) =>
        panel == SpellsPanel ? data.GetSpells() : data.GetUnitsFromFactionIgnoreSpells(panel);

    public static List<UnitDefinition> GetSpells(this IData data) => data.Find(static unit => unit.IsSpell);

    public static List<UnitDefinition> GetUnitsFromFactionIgnoreSpells(this IData data, string faction) =>
        data.GetUnitsFromFaction(faction).FindAll(static unit => !unit.IsSpell);

    public static List<UnitDefinition> GetUnitsFromFaction(this IData data, string faction) => data.Find(unit => unit.Faction == faction && IsCard(unit));

    /// <summary>What joins the players in a league, counted from 1.</summary>
    public static List<LeagueUnlock> GetLeagueUnlocks(this IData data, int league) => data.LeagueUnlocks.GetValueOrDefault(league) ?? [];

    /// <summary>The league in which that joins, counted from 1; -1 for what comes otherwise.</summary>
    public static int GetLeagueForUnlockedItem(this IData data, string itemId) =>
        data.LeagueUnlocks.Where(league => league.Value.Exists(unlock => unlock.UnlockId == itemId)).Select(static league => league.Key).DefaultIfEmpty(-1).First();

    /// <param name="data">The definitions.</param>
    /// <param name="leagueIndex">From 0.</param>
    public static List<UnitDefinition> GetUnitsUnlockedInLeague(this IData data, int leagueIndex) => data.Find(unit => unit.UnlockedInLeague == leagueIndex + 1);

    /// <summary>What the missions of a chapter unlock, the most common first.</summary>
    public static List<UnitDefinition> GetHeroUnlocksInChapter(this IData data, int chapter) =>
        [.. data.Find(unit => unit.UnlockedInGame?.StartsWith($"l{chapter:00}", StringComparison.Ordinal) ?? false)
            .OrderBy(static unit => Rarities.IndexOf(unit.Rarity)).ThenBy(static unit => unit.Name, StringComparer.InvariantCulture)];

    private static bool IsCard(UnitDefinition unit) => !unit.Id.StartsWith(MiniBoss, StringComparison.Ordinal);

    private static List<UnitDefinition> Find(this IData data, Func<UnitDefinition, bool> wanted) =>
        [.. data.Units.Values.Where(unit => unit.InTheGame && wanted(unit))];
}
