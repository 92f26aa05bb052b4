/*
 * Holds the definitions in World against the content folder, without starting the game. File paths
 * are built from ids and icon names and each must exist, so a new unit, league or shop item
 * without its drawing fails here. Two further tests keep enough gear in each avatar category and
 * limit the size of the content.
 */
using System.Globalization;
using Ostrel.Game.Battle.Avatars;
using Ostrel.Game.Tests.Ui;

namespace Ostrel.Game.Tests.Tools;

/// <summary>What the definitions name must be drawn.</summary>
public class ContentTests
{
    private const int FewestChoices = 8;
    /// <summary>
    /// Flags are numbered from zero, so the files run from ClanFlag0 to ClanFlag47.
    /// </summary>
    private const int ClanFlags = 48;
    /// <summary>
    /// 30 &lt;&lt; 20 is 31,457,280 bytes, or 30 MiB.
    /// </summary>
    private const long MostBytes = 30 << 20;

    private static readonly ContentFolder Content = ContentFolder.OfProgram;
    private static readonly Data World = TestPlayer.World;

    [Fact]
    public void Everything_the_definitions_name_has_its_picture()
    {
        string[] leagues = [.. World.Leagues.Values.SelectMany(static arena => arena).Select(static league => league.League).Distinct()];
        // Spells need only a card portrait, while other units need a rig and a prototype. Event
        // icons lose their extension before the suffix is added, so fair.png would ask for
        // fair_landing.svg. Events without loot are left out, as they name no loot picture.
        string[] wanted =
        [
            .. World.Units.Values.Select(static unit => unit.UnitType == "Spell" ? $"Sprites/CardPortraits/img_{unit.Id}_1_square.svg" : $"Rigs/{unit.Id}.svg"),
            .. World.Units.Values.Where(static unit => unit.UnitType != "Spell").Select(static unit => $"Prefabs/Battle/Units/Prototypes/{unit.Id}.xml"),
            .. World.Units.Values.Select(static unit => $"Sprites/Classes/icon_{unit.UnitType}.svg"),
            .. World.EnemyOstrels.Keys.SelectMany(static leader => new[] { $"Rigs/{leader}.svg", $"Prefabs/Battle/Characters/Prototypes/{leader}.xml", $"Sprites/Profiles/{leader}.svg" }),
            .. World.Env.MissionEnvironments.Values.Select(static place => $"Prefabs/Battle/Env/Env_prefabs/{place.Environment}/{place.Environment}.xml"),
            .. World.SlotChests.Values.Select(static chest => $"Sprites/Chests/battlechest_{chest.ChestType}.svg"),
            .. leagues.Select(static league => $"Sprites/Leagues/league_{league}.svg"),
            .. World.StoreItems["CoinShop"].Select(static item => $"Sprites/Shop/{item.IconName}.svg"),
            .. World.StorePackages.Values.SelectMany(static packages => packages).Select(static package => $"Sprites/Shop/{package.IconName}.svg"),
            .. World.MapLeagueRewards.Select(static chapter => $"Sprites/Landing/{chapter.Icon}.svg"),
            .. World.LiveOpsEvents.Values.Select(static happening => $"Sprites/LiveOpsEvents/{Path.ChangeExtension(happening.Icon, null)}_landing.svg"),
            .. World.LiveOpsEvents.Values.Where(static happening => happening.Loot is not null).Select(static happening => $"Sprites/Battle/Loot/{happening.Loot}.svg"),
            .. Enumerable.Range(0, ClanFlags).Select(static flag => string.Create(CultureInfo.InvariantCulture, $"Sprites/ClanFlags/ClanFlag{flag}.svg")),
        ];
        // Units share class icons, so paths repeat and are reduced to one each. Assert.All goes
        // through the entire list and reports the missing paths together, each with its name.
        Assert.All(wanted.Distinct(), static path => Assert.True(Content.Exists(path), path));

        // Some perks share the icons of the whole interface.
        Assert.All(
            World.Perks.Values.Select(static perk => perk.Icon).Distinct(),
            static icon => Assert.True(Content.Exists($"Sprites/Perks/{icon}.svg") || Content.Exists($"Sprites/Ui/i-{icon}.svg"), icon));
    }

    [Fact]
    public void Avatars_choose_from_eight_things_and_more_in_each_category() => Assert.All(
        AvatarLook.MainCustomCategories,
        static category => Assert.True(World.OstrelGear.Count(gear => gear.Type == category) >= FewestChoices, category));

    /// <summary>
    /// Adds up the files of Sprites, Rigs and Sounds. The lower bound of 1 makes the test fail if
    /// the listing finds nothing, which would otherwise pass as very small.
    /// </summary>
    [Fact]
    public void All_content_together_stays_small() =>
        Assert.InRange(Content.List("Sprites", "").Concat(Content.List("Rigs", "")).Concat(Content.List("Sounds", "")).Sum(static path => new FileInfo(Content.PathOf(path)!).Length), 1, MostBytes);
}
