/*
 * Renders the program's own effects and music and checks that they can be heard, end or loop
 * cleanly and have a sensible length. Other tests give SoundLibrary small patches and a cache
 * folder of their own, always silent, to see what it loads, reports, keeps and deletes. There,
 * Load gives a sound at once or null, and its Files task gives the rendered files once they are
 * written.
 */
using Ostrel.Engine.Audio;

namespace Ostrel.Engine.Tests.Audio;

public class SoundTests
{
    private static readonly ContentFolder Content = ContentFolder.OfProgram;

    /// <summary>
    /// Each file in the folder becomes a test case of its own, so a new effect is covered without a
    /// change here.
    /// </summary>
    public static TheoryData<string> Effects => [.. Content.List("Sounds/Effects", ".json")];

    public static TheoryData<string> Music => [.. Content.List("Sounds/Music", ".json")];

    [Theory]
    [MemberData(nameof(Effects))]
    public void Every_take_of_an_effect_is_heard_and_ends_in_silence(string path)
    {
        var patch = Patch.Parse(Content.ReadText(path)!);
        for (var take = 0; take < patch.Takes; take++)
        {
            var samples = patch.Render(take).Left;
            // The peak must be audible but stay below full level. The last sample near 0 avoids a
            // click, and the length lies between a fiftieth of a second and five seconds.
            Assert.InRange(samples.Max(MathF.Abs), 0.02f, 0.9f);
            Assert.Equal(0, samples[^1], 0.001f);
            Assert.InRange(samples.Length, Pcm.Rate / 50, Pcm.Rate * 5);
        }
    }

    [Theory]
    [MemberData(nameof(Music))]
    public void Every_piece_plays_with_the_instruments_there_are_and_loops_without_a_jump(string path)
    {
        var score = Score.Parse(Content.ReadText(path)!);
        var pcm = Orchestra.Play(score, voice => Patch.Parse(Content.ReadText($"Sounds/Instruments/{voice}.json")!));
        Assert.InRange(pcm.Left.Max(MathF.Abs), 0.1f, 0.9f);
        Assert.DoesNotContain(pcm.Right!, float.IsNaN);
        // A piece that plays only once needs neither a seam nor the length of a loop.
        if (score.Once) return;
        // The loop jumps from the last sample to the first, so a larger gap between them would be
        // heard.
        Assert.Equal(pcm.Left[^1], pcm.Left[0], 0.1f);
        Assert.True(pcm.Left.Length > 40 * Pcm.Rate, "a loop that is heard for minutes must not be this short");
    }

    [Fact]
    public void A_piece_that_was_left_goes_on_with_its_next_eight_bars()
    {
        // Eight bars of this piece take 15 seconds, so the number has to agree with the score of
        // "map".
        const float length = 90, eightBars = 15;
        using var cache = new TempContent();
        using var library = new SoundLibrary(Content, cache.Folder.Root, new ListLog(), silent: true);
        var map = library.Load("Sounds/Music/map")!;
        // Left at 20, the piece has begun its second eight bars and goes on with the third, at 30.
        // At 80 no further eight bars begin before 90, so it starts over.
        map.Leave(played: 20, length);
        Assert.Equal(2 * eightBars, map.Entry);
        map.Leave(played: 80, length);
        Assert.Equal(0, map.Entry);
    }

    [Fact]
    public void What_comes_from_the_side_is_softer_in_the_far_ear_and_never_louder_in_the_near_one()
    {
        // At the centre both ears get the same share. At 0.8 to the right the near ear keeps that
        // share and the far one falls to between a tenth and a half of it.
        var (middle, (left, right)) = (Voice.Ears(0).Left, Voice.Ears(0.8f));
        Assert.Equal(middle, right, 0.001f);
        Assert.InRange(left, 0.1f * middle, 0.5f * middle);
    }

    [Theory]
    [InlineData("""{ "layers": [{ "wave": "kazoo" }] }""", "kazoo")]
    [InlineData("""{ "layers": [{ "pitch": "H4" }] }""", "H4")]
    [InlineData("""{ "layers": [{ "ptich": 3 }] }""", "ptich")]
    public void A_slip_in_a_patch_is_named(string text, string word)
    {
        // The error may come from reading or from rendering, so both happen inside the check.
        var error = Assert.Throws<FormatException>(() => Patch.Parse(text).Render());
        Assert.Contains(word, error.Message);
    }

    [Theory]
    [InlineData("""{ "layers": [{ "wave": "kazoo" }] }""")]
    [InlineData("""{ "layers": [{ "wave": "noise", "env": ["x", 0, 0] }] }""")]
    [InlineData("""{ "layers": [{ "wave": "noise", "vol": [] }] }""")]
    public async Task A_broken_sound_is_reported_and_stays_silent(string text)
    {
        using var content = new TempContent(("bad.json", text), ("list.json", "[]"));
        var log = new ListLog();
        using var library = new SoundLibrary(content.Folder, content.Folder.Root, log, silent: true);
        // A file that is not there gives null without a word in the log, which is why one line is
        // expected after the broken one.
        Assert.Null(library.Load("missing"));
        // The broken patch does give a sound, and waiting for its files must not throw.
        await library.Load("bad")!.Files;
        Assert.Contains("bad.json", Assert.Single(log.Lines));
        // A list is sound JSON but no patch, so here Load itself gives null and reports it.
        Assert.Null(library.Load("list"));
        Assert.Contains("list.json", log.Lines[1]);
    }

    [Fact]
    public async Task A_new_version_of_a_sound_takes_the_place_of_the_old_one()
    {
        using var cache = new TempContent();
        // Both rounds share a cache. In the second one the folder holds the renamed file of the
        // first, and it must be gone when the new version is rendered.
        foreach (var level in (int[])[-20, -24])
        {
            using var content = new TempContent(("tick.json", $$"""{ "level": {{level}}, "layers": [{ "wave": "wood" }] }"""));
            using var library = new SoundLibrary(content.Folder, cache.Folder.Root, new ListLog(), silent: true);
            var files = await library.Load("tick")!.Files;
            Assert.Equal(files, Directory.GetFiles(cache.Folder.Root));

            // So it looks when the game was closed while it wrote.
            File.Move(files[0], files[0] + ".7");
        }
    }

    [Fact]
    public async Task A_sound_that_stays_as_it_was_is_not_rendered_again_by_a_newer_game()
    {
        // The name must come out the same for an unchanged patch, so a change in how it is formed
        // fails here.
        const string rendered = "Effects-tick-0-F8A1291697D4AB03.wav";
        using var content = new TempContent(("Effects/tick.json", """{ "layers": [{ "wave": "wood" }] }"""));
        // The first file holds plain words instead of sound, so finding them again proves that
        // nothing was rendered over it. The second has the same effect and take under another
        // ending and must be deleted.
        using var cache = new TempContent((rendered, "by the first version"), ("Effects-tick-0-0123456789ABCDEF.wav", "as it was before"));
        using var library = new SoundLibrary(content.Folder, cache.Folder.Root, new ListLog(), silent: true);
        Assert.Equal(Path.Combine(cache.Folder.Root, rendered), Assert.Single(await library.Load("Effects/tick")!.Files));
        Assert.Equal("by the first version", File.ReadAllText(Assert.Single(Directory.GetFiles(cache.Folder.Root))));
    }

    [Fact]
    public async Task Where_sounds_cannot_be_kept_they_are_gone_with_the_game()
    {
        using var content = new TempContent(("tick.json", """{ "layers": [{ "wave": "wood" }] }"""));
        string[] files;
        // The cache path is a file, so no folder can be made there. The sounds go elsewhere, and
        // that folder disappears when the library is disposed.
        using (var library = new SoundLibrary(content.Folder, content.Folder.PathOf("tick.json")!, new ListLog(), silent: true))
        {
            files = await library.Load("tick")!.Files;
            Assert.All(files, file => Assert.True(File.Exists(file)));
        }

        Assert.False(Directory.Exists(Path.GetDirectoryName(Assert.Single(files))));
    }

    [Fact]
    public async Task What_is_played_does_not_wait_for_its_turn()
    {
        using var cache = new TempContent();
        using var library = new SoundLibrary(Content, cache.Folder.Root, new ListLog(), silent: true);
        // The long piece is put in the queue first. Asking the effect for its files directly has
        // to overtake it, so the music is still unfinished when they arrive.
        var music = library.RenderInTurn(library.Load("Sounds/Music/menu")!);
        var effect = library.Load("Sounds/Effects/card-play")!;
        var others = library.RenderInTurn(effect);
        Assert.NotEmpty(await effect.Files);
        Assert.False(music.IsCompleted);
        // Waits for the queued work before the library and its cache are disposed.
        await others;
    }
}
