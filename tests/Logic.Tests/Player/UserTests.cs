/*
 * Follows a player through the core of the game: paying, gaining experience, lifting cards, moving
 * over the map, filling teams and reading the inbox. Tests set up the profile directly and then
 * ask the user built on it, so they also show that the user reads the profile live and keeps no
 * copy of balances, progress or teams. The profile is new for each test, while the world behind it
 * is shared.
 */
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Definitions.Campaign;
using Ostrel.Logic.Player;
using Ostrel.Logic.Player.Inbox;
using Ostrel.Logic.Tests.Definitions;

namespace Ostrel.Logic.Tests.Player;

public sealed class UserTests
{
    /// <summary>
    /// Loaded once for all tests of the class, so none may change it. A test that needs other
    /// settings loads its own world, as the one for random decks does.
    /// </summary>
    private static readonly Data World = TestWorld.Load();

    private readonly TestPlayer player = new(World);

    private User User => player.User;

    [Theory]
    [InlineData(0, 0, true)]
    [InlineData(-5, -1, true)]
    [InlineData(60, 3, true)]
    [InlineData(61, 0, false)]
    [InlineData(0, 4, false)]
    public void A_price_is_affordable_when_both_balances_cover_it(int soft, int hard, bool expected)
    {
        (player.Profile.SoftCurrency, player.Profile.HardCurrency) = (60, 3);
        // Balances are 60 and 3, and each part of the price is checked against its own: 61 soft
        // fails although no hard currency is asked. Negative parts count as covered, and the Ad
        // flag does not stand in the way.
        Assert.Equal(expected, User.CanPay(new() { Soft = soft, Hard = hard, Ad = true }));
    }

    [Fact]
    public void Paying_never_leaves_a_debt_and_is_announced()
    {
        (player.Profile.SoftCurrency, player.Profile.HardCurrency) = (60, 3);
        var announced = 0;
        User.Events.OnCurrencyChanged += () => announced++;
        // Soft currency stops at 0 instead of falling to -40, hard goes from 3 to 2, and the two
        // changes together raise one event.
        User.Pay(new() { Soft = 100, Hard = 1 });
        Assert.Equal((0, 2, 1), (User.SoftCurrency, User.HardCurrency, announced));
    }

    [Fact]
    public void Experience_lifts_the_player_level_by_level_up_to_the_highest()
    {
        var levels = new List<int>();
        User.Events.OnLeveledUp += levels.Add;
        User.AddXp(9);
        Assert.Equal((1, 9, 10), (User.Level, User.CurrentXp, User.XpToNextLevel));
        User.AddXp(26); // 10 for level 1, 20 for level 2, 5 remain
        Assert.Equal((3, 5), (User.Level, User.CurrentXp));
        // Level 3 is the highest here, so points pile up without a threshold, 5 + 100 = 105, and
        // no further event is raised.
        User.AddXp(100);
        Assert.Equal((3, 105), (User.Level, User.CurrentXp));
        Assert.Equal([2, 3], levels);
    }

    [Fact]
    public void A_card_is_lifted_for_its_copies_and_price()
    {
        var knight = User.Cards["Knight1"];
        (knight.Count, player.Profile.SoftCurrency) = (7, 30);
        // Each call returns the experience it earned, 4 and then 5, and the sum of 9 is credited
        // to the player. That is one short of the 10 needed for level 2, so no player level-up
        // mixes into the figures below.
        Assert.Equal((4, 5), (User.LevelUpCard(knight), User.LevelUpCard(knight)));
        Assert.Equal((3, 1, 5, 9), (knight.Level, knight.Count, User.SoftCurrency, User.CurrentXp)); // 2 and 4 copies, 5 and 20 coins
    }

    [Fact]
    public void The_map_shows_what_is_finished_unlocked_and_locked()
    {
        // States builds the map anew on each call, so the same question after finishing pve1 shows
        // the next mission unlocked.
        Assert.Equal([Def.MissionState.Unlocked, Def.MissionState.Locked], States());
        player.Profile.Progress.CompletedMissions.Add("pve1");
        Assert.Equal([Def.MissionState.Finished, Def.MissionState.Unlocked], States());
        Assert.Equal((Def.MissionPath.Special, MissionTypes.MapCamp), (User.GetMapProgress(1, 1).Missions["pve1"].Path, User.GetMapProgress(1, 1).Missions["pve1"].Type));

        (player.Profile.Progress.MapLeague, player.Profile.Progress.MapRegion) = (2, 1);
        // Without arguments the map is that of the league and region stored in the progress, here
        // 2 and 1.
        Assert.Equal(["pve3"], User.GetMapProgress().Missions.Keys);

        IEnumerable<Def.MissionState> States() => User.GetMapProgress(1, 1).Missions.Values.Select(m => m.State);
    }

    [Fact]
    public void Missions_of_earlier_chapters_count_as_completed()
    {
        var progress = player.Profile.Progress;
        // Before any mission is reached the answer is an empty text, not null.
        Assert.Equal("", User.GetHighestMissionReached());
        progress.MapLeague = 1;
        progress.UpdateMapProgress(World);
        Assert.Equal(0, User.GetFinishedMissionCount());
        // League 1 has no earlier chapter, so the count stayed 0. From league 2 on,
        // UpdateMapProgress counts the two missions of chapter 1 without their having been played.
        progress.MapLeague = 2;
        progress.UpdateMapProgress(World);
        Assert.Equal((2, "pve2"), (User.GetFinishedMissionCount(), User.GetHighestMissionReached()));
    }

    [Fact]
    public void A_team_has_six_places_and_gaps()
    {
        // A team maps places to card ids. Only 0 to 5 are places: the gaps come back as null, and
        // the entry at 6 is ignored. The power below therefore counts Knight1 once.
        player.Profile.Cards.Teams[0] = new() { [0] = "Knight1", [3] = "Archer1", [6] = "Knight1" };
        Assert.Equal(["Knight1", null, null, "Archer1", null, null], User.GetTeam(0).Select(c => c?.Id));
        Assert.Equal(World.Utils.CalculateUnitPowerOrsk("Knight1", 1) + World.Utils.CalculateUnitPowerOrsk("Archer1", 1), User.TeamPower);
        player.Profile.Cards.Teams.Clear();
        Assert.Equal("User p1 has 0 Teams", Assert.Throws<InvalidOperationException>(() => User.GetTeam(0)).Message);
    }

    [Fact]
    public void A_card_is_ready_when_its_copies_are_there()
    {
        Assert.False(User.HasHeroReadyToLevelUp(currentTeamOnly: false));
        User.Cards["Archer1"].Count = 1; // a Rare of level 1 needs one, and stands in no team
        Assert.Equal((true, false), (User.HasHeroReadyToLevelUp(currentTeamOnly: false), User.HasHeroReadyToLevelUp(currentTeamOnly: true)));
        // At the highest level a card is never ready, whatever copies it holds; the one copy from
        // above is still there.
        User.Cards["Archer1"].Level = User.Cards["Archer1"].MaxLevel;
        Assert.False(User.HasHeroReadyToLevelUp(currentTeamOnly: false));
    }

    [Fact]
    public void Cards_show_their_values_with_the_perks_equipped()
    {
        var knight = User.Cards["Knight1"];
        knight.EquippedPerks.Add("Brutalo");
        Assert.Equal((120, 400, 5, 2, 5, 3, 1), (knight.Attack, knight.Health, knight.Cost, knight.CopiesRequired, knight.NextLevelUpCost, knight.MaxLevel, knight.Stars));
        // A card built from another does not take over its equipped perks, so the attack is 100
        // again instead of 120.
        Assert.Equal(100, new CardInfo(knight).Attack);
        Assert.True(new CardInfo(knight).HasPerk("Brutalo")); // by definition, though not unlocked
        // A card made from an id alone has no unit definition to compute from. Asking for a value
        // must fail and name the card, not return 0.
        Assert.Contains("Knight1", Assert.Throws<InvalidOperationException>(() => new CardInfo { Id = "Knight1" }.Attack).Message);
    }

    [Fact]
    public void The_arena_follows_its_flag()
    {
        Assert.Equal(("arena", "arena"), (User.MainArena, User.ChestProgressionArena));
        // The flag changes after the user was built, so both arenas have to be looked up at each
        // reading and not stored in the constructor.
        player.Flags.Data = new() { ["trophy_arena"] = true };
        Assert.Equal(("trophyArena", "trophyArena"), (User.MainArena, User.ChestProgressionArena));
    }

    [Fact]
    public void A_handler_that_fails_or_leaves_does_not_silence_the_others()
    {
        var events = new UserEvents();
        var heard = new List<string>();
        // Subscribed first, so every later handler depends on this exception being caught for this
        // handler alone.
        events.OnUnitUpdated += _ => throw new InvalidOperationException("broken screen");
        events.OnUnitUpdated += Once;
        events.OnUnitUpdated += heard.Add;
        events.OnUnitUpdated += heard.Add;
        events.FireUnitUpdated("A");
        // Each use of heard.Add makes a new delegate, but delegates with the same target and
        // method are equal. One of the two subscriptions goes, and B is heard once.
        events.OnUnitUpdated -= heard.Add;
        events.FireUnitUpdated("B");
        events.ReleaseAllEvents();
        events.FireUnitUpdated("C");
        Assert.Equal(["once A", "A", "A", "B"], heard);

        void Once(string id)
        {
            heard.Add("once " + id);
            // Leaves while the event is being raised; the handlers after it must still get A, and
            // B must no longer arrive here.
            events.OnUnitUpdated -= Once;
        }
    }

    [Fact]
    public void Offers_grow_dearer_with_each_item()
    {
        // Every item costs one base price more than the one before: three from the start are 10 +
        // 20 + 30 = 60, and after two bought the next one is 30. A fourth argument of 2 lowers
        // that to 24.
        Assert.Equal((60, 30, 24), (Offers.GetPrice(10, 0, 3, 0), Offers.GetPrice(10, 2, 1, 0), Offers.GetPrice(10, 2, 1, 2)));
        Assert.False(Offers.IsFree(new() { BaseHCCost = 5 }));
    }

    [Fact]
    public void The_inbox_is_read_newest_first_even_while_it_changes()
    {
        foreach (var id in (int[])[3, 7, 5]) User.Inbox.Messages.Add(id, new DefaultTextMessage { Id = id });
        var reader = new Reader(User.Inbox);
        // The reader deletes each message as it is visited, so the walk must not run over the live
        // collection, which would fail on the change. Newest means highest id: 7, 5, 3.
        User.Inbox.Accept(reader);
        Assert.Equal([7, 5, 3], reader.Read);
        Assert.Empty(User.Inbox.Messages);
    }

    [Theory]
    [InlineData(true, 7, null, true)] // owns too few to fill a team
    [InlineData(true, 12, null, false)]
    [InlineData(true, 12, 8, true)]
    [InlineData(true, 12, 7, false)]
    [InlineData(false, 12, null, true)]
    public void Random_decks_ask_for_a_full_team_of_those_who_can(bool randomDecks, int owned, int? filledSlots, bool expected)
    {
        // The switch is part of the world's data, hence a world of its own. Cards are then added
        // until the wanted number is owned, each under an id made from the current count so that
        // none replaces another.
        var owner = new TestPlayer(TestWorld.Load(w => w["RandomDecks"] = new System.Text.Json.Nodes.JsonObject { ["Enabled"] = randomDecks }));
        while (owner.User.Cards.Count < owned) UserProfileFactory.AddNewUnit(owner.Profile.Cards, "Knight1", $"card{owner.User.Cards.Count}");
        Assert.Equal(expected, RandomDeckSwitcher.MeetsCardRequirements(owner.User, filledSlots));
    }

    [Fact]
    public void Tool_formulas_start_at_the_base_value()
    {
        // ScaleStat gives the bare base while its third argument is 1, whatever the second is;
        // ScaleCost still gives it at 9 and first rises here at 10.
        Assert.Equal((50, 50, 50), (Stats.ScaleStat(50, 4, 1, 2), Stats.ScaleCost(50, 9, 2), Stats.ScaleStat(50, 1, 1, 2)));
        // The products noted at the end are only the increase: 50 + 60 = 110 and 50 + 10 = 60.
        Assert.Equal((110, 60), (Stats.ScaleStat(50, 1, 3, 2), Stats.ScaleCost(50, 10, 2))); // 50 x 2 x 2 x 0.3, 50 x 2 x 0.1
        Assert.Equal(10, Stats.GetAttackSpeed(User.Cards["Knight1"]));
        Assert.Equal(5, Stats.GetAttackSpeed(User.Cards["Archer1"]));
    }

    /// <summary>
    /// Notes the order of visits and removes each message during its visit, which is what puts the
    /// walk over the inbox to the test.
    /// </summary>
    private sealed class Reader(UserInbox inbox) : BaseInboxMessageVisitor
    {
        public List<int> Read { get; } = [];

        public override void Visit(DefaultTextMessage message)
        {
            Read.Add(message.Id);
            inbox.Messages.Remove(message.Id);
        }
    }
}
