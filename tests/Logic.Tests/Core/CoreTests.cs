/*
 * Covers the helpers beneath the game's rules: flags, handed-over data, logs, activities, files,
 * guarded numbers and the scripts of computer opponents. The tests do not build on each other, and
 * those that need files work in a temporary folder of their own, disposed at the end. The loggers
 * are the exception, being static: the test that sets the log file has to clear it again and must
 * allow for lines from other tests.
 */
using Ostrel.Logic.Core;
using Ostrel.Logic.Definitions.Ai;
using Ostrel.Logic.Definitions.Document;

namespace Ostrel.Logic.Tests.Core;

public sealed class CoreTests
{
    [Fact]
    public void A_flag_passes_only_when_the_server_said_so()
    {
        var flags = new Experimentation();
        Assert.False(flags.Passes("landing_screen"));
        flags.Data = new() { ["landing_screen"] = true, ["reminders"] = false, [""] = true };
        // The empty name is refused although the data holds true for it, and null must be caught
        // before the lookup, since a dictionary throws on a null key.
        Assert.Equal([true, false, false, false, false], new[] { "landing_screen", "reminders", "sync_pvp", "", null }.Select(flags.Passes));
        // Counts distinct names, so a name replaced by a repeat of another shows as 39.
        Assert.Equal(40, Experimentation.Experiments.Distinct().Count());
    }

    [Fact]
    public void What_is_handed_over_stays_until_it_is_taken_or_replaced()
    {
        var handOver = new PersistentData();
        handOver.PushData("A", 1, overwrite: false);
        handOver.PushData("A", 2, overwrite: false);
        Assert.Equal((1, 1), (handOver.GetData("A"), handOver.GetData("A")));
        handOver.PushData("A", 3, overwrite: true);
        // The tuple is filled from left to right: the first pop takes the 3 away, and the second
        // pop and the read find nothing and give null.
        Assert.Equal((3, null, null), (handOver.PopData("A"), handOver.PopData("A"), handOver.GetData("A")));
    }

    [Fact]
    public void Every_module_has_a_logger_and_warnings_reach_the_file()
    {
        Assert.Same(Logging.Get("default"), Logging.Get("Default"));
        Assert.NotSame(Logging.Get("default"), Logging.Get("net"));

        using var folder = new TemporaryFolder();
        var path = folder.Write("log", "the run before");
        // The using statement keeps hold of the log file itself, so it is closed at the end even
        // though the property is set to null inside. Clearing the property first keeps other tests
        // from logging to a closed file.
        using (Logging.File = new LogFile(path))
        {
            Logging.Get("net").Info("silent");
            Logging.Get("net").Error("the line is down");
            // With warningOnly a failed assertion is written to the log and does not throw; one
            // that holds writes nothing.
            Logging.Get("ai").Assert(false, "a team without units", warningOnly: true);
            Logging.Get("ai").Assert(true, "fine");
            Logging.File = null;
        }
        var written = File.ReadAllText(path); // other tests may log too
        Assert.Contains("error [net] the line is down", written);
        Assert.Contains("warning [ai] ASSERTION FAILED!: a team without units", written);
        Assert.DoesNotMatch("silent|fine", written);
        Assert.Equal("the run before", File.ReadAllText(path + ".old"));
    }

    [Fact]
    public void A_log_that_cannot_be_put_aside_goes_on()
    {
        using var folder = new TemporaryFolder();
        var path = folder.Write("log", "the run before\n");
        // A folder with the name of the backup stands in the way of putting the old log aside, so
        // new lines must be added after the old ones.
        Directory.CreateDirectory(path + ".old");
        using (var log = new LogFile(path)) log.Write("error", "net", "the line is down");
        Assert.Matches("^the run before\n.* error .net. the line is down", File.ReadAllText(path));
    }

    [Fact]
    public void Activities_follow_each_other_within_one_pass()
    {
        var manager = new ActivityManager();
        var log = new List<string>();
        Activity first = Step("first"), second = Step("second"), third = Step("third"), skipped = Step("skipped");
        // SetNext returns the activity it was given, which makes this a chain from first to second
        // to third.
        first.SetNext(second).SetNext(third);
        first.Run(manager);
        manager.Update();
        first.Finished = true;
        // Within this one pass first is updated once more, completes and starts second, which gets
        // its own update as well.
        manager.Update();
        Assert.Equal([second], manager.Activities);

        second.SetSkip(skipped);
        // Skipping starts the replacement at once and only then calls the skip action. The skipped
        // activity gets one more update in the next pass, then leaves without its complete action,
        // and third is not started.
        second.Skip();
        second.Finished = true;
        manager.Update();
        Assert.Equal([skipped], manager.Activities);
        Assert.Equal(["run first", "update first", "update first", "done first", "run second", "update second", "run skipped", "skip second", "update second", "update skipped"], log);

        Activity Step(string name) => new(name)
        {
            RunAction = () => log.Add("run " + name),
            UpdateAction = () => log.Add("update " + name),
            CompleteAction = () => log.Add("done " + name),
            SkipAction = () => log.Add("skip " + name),
        };
    }

    [Fact]
    public void Packed_files_come_apart_again_and_cut_ones_are_refused()
    {
        using var folder = new TemporaryFolder();
        // The 100 characters already in the target show that a failed join leaves it untouched and
        // that a good one replaces it whole, with no old tail.
        string a = folder.Write("a", "abc"), b = folder.Write("b", ""), packed = folder.Write("packed", new string('x', 100));
        Assert.False(IOUtils.JoinFiles([a, "missing"], packed));
        Assert.Equal(100, new FileInfo(packed).Length);
        Assert.True(IOUtils.JoinFiles([a, b], packed));

        var data = File.ReadAllBytes(packed);
        // The layout is the number of files, then the length of each, as four-byte integers with
        // the low byte first, then the contents: 2, 3 and 0, then abc, 15 bytes in all.
        Assert.Equal([2, 0, 0, 0, 3, 0, 0, 0, 0, 0, 0, 0, (byte)'a', (byte)'b', (byte)'c'], data);
        Assert.Equal(["abc"u8.ToArray(), []], IOUtils.SplitFile(packed));
        // The cuts fall within the count, within the second length and one byte before the end of
        // the contents. The last two claim the largest int and -1 as the number of files, and must
        // be refused in the same way.
        Assert.All([data[..2], data[..9], data[..14], [255, 255, 255, 127], [255, 255, 255, 255]], cut => Assert.Throws<InvalidDataException>(() => IOUtils.SplitFile(cut)));
    }

    [Fact]
    public void Folders_are_copied_and_emptied()
    {
        using var folder = new TemporaryFolder();
        string source = Path.Combine(folder.Path, "source"), copy = Path.Combine(folder.Path, "copy");
        folder.Write("source/a", "new");
        folder.Write("source/deep/b", "b");
        folder.Write("copy/a", "old");
        // A file that is kept because it exists does not count as a failure; a missing target
        // folder, tried below, does.
        Assert.True(IOUtils.CopyAllFiles(source, copy, createTarget: false, overwriteExisting: false));
        Assert.Equal("old", IOUtils.LoadText(Path.Combine(copy, "a")));
        Assert.True(IOUtils.CopyAllFiles(source, copy, createTarget: false, overwriteExisting: true));
        Assert.Equal("new", IOUtils.LoadText(Path.Combine(copy, "a")));
        Assert.False(IOUtils.CopyAllFiles(source, copy + "missing", createTarget: false, overwriteExisting: true));

        IOUtils.DeleteFolder(copy);
        // The folder itself has to survive its deletion, as listing a missing one would throw.
        Assert.Empty(Directory.GetFileSystemEntries(copy));
        IOUtils.CopyFolderRecursively(source, copy);
        Assert.Equal("b", IOUtils.LoadText(Path.Combine(copy, "deep/b")));
        // With absolute set, the path is taken from the root even though its leading slash was cut
        // off.
        IOUtils.CreateFolders(Path.Combine(folder.Path, "x/y").TrimStart('/'), absolute: true);
        Assert.True(Directory.Exists(Path.Combine(folder.Path, "x/y")));
        Assert.Null(IOUtils.LoadText(Path.Combine(folder.Path, "none")));
    }

    [Fact]
    public async Task Files_are_read_like_addresses_and_addresses_may_fail()
    {
        using var folder = new TemporaryFolder();
        Assert.Equal("hello", await IOUtils.ReadTextFromPath(folder.Write("a", "\ufeffhello")));
        // A connection that fails gives empty text and no exception, while a missing file gives
        // null in the calls that load from disk.
        Assert.Equal("", await IOUtils.ReadTextFromPath("http://127.0.0.1:1/"));
        Assert.Null(IOUtils.Deserialize<List<int>>(Path.Combine(folder.Path, "none")));
        IOUtils.Serialize(new List<int> { 1, 2 }, Path.Combine(folder.Path, "list"));
        Assert.Equal([1, 2], IOUtils.Deserialize<List<int>>(Path.Combine(folder.Path, "list")));
    }

    [Fact]
    public void Digests_ids_and_guarded_numbers()
    {
        Assert.Equal("d41d8cd98f00b204e9800998ecf8427e", MD5.Md5Sum(""));
        Assert.Matches("^[0-9A-F]{32}$", IDUtils.GeneratePseudoUUID());

        var number = new HiddenInt();
        Assert.Equal(0, number.Get());
        // The lowest int has no positive counterpart, so it would expose a way of hiding that
        // relies on changing the sign.
        number.Set(int.MinValue);
        Assert.Equal(int.MinValue, number.Get());

        var real = new HiddenFloat();
        // A float comes back with seven significant digits: 16777216 returns as 16777220, and a
        // third as 0.3333333.
        foreach (var (set, got) in new[] { (0.1f, 0.1f), (16_777_216f, 1.677722E+07f), (1 / 3f, 0.3333333f) })
        {
            real.Set(set);
            Assert.Equal(got, real.Get());
        }
    }

    [Fact]
    public void The_developers_log_marks_its_levels_and_its_assert_throws()
    {
        Assert.Equal("<color=yellow>Warning:</color>careful", Log.MarkUpMessage("careful", Log.MessageType.Warning));
        Log.Assert(false, "ignored", warningOnly: true);
        Assert.Equal("Core.Dbg.Assert - no team", Assert.Throws<InvalidOperationException>(() => Log.Assert(false, "no team")).Message);
        // The expected text holds the full name of this test, so renaming the test or its class
        // means changing it here too.
        Assert.Equal("[Ostrel.Logic.Tests.Core.CoreTests.The_developers_log_marks_its_levels_and_its_assert_throws]", Log.GetStackTracePoint());
    }

    [Fact]
    public void What_a_full_disk_cuts_off_leaves_the_old_file_and_nothing_else()
    {
        using var folder = new TemporaryFolder();
        var path = folder.Write("game", "old");
        // The write breaks off after three bytes. The exception must reach the caller, the old
        // contents must stay, and the single file found below shows that no half-written one is
        // left beside it.
        Assert.Throws<IOException>(() => SafeFile.Write(path, static file =>
        {
            file.Write("new"u8);
            throw new IOException("No space left on device");
        }));
        Assert.Equal("old", File.ReadAllText(Assert.Single(Directory.GetFiles(folder.Path))));
    }

    [Fact]
    public void Scripts_of_opponents_are_saved_with_every_change()
    {
        using var folder = new TemporaryFolder();
        var path = folder.Write("aidb", """{ "Missions": { "m": { "PatternId": "ai0" } } }""");
        Assert.Null(ScriptedAIDb.LoadAiDb(path + "none"));
        var scripts = ScriptedAIDb.LoadAiDb(path)!;
        Assert.Equal(("ai0", "ai1"), (scripts.CreateNew(), scripts.CreateNew()));
        // This goes straight into the dictionary without a call to save; the changes made through
        // Rename and Delete below bring it to disk.
        scripts.Definitions["ai0"].States.Add(2, new() { Id = 2, Position = new(3, 4), Transitions = { new() { Event = ScriptedAIEvent.TimeElapsed, NextState = 1 } } });
        scripts.Rename("ai0", "boss");
        scripts.Delete("ai1");
        // A name that is taken is refused, even when it is the script's own.
        Assert.Throws<ArgumentException>(() => scripts.Rename("boss", "boss"));

        var read = ScriptedAIDb.LoadAiDb(path)!;
        // The counter stays at 2 after the deletion, so numbers are not handed out twice. The
        // mission still says ai0, as renaming a script does not touch the missions that name it.
        Assert.Equal((2, 2, "ai0"), (read.Version, read.IDCounter, read.Missions["m"].PatternId));
        Assert.Equal(["boss"], read.Definitions.Keys);
        var state = read.Definitions["boss"].States[2];
        Assert.Equal((ScriptedAIEvent.TimeElapsed, new LightVector2(3, 4)), (state.Transitions[0].Event, state.Position));
        // States are keyed by number, so "x" cannot be read, and the error has to name the place.
        folder.Write("aidb", """{ "Definitions": { "a": { "States": { "x": {} } } } }""");
        Assert.Contains("States", Assert.Throws<WorldDocumentException>(() => ScriptedAIDb.LoadAiDb(path)).Message);
    }

    [Fact]
    public void A_copied_state_shares_nothing_and_removed_states_are_unlinked()
    {
        var state = new AIState
        {
            Id = 1,
            Ratios = [1],
            Transitions = [new() { NextState = 2, NextRandomState = [2, 3] }, new() { NextState = 2 }],
            ChildStates = [new() { Transitions = [new() { NextState = 2 }] }],
        };
        var copy = new AIState(state);
        // Links to state 2 become -1, in child states too. Where a transition has a random list,
        // the entry in the list is changed and its NextState keeps the 2.
        copy.ResetTransitionsToState(2);
        Assert.Equal([-1, 3], copy.Transitions[0].NextRandomState!);
        Assert.Equal((2, -1, -1), (copy.Transitions[0].NextState, copy.Transitions[1].NextState, copy.ChildStates![0].Transitions[0].NextState));
        // The original still has its links, which proves that the lists, transitions and children
        // were copied and not shared.
        Assert.Equal([2, 3], state.Transitions[0].NextRandomState!);
        Assert.Equal((2, 2), (state.Transitions[1].NextState, state.ChildStates[0].Transitions[0].NextState));
        Assert.Empty(copy.Ratios);
    }
}
