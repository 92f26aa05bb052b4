/*
 * Opens the gallery's entries one after another, each on a fresh stage, and fails if any of them
 * logs an error. The log gathers the errors in place of throwing, so a single run names all the
 * faults found.
 */
using Ostrel.Engine;
using Ostrel.Engine.Scenes;

namespace Ostrel.Game.Tests.Gallery;

[Collection(TestGame.Collection)]
public class GalleryTests
{
    /// <summary>Opens everything that can be shown: names, fields, sprites and texts that are missing are reported.</summary>
    [Fact]
    public void Every_entry_opens_without_a_fault()
    {
        var log = new FaultLog();
        using var gallery = new Game.Gallery.Gallery(ContentFolder.BesideProgram, log);
        // Without entries the loop would do nothing and the test would pass.
        Assert.NotEmpty(gallery.Entries);
        foreach (var entry in gallery.Entries)
        {
            var stage = new Stage(log);
            gallery.Open(stage, entry);
            stage.Step();
            stage.Step();
        }

        Assert.True(log.Faults.Count == 0, string.Join("\n", log.Faults));
    }

    private sealed class FaultLog : IEngineLog
    {
        /// <summary>
        /// A set, so a fault that comes back at each step or entry is listed once.
        /// </summary>
        public HashSet<string> Faults { get; } = [];

        public void Warning(string text)
        {
        }

        public void Error(string text, Exception? cause = null) => Faults.Add(cause is null ? text : $"{text}: {cause}");
    }
}
