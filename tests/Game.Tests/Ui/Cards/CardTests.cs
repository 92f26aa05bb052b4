/*
 * Puts the card widgets through filling, reuse, counting, star and sorting steps and compares what
 * they show with fixed expectations. The constructor boots a TestUi with a small player and
 * registers a card pool, so Create has to come after it; xUnit builds a new instance for each test
 * and Dispose ends it. The reuse test runs the entries of Fills against each other and compares
 * the cards as text through Describe, with Differences explaining a mismatch. The other tests
 * drive one widget or loader directly and let time pass with game.Driver.
 */
using Ostrel.Engine.Templates;
using Ostrel.Engine.Ui;
using Ostrel.Game.Ui.Cards;

namespace Ostrel.Game.Tests.Ui.Cards;

[Collection(TestGame.Collection)]
public sealed class CardTests : IDisposable
{
    /// <summary>
    /// The entries are lambdas because Root.User has to be read when a test runs, after the
    /// constructor has booted the player. The key serves only to name the pair in the failure
    /// message.
    /// </summary>
    private static readonly Dictionary<string, Action<CardController>> Fills = new()
    {
        ["one of the player's"] = card => BaseCardContentLoader.FillCard(Root.User.Cards["Knight1"], card),
        ["a finished one"] = card => BaseCardContentLoader.FillCard("Archer1", card),
        ["one that is missing"] = card => BaseCardContentLoader.FillCard("Besko1", card),
        ["a definition"] = card => BaseCardContentLoader.FillCard(Root.User.Data.Units["Mage1"], card, locked: false),
        ["coins"] = card => BaseCardContentLoader.FillCard(card, "coin"),
        ["a hat"] = card => BaseCardContentLoader.FillCard(card, Root.User.Data.OstrelGear.Find(static gear => gear.Type == "hat")!),
        ["an enemy's"] = card =>
        {
            // Describe prints this flag, so a card that was an enemy's before and is filled as
            // something else must have lost it.
            card.NotUpgradable = true;
            BaseCardContentLoader.FillCard(BaseCardContentLoader.CreateUnitInfo("Knight1", new EnemyDefinition.EnemyUnit { Level = 7 }), card);
        },
    };

    private readonly TestUi game = new();
    private readonly Template template;

    public CardTests()
    {
        // Each tuple is id, level and copies. Archer1 stands at the highest level of a Common
        // unit, which makes it the "finished" case of Fills. The loaders and fillings read this
        // player through Root.User.
        game.Manager.OnBootFinished(TestPlayer.Create(null!, ("Knight1", 2, 1), ("Archer1", TestPlayer.World.Globals.GetMaxUnitLevel("Common"), 3), ("Goblin1", 1, 500)));
        template = BaseCardContentLoader.LoadCardTemplate();
        Root.Instance.Res.ObjectPool.CreatePool(template, 0, 1);
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_card_that_served_before_looks_like_a_new_one()
    {
        // Seven fillings give 49 ordered pairs, a filling after itself included, because what is
        // left behind depends on which one came first.
        foreach (var (before, fillBefore) in Fills)
        {
            foreach (var (after, fill) in Fills)
            {
                var used = Create();
                fillBefore(used);
                Dress(used);
                // Time passes before the card is returned, so that whatever the filling and Dress
                // set in motion is under way by then.
                game.Driver.Wait(0.1f);
                Root.Instance.Res.DestroySceneObject(used.Object);
                var again = Create();
                // Proves that the pool handed back the very same card; with another instance the
                // comparison below would say nothing about reuse.
                Assert.Same(used, again);
                fill(again);

                // The reference card is made from the template, past the pool, so it carries
                // nothing from earlier use. Init is called by hand before it is filled.
                var fresh = template.Make().Get<CardController>()!;
                fresh.Init();
                fill(fresh);
                // One wait after both fills: both cards have been through the same frames since
                // then, so running animations do not make them differ.
                game.Driver.Wait(0.1f);
                Assert.True(Describe(fresh.Object) == Describe(again.Object), $"after {before}, {after} is not like new:\n{Differences(fresh.Object, again.Object)}");
                // The reference is destroyed for good while the other card goes back to the pool,
                // which leaves the pool with the card that the next round expects to get.
                fresh.Object.DestroyNow();
                Root.Instance.Res.DestroySceneObject(again.Object);
            }
        }

        // What screens do to a card while they have it.
        static void Dress(CardController card)
        {
            card.SelectAction = static _ => { };
            card.View.ShowNewShineEffect(true);
            card.View.ShowUnlocked(true);
            card.View.ShowComingSoon(true);
            card.View.ShowLock(true, controlEgg: true);
            card.View.SetTooltip("Soon");
            card.View.CardButton.Interactable = false;
            card.SetToInUse();
            // An added child would show up as one more line in Describe if it outlived the return
            // to the pool.
            _ = new SceneObject(card.Stage, "PlusCount", card.Object.Children[0], isRect: true);
        }
    }

    [Fact]
    public void Copies_show_how_far_the_next_level_is()
    {
        var card = Create();
        var bar = card.CardCounterBar;
        // A count of -3 reads as 0, and 35 of 20 keeps its number while the fill stops at 1. A
        // need of 0 counts as reached. 1 of 1000 is a share of 0.001 but is drawn as 0.1, so a
        // small share is wider than its value.
        foreach (var (have, need, text, fill, ramp) in ((int, int, string, float, string)[])
        [
            (0, 20, "0 / 20", 0, "blue"), (-3, 20, "0 / 20", 0, "blue"), (5, 20, "5 / 20", 0.25f, "blue"), (1, 1000, "1 / 1000", 0.1f, "blue"),
            (20, 20, "20 / 20", 1, "green"), (35, 20, "35 / 20", 1, "green"), (1, 0, "1 / 0", 1, "green"),
        ])
        {
            card.SetCardCounter(have, need);
            Assert.Equal((text, ramp), (bar.text.Text, bar.fillBar.Object.Get<Image>()!.Ramp));
            // An empty bar hides its fill object instead of shrinking it, so the anchor counts
            // only while that object is active.
            Assert.Equal(fill, bar.fillBar.Object.ActiveSelf ? bar.fillBar.AnchorMax.X : 0, 0.001f);
            Assert.Equal(have >= need, bar.ForUpgradeAnimators[0].Enabled);
        }

        card.SetCardCounterToMax();
        Assert.Equal(("Max", 1f, false), (bar.text.Text, bar.fillBar.AnchorMax.X, bar.Arrow!.ActiveSelf));
    }

    [Fact]
    public void Copies_are_counted_up_until_another_card_is_shown()
    {
        var bar = Create().CardCounterBar;
        var isShown = true;
        bar.SetValues(4, 20);
        // Wait 0.5 s, then count 10 copies up from 4 within 1 s. After 1 s half of the counting is
        // done, which gives 4 + 5 = 9; after 1.6 s it has ended at 14.
        bar.StartTask(bar.AddCopiesAnim(0.5f, 1, 4, 10, () => isShown));
        game.Driver.Wait(1);
        Assert.Equal("9 / 20", bar.text.Text);
        game.Driver.Wait(0.6f);
        Assert.Equal("14 / 20", bar.text.Text);

        bar.StartTask(bar.AddCopiesAnim(0, 1, 14, 6, () => isShown));
        game.Driver.Wait(0.5f);
        var reached = bar.text.Text;
        isShown = false;
        game.Driver.Wait(1);
        // The text must stay where it was when isShown turned false. The second value makes sure
        // that the count was stopped on its way from 14 to 20 and had not simply ended.
        Assert.Equal((reached, false), (bar.text.Text, reached == "20 / 20"));

        // A level takes what it needs and leaves the rest.
        bar.SpeedCoef = 5;
        // 5 copies less the 2 needed leave 3, which still fills a bar of 2; 2 less 2 leave none,
        // so the fill is hidden.
        foreach (var (have, left, isFilled) in (ReadOnlySpan<(int, string, bool)>)[(5, "3 / 2", true), (2, "0 / 2", false)])
        {
            bar.SetValues(have, 2);
            bar.StartTask(bar.ConsumeCopiesAnim(1));
            game.Driver.Wait(0.3f);
            Assert.Equal((left, isFilled), (bar.text.Text, bar.fillBar.Object.ActiveSelf));
        }
    }

    [Fact]
    public void An_earned_star_flies_in_front_of_all_and_comes_to_rest()
    {
        var stars = game.Templates.Make("Prefabs/Ui/Components/Cards/Stars", game.Manager.Env.SceneCanvas.BottomPanel.Object)!.Get<StarsController>()!;
        stars.SetStars(2);
        Assert.Equal([true, true, false, false, false], stars.StarList.Select(static star => star.Fill.ActiveSelf));
        stars.StartTask(stars.PlayStarAddAnimation(3));
        var star = stars.StarList[2];
        game.Driver.Wait(0.2f);
        // While it flies, the star has a Canvas of its own with a high sorting order, which lifts
        // it above its neighbours. Index 2 is the third star.
        Assert.Equal((true, 250), (star.Fill.ActiveSelf, star.Fill.Get<Canvas>()!.SortingOrder));

        // The window closes: nobody waits for the rest.
        stars.Finish();
        game.Driver.Step(3);
        Assert.Null(star.Fill.Get<Canvas>());
        // More stars than the five that exist light them all. The speed must be 1 again after the
        // early finish.
        stars.SetStars(9);
        Assert.All(stars.StarList, static star => Assert.Equal((true, 1f), (star.Fill.ActiveSelf, star.Animator!.Speed)));
    }

    [Fact]
    public void The_lists_of_cards_are_those_of_team_enemy_and_collection()
    {
        var loader = new BaseCardContentLoader();
        var team = loader.GetInitializedPlayerTeamCards(template);
        // Empty slots stay in the list as null, so the index of a card is its slot.
        Assert.Equal(["Knight1", "Archer1", "Goblin1", null, null, null], team.Select(card => card?.Id));

        var enemies = loader.GetInitializedEnemyCards(template, [new() { UnitId = "MB_Knight1", Level = 3, ExtraPerks = ["Tough"] }, new() { UnitId = "Knight1", Level = 1 }]);
        Assert.All(enemies, card => Assert.Null(card.Object.InChildren<CardCounterBar>(includeInactive: true)));
        Assert.Equal((3, "Tough"), (enemies[0].Info!.Level, enemies[0].Info!.EquippedPerks.Single()));

        var (inventory, inUse) = loader.GetInitializedInventoryCards(template, ["Priest1", "Mage1"]);
        // Ordered by id here, since only the membership is checked.
        Assert.Equal(["Archer1", "Goblin1", "Knight1"], inUse.Select(card => card.Id).Order());
        Assert.DoesNotContain(inventory, card => card.Id.StartsWith("MB_") || !card.Definition!.InTheGame);
        // The ids handed in end up last, in the order given.
        Assert.Equal(["Priest1", "Mage1"], inventory.TakeLast(2).Select(card => card.Id));
    }

    [Fact]
    public void Cards_are_sorted_by_rarity_faction_and_name()
    {
        List<UnitDefinition> units =
        [
            new() { Id = "1", Rarity = "Epic", Name = "b" }, new() { Id = "2", Rarity = "Common", Name = "B", Faction = "Horde" },
            new() { Id = "3", Rarity = "Common", Name = "c", Faction = "Villagers" }, new() { Id = "4", Rarity = "Odd", Name = "a" }, new() { Id = "5", Rarity = "Epic", Name = "a" },
        ];
        CardSorter.Sort(units, new CardSorter.RarityComparer(new CardSorter.NameComparer()));
        // A rarity that is not known ("Odd") comes before Common. Within Common, B precedes c, and
        // within Epic, a precedes b, hence 4, 2, 3, 5, 1.
        Assert.Equal("42351", string.Concat(units.Select(unit => unit.Id)));
        CardSorter.Sort(units, new CardSorter.RarityComparer(new CardSorter.FractionComparer(new CardSorter.NameComparer())));
        // Faction now decides before name: Villagers precede Horde, which is not alphabetical, so
        // 3 overtakes 2.
        Assert.Equal("43251", string.Concat(units.Select(unit => unit.Id)));

        List<CardInfo> cards = [new() { Id = "3", Level = 1 }, new() { Id = "2", Level = 5 }, new() { Id = "1", Level = 5 }];
        CardSorter.Sort(cards, new CardSorter.LevelComparer(Comparer<CardInfo>.Create(static (one, other) => string.CompareOrdinal(one.Id, other.Id))));
        // Higher levels come first; 1 and 2 share level 5, so the inner comparer puts them in
        // order by id.
        Assert.Equal("123", string.Concat(cards.Select(card => card.Id)));
    }

    private CardController Create() => BaseCardContentLoader.CreateCard(template, null);

    private static string Differences(SceneObject fresh, SceneObject again)
    {
        var (wanted, found) = (Describe(fresh).Split('\n'), Describe(again).Split('\n'));
        // Lines marked - are found only on the new card, lines marked + only on the reused one.
        // Except works on sets, so a repeated line is listed once.
        return string.Join('\n', wanted.Except(found).Select(line => "- " + line).Concat(found.Except(wanted).Select(line => "+ " + line)));
    }

    /// <summary>All that can be seen or touched of an object.</summary>
    private static string Describe(SceneObject thing, string indent = "")
    {
        var (place, size, scale) = (thing.Rect.LocalPosition, thing.Rect.Size, thing.Rect.LocalScale);
        var own = $"{indent}{thing.Name} {place} {size} {scale} {string.Join(", ", thing.Components.Select(Look))}";
        // Inactive children are left out with all below them, so hidden leftovers do not count as
        // a difference. The object's own line comes first and each level is indented by two more
        // spaces.
        return string.Join('\n', thing.Children.Where(child => child.ActiveSelf).Select(child => Describe(child, indent + "  ")).Prepend(own));

        // Components without a case of their own are compared by type and Enabled alone. For a
        // card's SelectAction it matters only whether one is set.
        static string Look(Engine.Scenes.Component part) => $"{part.GetType().Name} {part.Enabled} " + part switch
        {
            Image image => $"{image.Sprite} {image.Ramp} {image.Color} {image.Material?.Name} {image.KeepAspect}",
            Label label => $"{label.Text} {label.Color}",
            Button button => $"{button.Interactable}",
            CardController card => $"{card.Id} {card.Info?.Level} {card.NotUpgradable} {card.SelectAction is null}",
            _ => "",
        };
    }
}
