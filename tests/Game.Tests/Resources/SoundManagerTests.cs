/*
 * Runs a SoundManager on a test stage with a silent library and checks its music, effects and
 * switches by looking at the AudioSource components of its object. The constructor registers the
 * clip loader with the templates, hands the sound table to Init and then starts LoadSoundDef as a
 * task. Tests move time on with stage.Step, directly or through Fade, so what happens within one
 * step and what needs a whole fade can be told apart. xUnit makes a new instance for each test, so
 * volumes, guests and stacked music do not carry over.
 */
using Ostrel.Engine.Audio;
using Ostrel.Engine.Templates;
using Ostrel.Frame.Resources;
using Ostrel.Game.Tests.Net;

namespace Ostrel.Game.Tests.Resources;

public sealed class SoundManagerTests : IDisposable
{
    private readonly TestFolder folder = new();
    private readonly Stage stage = TestStage.Create();
    private readonly SoundLibrary library;
    private readonly SoundManager sound;
    private readonly AudioSource music;
    private readonly ResourceManager resources;

    public SoundManagerTests()
    {
        var content = ContentFolder.OfProgram;
        library = new SoundLibrary(content, folder, stage.Log, silent: true);
        var templates = new TemplateLibrary(stage, content.Open, typeof(SoundManager).Assembly);
        templates.Read<AudioClip>(library.Load);
        resources = new ResourceManager(templates, content, folder);
        new SceneObject(stage, "Resources").Add(resources);
        sound = new SceneObject(stage, "Sound").Add<SoundManager>();
        sound.Init("Prefabs/Snd/UiSoundDefs", resources);
        // This source is taken for the music; the tests find the voices of effects among the other
        // sources of the same object.
        music = sound.Get<AudioSource>()!;
        sound.StartTask(sound.LoadSoundDef());
    }

    public void Dispose()
    {
        library.Dispose();
        folder.Dispose();
    }

    [Fact]
    public void A_hard_pause_gives_the_music_back_as_it_was()
    {
        // Both states are tried because a resume must bring back what MuteMusic had set, not
        // simply switch the music on.
        foreach (var isMuted in (bool[])[false, true])
        {
            sound.MuteMusic(isMuted);
            SoundManager.HardPause.SetHardPause();
            stage.Step();
            Assert.True(music.Mute);
            SoundManager.HardPause.SetHardResume();
            stage.Step();
            Assert.Equal(isMuted, music.Mute);
        }
    }

    [Fact]
    public void Music_asked_for_while_the_old_fades_begins_when_it_has_faded()
    {
        var ended = 0;
        sound.PlayMusic("MenuMusic");
        var menu = music.Clip;
        Assert.Equal("menu", menu!.Name);

        sound.StopMusic(useFade: true, () => ended++);
        // The request comes while the fade has only begun. One step later the old clip must still
        // be there, a little quieter than 1 but not yet below 0.5.
        sound.PlayMusic(library.Load("Sounds/Music/battle"), 0.5f);
        stage.Step();
        Assert.Same(menu, music.Clip);
        Assert.InRange(sound.MusicVolume, 0.5f, 0.99f);

        Fade();
        Assert.Equal(("battle", 0.5f, 1), (music.Clip!.Name, sound.MusicVolume, ended));

        // Two stops during one fade each get their callback, which takes the count from 1 to 3.
        sound.StopMusic(useFade: true, () => ended++);
        sound.StopMusic(useFade: true, () => ended++);
        Fade();
        Assert.Equal((null, 3), (music.Clip, ended));
        // Nothing plays any more, so there is nothing to fade and the callback runs within the
        // call, without a step.
        sound.StopMusic(useFade: true, () => ended++);
        Assert.Equal(4, ended);
    }

    [Fact]
    public void The_same_piece_plays_on_and_comes_back_from_the_stack()
    {
        sound.PlayMusic("MenuMusic");
        sound.MusicVolume = 0.3f;
        // Asking for the clip that already plays must not start it anew, which would show in the
        // volume going back from 0.3.
        sound.PlayMusic("MenuMusic");
        Assert.Equal(0.3f, sound.MusicVolume);

        sound.PushMusic();
        sound.PlayMusic(library.Load("Sounds/Music/battle"), 0.5f);
        sound.PopMusic();
        // There was one push, so this second pop finds nothing of its own and must leave the music
        // alone. The menu returns at volume 1, not at the 0.3 it had when pushed.
        sound.PopMusic();
        Assert.Equal(("menu", 1f), (music.Clip!.Name, sound.MusicVolume));
    }

    [Fact]
    public void A_guest_plays_until_it_leaves_but_never_into_a_battle()
    {
        sound.ChangeMusic("MapMusic");
        var fair = sound.InviteMusic("FairMusic");
        var lesson = sound.InviteMusic("LessonMusic");
        // A change beneath the guests is kept but not heard: the guest invited last goes on
        // playing, and the shop's music comes only when both have left.
        sound.ChangeMusic("ShopMusic");
        Fade();
        Assert.Equal("lesson", music.Clip!.Name);

        fair.Dispose();
        lesson.Dispose();
        Fade();
        Assert.Equal("shop", music.Clip!.Name);

        var last = sound.InviteMusic("FairMusic");
        Fade();
        // Push and pop during a guest's stay must not make the guest's piece the lasting one. Once
        // it leaves, the shop's music has to return.
        sound.PushMusic();
        sound.PlayMusic("TalesMusic");
        sound.PopMusic();
        last.Dispose();
        Fade();
        Assert.Equal("shop", music.Clip!.Name);

        last = sound.InviteMusic("FairMusic");
        Fade();
        // A direct stop and a new piece end the guest's claim, so its late Dispose must not bring
        // the shop's music into the battle.
        sound.StopMusic(useFade: false);
        sound.PlayMusic(library.Load("Sounds/Music/battle"), 1);
        last.Dispose();
        Fade();
        Assert.Equal("battle", music.Clip!.Name);
    }

    [Fact]
    public void Every_sound_of_the_table_can_be_asked_for()
    {
        var table = resources.LoadTemplate("Prefabs/Snd/UiSoundDefs")!.Get<SoundDef>()!;
        foreach (var name in table.sfxDefs.Select(entry => entry.Name.TrimEnd('1', '2', '3')).Distinct())
        {
            // A name with a single clip is asked for bare, one with several by number from 1 on: a
            // count of 3 asks for the endings 1, 2 and 3.
            var count = table.GetSfxCount(name);
            for (var i = 1; i <= count; i++) Assert.NotNull(table.GetSfxClip(count == 1 ? name : $"{name}{i}"));
        }
    }

    [Fact]
    public void Cards_that_are_ready_together_ring_once()
    {
        for (var card = 0; card < 4; card++) sound.PlaySfx("CardReady");

        // The voices take turns, so this one tells how many have been used.
        var click = library.Load("Sounds/Effects/click")!;
        sound.PlayDelayedSfx(click, 1);
        // Index 1 means that the four calls before, made without a step between them, took only
        // the voice at index 0.
        Assert.Equal(1, sound.Object.Components.OfType<AudioSource>().Where(source => source != music).ToList().FindIndex(source => source.Clip == click));
    }

    [Fact]
    public void A_faded_effect_leaves_its_voice_as_loud_as_before()
    {
        var click = library.Load("Sounds/Effects/click")!;
        sound.PlayDelayedSfx(click, 1);
        var voice = sound.Object.Components.OfType<AudioSource>().Single(source => source.Clip == click);

        sound.StopSfx("click", useFade: true);
        Fade();
        // The volume must be back at 1 once the clip is gone, or the next effect on this voice
        // would be as faint as the fade left it.
        Assert.Equal((null, 1f), (voice.Clip, voice.Volume));

        sound.MuteSfx(true);
        sound.PlayDelayedSfx(click, 1);
        // While effects are muted, the clip is not even given to a voice.
        Assert.DoesNotContain(sound.Object.Components.OfType<AudioSource>(), source => source.Clip == click);
    }

    [Fact]
    public void Switches_are_on_until_the_player_turns_them()
    {
        var saver = new MemorySaver();
        var options = new Options(saver, sound);
        options.Init();
        Assert.Equal((false, false), (sound.IsSfxMute(), music.Mute));
        Assert.True(saver.GetBool("SfxEnabled") && saver.GetBool("MusicEnabled") && saver.GetBool("UseFcbPhoto"));

        options.SetMusic(false);
        options.SetSfx(false);
        // The manager is switched on behind the back of the options, so only what the saver kept
        // can mute it again when new options are initialised.
        sound.MuteMusic(false);
        sound.MuteSfx(false);
        new Options(saver, sound).Init();
        Assert.Equal((true, true), (sound.IsSfxMute(), music.Mute));
    }

    /// <summary>As long as it takes, and a moment more.</summary>
    private void Fade()
    {
        // The step's own Delta is subtracted after each step, so the loop lasts for the fade time
        // plus 0.05 seconds whatever the length of a step.
        for (var left = SoundManager.MUSIC_FADE_OUT_TIME + 0.05f; left > 0; left -= sound.Clock.Delta) stage.Step();
    }
}
