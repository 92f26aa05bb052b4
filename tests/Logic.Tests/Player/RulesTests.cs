/*
 * Checks the questions screens put to the player and the world: which parts of the game are open,
 * whether a team may join a hunt, whether two teams match and in what order cards are listed. The
 * tests write events, units and unlocks straight into the world, which works because each test
 * gets a freshly loaded one.
 */
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Definitions.Campaign;
using Ostrel.Logic.Player;
using Ostrel.Logic.Tests.Definitions;

namespace Ostrel.Logic.Tests.Player;

/// <summary>What screens ask of the player.</summary>
public sealed class RulesTests
{
    /// <summary>
    /// Either setting takes a mission id or a player level: the clan waits for mission pve1, the
    /// arena for level 3.
    /// </summary>
    private readonly Data world = TestWorld.Load(static world =>
    {
        world["Globals"]!["ClanLockedLevelOrMission"] = "pve1";
        world["Globals"]!["ArenaLockedLevelOrMission"] = "3";
    });

    private readonly TestPlayer player;

    /// <summary>
    /// A field initializer cannot read another instance field, so the player is built here, once
    /// the world exists.
    /// </summary>
    public RulesTests() => player = new(world);

    private User User => player.User;

    [Fact]
    public void Parts_of_the_game_open_with_a_mission_a_level_or_by_having_been_there()
    {
        Assert.Equal((false, false), (User.IsClanUnlocked, User.IsArenaUnlocked));
        player.Profile.Progress.CompletedMissions.Add("pve1");
        player.Profile.Level = 3;
        Assert.Equal((true, true), (User.IsClanUnlocked, User.IsArenaUnlocked));

        // With mission and level taken back, a clan key and a single trophy in the main arena must
        // each be enough.
        player.Profile.Progress.CompletedMissions.Clear();
        player.Profile.Level = 1;
        (player.Profile.ClanKey, User.Trophies[User.MainArena]) = ("c1", 1);
        Assert.Equal((true, true), (User.IsClanUnlocked, User.IsArenaUnlocked));
    }

    [Theory]
    [InlineData("hunt", -1, true)]
    [InlineData("hunt", 0, false)]
    [InlineData("hunt", 5, false)] // the last tier stays in force
    [InlineData("bakery", 0, true)]
    [InlineData("of another world", 0, true)]
    [InlineData(null, 0, true)]
    public void A_hunt_needs_one_of_its_hunters_in_the_team(string? eventId, int claimed, bool expected)
    {
        // The tier after the last claimed one counts. With -1 that is the first, whose list
        // includes Knight1 from the team; with 0 it is Archer1, who is not in it. Other event
        // types and unknown or null ids ask for no hunter.
        world.LiveOpsEvents["hunt"] = new() { EventType = LiveOpsEvent.Hunter, RewardTiers = [new() { HunterId = "Orc1,Knight1" }, new() { HunterId = "Archer1" }] };
        world.LiveOpsEvents["bakery"] = new() { EventType = LiveOpsEvent.SoloGrind, RewardTiers = [new() { HunterId = "Orc1" }] };
        User.LiveOpsEvents.Add(new() { Id = "hunt", RewardTierClaimed = claimed });
        Assert.Equal(expected, User.HasTeamFor(eventId));
    }

    [Fact]
    public void Two_teams_are_the_same_when_the_same_cards_stand_in_the_same_places()
    {
        CardInfo one = new() { Id = "1" }, other = new() { Id = "2" };
        Assert.True(CardUtils.IsTeamEqual([one, null, other], [one, null, other]));
        Assert.False(CardUtils.IsTeamEqual([one, null], [one, other]));
        Assert.False(CardUtils.IsTeamEqual([one, other], [other, one]));
    }

    [Fact]
    public void Cards_are_listed_by_where_they_belong_and_where_they_come_from()
    {
        // Ids starting with MB_ stay out of the faction lists but appear among the chapter's
        // unlocks; a unit with InTheGame false appears in neither.
        Add("MB_Orc", "Common", "x");
        Add("Storm", "Epic", "b").UnitType = "Spell";
        Add("Ogre", "Epic", "a");
        Add("Elf", "Common", "c");
        Add("Later", "Common", "a").InTheGame = false;
        Assert.Equal(["Storm"], Ids(world.GetUnitDefsForFactionPanel(CardUtils.SpellsPanel)));
        Assert.Equal(["Ogre", "Elf"], Ids(world.GetUnitDefsForFactionPanel("Horde")));
        Assert.Equal(["Storm", "Ogre", "Elf"], Ids(world.GetUnitsFromFaction("Horde")));
        Assert.Equal(["Elf", "MB_Orc", "Ogre", "Storm"], Ids(world.GetHeroUnlocksInChapter(3)));

        world.LeagueUnlocks = new() { [1] = [], [4] = [new() { UnlockId = "Ogre" }] };
        // The league is the key whose list holds the unit, or -1 if none does. An unknown league
        // gives an empty list instead of failing.
        Assert.Equal((4, -1, 1, 0), (world.GetLeagueForUnlockedItem("Ogre"), world.GetLeagueForUnlockedItem("Elf"), world.GetLeagueUnlocks(4).Count, world.GetLeagueUnlocks(7).Count));
        // Knight1 stands in team 0 and drops out; the owned Archer1 comes before cards not yet
        // owned.
        Assert.Equal(["Archer1", "Storm", "Ogre", "Elf"], Ids(User.GetInventoryUnitDefs(inventoryOnly: true, 0)));

        // The assignment yields the very object stored in the world, so callers can still change
        // it.
        UnitDefinition Add(string id, string rarity, string name) =>
            world.Units[id] = new() { Id = id, Rarity = rarity, Name = name, Faction = "Horde", UnlockedInGame = "l03_t01_pve01", InTheGame = true };

        static IEnumerable<string> Ids(IEnumerable<UnitDefinition> units) => units.Select(static unit => unit.Id);
    }
}
