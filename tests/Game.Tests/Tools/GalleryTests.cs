/*
 * Opens each entry of the gallery and gathers whatever the engine reports as an error in a
 * FaultLog, so that one run names all broken entries. IsOfBattle divides the entries between two
 * tests: interface and surroundings get a new stage each, while things of battles are shown in
 * turn on one shared BattleStand.
 */
using Ostrel.Game.Battle.Effects;
using Ostrel.Tools.Gallery;

namespace Ostrel.Game.Tests.Tools;

[Collection(TestGame.Collection)]
public class GalleryTests
{
    /// <summary>Opens everything that can be shown: names, fields, sprites and texts that are missing are reported.</summary>
    [Fact]
    public void Every_entry_opens_without_a_fault()
    {
        var log = new FaultLog();
        using var gallery = new Gallery(ContentFolder.OfProgram, log);
        foreach (var entry in gallery.Entries.Where(static entry => !IsOfBattle(entry)))
        {
            var stage = new Stage(log);
            gallery.Open(stage, entry);
            stage.Step();
            stage.Step();
            // A label that still shows STR_ has kept its text key instead of a translation. The
            // engine reports no error for that, so it is added to the faults by hand.
            log.Faults.UnionWith(stage.FindAll<Label>().Where(static label => label.Text.StartsWith("STR_", StringComparison.Ordinal))
                .Select(label => $"{entry}: {label.Object.Name} shows the key {label.Text}, for want of a TextExt"));
        }

        Assert.True(log.Faults.Count == 0, string.Join("\n", log.Faults));
    }

    /// <summary>Every unit, shot, spell and effect is shown on one battlefield, and nothing of it stays there.</summary>
    [Fact]
    public void Everything_of_battles_is_shown_on_a_battlefield_and_leaves_it_again()
    {
        var log = new FaultLog();
        using var gallery = new Gallery(ContentFolder.OfProgram, log);
        var stage = new Stage(log);
        var entries = gallery.Entries.Where(IsOfBattle).ToList();
        // Any one unit will do here: opening it brings up the BattleStand on which all the entries
        // are then shown.
        gallery.Open(stage, "Prefabs/Battle/Units/Prototypes/Knight1");
        var stand = stage.Find<BattleStand>()!;
        while (!stand.IsReady) stage.Step();
        List<string> left = [];
        foreach (var entry in entries)
        {
            var shown = Root.Setup.Templates.Load(entry)!;
            if (!BattleStand.Suits(shown)) continue;
            stand.Show(shown);
            Run(1.2f);
            stand.Clear();
            Run(0.3f);
            // Only looped effects count as left behind, since they do not end by themselves;
            // others may still be running out after 0.3 seconds.
            left.AddRange(stage.FindAll<BaseEffect>().Where(static effect => effect.Looped).Select(effect => $"{entry} leaves {effect.Name}"));
        }

        Assert.Empty(log.Faults);
        Assert.Empty(left);

        void Run(float seconds)
        {
            // Fixed steps of 1/30 second make 1.2 seconds about 36 frames, however fast the
            // machine is.
            for (var time = 0f; time < seconds; time += 1 / 30f) stage.Step(1 / 30f);
        }
    }

    /// <summary>
    /// Surroundings under Env are left to the first test, although they lie in the battle folder.
    /// </summary>
    private static bool IsOfBattle(string entry) =>
        entry.StartsWith("Prefabs/Battle/", StringComparison.Ordinal) && !entry.StartsWith("Prefabs/Battle/Env/", StringComparison.Ordinal);

    private sealed class FaultLog : IEngineLog
    {
        /// <summary>
        /// A set, because the same fault may be reported in every frame and should be listed once.
        /// </summary>
        public HashSet<string> Faults { get; } = [];

        public void Warning(string text)
        {
        }

        public void Error(string text, Exception? cause = null) => Faults.Add(cause is null ? text : $"{text}: {cause}");
    }
}
