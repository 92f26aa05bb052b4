using Ostrel.Frame.Core;
using Ostrel.Game.Map;
using Ostrel.Logic.Core;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;

namespace Ostrel.Game.Ui.Cards;

/// <summary>What the card screens ask about the collection and the definitions.</summary>
public static class CardUtils
{
    public const string SpellsPanel = "Spells";

    /// <summary>Enemies that never become cards of the player.</summary>
    private const string MiniBoss = "MB_";

    public static IData Data => User.Data;

    public static IUser User => Root.Instance.UiManager.Context.User;

    public static bool IsCardOwned(string cardId) => User.Cards.ContainsKey(cardId);

    public static bool IsCardInTeam(string unitId, int teamIndex) => User.Teams.IsCardInParty(unitId, teamIndex);

    /// <summary>Whether the same cards stand in the same slots, as far as both lists go.</summary>
    public static bool IsTeamEqual(IReadOnlyList<CardInfo?> team, IReadOnlyList<CardInfo?> other) =>
        team.Zip(other).All(static pair => pair.First?.Id == pair.Second?.Id);

    /// <summary>Empty slots stay empty.</summary>
    public static List<string?> GetUnitsId(IEnumerable<CardInfo?> cards) => [.. cards.Select(static card => card?.Id)];

    public static string GetFactionPanelForCard(UnitDefinition unit) => unit.IsSpell ? SpellsPanel : unit.Faction;

    public static List<UnitDefinition> GetUnitDefsForFactionPanel(string panel) =>
        panel == SpellsPanel ? GetSpells() : GetUnitsFromFactionIgnoreSpells(panel);

    public static List<UnitDefinition> GetSpells() => Find(static unit => unit.IsSpell);

    public static List<UnitDefinition> GetUnitsFromFactionIgnoreSpells(string faction) =>
        Find(unit => unit.Faction == faction && !unit.IsSpell && IsCard(unit));

    /// <param name="inventoryOnly">Without the cards of the team.</param>
    /// <param name="teamIndex">The team.</param>
    public static List<UnitDefinition> GetInventoryUnitDefs(bool inventoryOnly, int teamIndex) =>
        Find(unit => IsCard(unit) && !(inventoryOnly && IsCardInTeam(unit.Id, teamIndex)));

    /// <param name="leagueIndex">From 0.</param>
    public static List<UnitDefinition> GetUnitsUnlockedInLeague(int leagueIndex) => Find(unit => unit.UnlockedInLeague == leagueIndex + 1);

    /// <summary>What the missions of a chapter unlock, the most common first.</summary>
    public static List<UnitDefinition> GetHeroUnlocksInChapter(int chapter)
    {
        var units = Find(unit => unit.UnlockedInGame?.StartsWith($"l{chapter:00}", StringComparison.Ordinal) ?? false);
        CardSorter.Sort(units, new CardSorter.RarityComparer(new CardSorter.NameComparer()));
        return units;
    }

    /// <summary>Which mission of the map brings the card; null when none does.</summary>
    public static string? GetHeroMissionUnlockTxt(UnitDefinition unit)
    {
        if (!Root.Instance.Experimentation.Passes(Experimentation.LandingScreen)) return null;
        var order = WorldMapUtils.Current.GetMainMissionAbsoluteOrder(unit.UnlockedInGame ?? "");
        return order < 0 ? null : Root.Instance.Text.GetText("STR_HERO_UNLOCKS", "value", $"{order + 1}");
    }

    private static bool IsCard(UnitDefinition unit) => !unit.Id.StartsWith(MiniBoss, StringComparison.Ordinal);

    private static List<UnitDefinition> Find(Func<UnitDefinition, bool> wanted) =>
        [.. Data.Units.Values.Where(unit => unit.InTheGame && wanted(unit))];
}
