/*
 * Compares the table BattleEffects.All with what it refers to and with what refers to it. One test
 * looks up the effect files, sounds and perks that its lines name, another searches the rules and
 * perks for casts without a line, and the last checks the ids by which effects of a status are
 * found again.
 */
using System.Text.RegularExpressions;
using Ostrel.Frame.Resources;
using Ostrel.Game.Battle;
using Ostrel.Logic.Battle.Rules;
using Ostrel.Logic.Definitions.Document;
using static Ostrel.Game.Battle.BattleEffects;

namespace Ostrel.Game.Tests.Battle;

[Collection(TestGame.Collection)]
public partial class BattleEffectsTests
{
    /// <summary>What comes of these is seen.</summary>
    private static readonly string[] Unseen = ["CastTeleportStart", "CastUsePotion", "MultiShot", "MeteorSwarm", "PoisonPool"];

    [Fact]
    public void Every_line_of_the_table_names_an_effect_a_sound_and_a_perk_that_there_are()
    {
        using var ui = new TestUi();
        var resources = Root.Instance.Res;
        var sounds = resources.LoadTemplate("Prefabs/Snd/BattleSoundDefs")!.Get<SoundDef>()!;
        var perks = JSONDataFactory.LoadFrom(ContentFolder.OfProgram.Root).Perks;
        // Each line gives up to three complaints; null means that a thing is there or was not
        // asked for, and OfType drops it. A failure thus lists everything missing at once.
        var missing = BattleEffects.All.SelectMany(line => new[]
        {
            line.Name.Length == 0 || ContentFolder.OfProgram.Exists(PathOf(line)) ? null : PathOf(line),
            line.By is null || perks.ContainsKey(line.By) ? null : $"perk {line.By}",
            line.Sound.Length == 0 || sounds.GetSfxClip(line.Sound) is not null ? null : $"sound {line.Sound}",
        }).OfType<string>().Distinct();
        Assert.Empty(missing);

        // Effects on the ground lie in the folder itself, the others below it in StatusFX.
        static string PathOf(BattleEffect line) =>
            $"Prefabs/Battle/Effects/{(line.On == On.Ground ? "" : "StatusFX/")}{line.Name}.xml";
    }

    [Fact]
    public void Every_cast_of_the_rules_and_of_the_perks_has_a_line()
    {
        // Reads source code and JSON as one text, so a cast is found without being played.
        var names = CastName().Matches(SourceCode.In("Logic/Battle/Rules") + ContentFolder.OfProgram.ReadText("Data/World/PerkConstructs/Perks.json"));
        Assert.Empty(names.Select(static name => name.Groups[1].Value).Except(Unseen).Except(BattleEffects.All.Select(static line => line.Of)));
    }

    [Fact]
    public void What_several_lines_show_of_one_status_can_be_found_again()
    {
        foreach (var status in Enum.GetValues<UnitStatuses>())
        {
            var ids = Of(status).ToArray().Select(static line => line.Id).ToList();
            // An effect without an id, or two with the same one, could not be told apart later.
            Assert.DoesNotContain(null, ids);
            Assert.Equal(ids.Distinct(), ids);
        }
    }

    /// <summary>
    /// Finds the quoted name after Show( or after a key ending in EffectName or SkillName. A name
    /// passed as a variable is not seen.
    /// </summary>
    [GeneratedRegex("""(?:Show\(|(?:Effect|Skill)Name": )"(\w+)""")]
    private static partial Regex CastName();
}
