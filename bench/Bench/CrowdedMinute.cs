using Ostrel.Engine;
using Ostrel.Engine.Audio;
using Ostrel.Engine.Scenes;
using Ostrel.Engine.Templates;
using Ostrel.Frame.Core;
using Ostrel.Frame.Net;
using Ostrel.Game;
using Ostrel.Game.Battle;
using Ostrel.Game.Battle.Cameras;
using Ostrel.Logic.Definitions.Document;
using Ostrel.Tools;

namespace Ostrel.Bench;

/// <summary>
/// What a crowded minute of battle sounds like, without a window or a sound device: the computer plays against itself, all
/// that is heard is rendered and mixed as the device would do it, and measured.
/// </summary>
internal static class CrowdedMinute
{
    private const string Mission = "l02_t02_pve08";
    private const int Units = 20;
    private const int Seconds = 60;
    private const int FramesPerSecond = 60;

    /// <summary>The armies meet before the minute begins.</summary>
    private const int Before = 15;

    /// <param name="file">Gets the minute as a WAV file, for who wants to listen.</param>
    public static void Run(string? file)
    {
        var (music, effects) = Listen();
        var placed = Mixdown.Of(music, effects, Seconds);
        var middle = Mixdown.Of(music, effects.ConvertAll(static sound => sound with { Pan = 0 }), Seconds);
        Console.WriteLine($"""
            {effects.Count} effects in {Seconds} seconds, over {music.Clip.Name}
                                     as it is   all from the middle
            highest peak          {placed.Peak,8:+0.0;-0.0} dB {middle.Peak,12:+0.0;-0.0} dB
            cut off at full scale {placed.Cuts,8} times {middle.Cuts,9} times
            loudness              {placed.Loudness,8:0.0} LUFS {middle.Loudness,10:0.0} LUFS
            stand over the rest   {Middle(placed.Standings),8:0.0} dB {Middle(middle.Standings),12:0.0} dB
            drown                 {Share(placed.Standings),8:0.0} % {Share(middle.Standings),13:0.0} %

            loudest together: {string.Join(", ", placed.Loudest)}

            effect              times   stands over the rest   drowns
            """);
        foreach (var sound in placed.Standings.GroupBy(static standing => standing.Name).OrderByDescending(Share).ThenBy(static sound => sound.Key))
        {
            Console.WriteLine($"{sound.Key,-18} {sound.Count(),6} {Middle([.. sound]),19:0} dB {Share(sound),8:0} %");
        }

        if (file is not null) File.WriteAllBytes(file, placed.Sound.ToWav());
    }

    private static double Share(IEnumerable<Standing> standings) => 100 * standings.Average(static standing => standing.Drowns ? 1.0 : 0);

    private static float Middle(IReadOnlyList<Standing> standings) => standings.Select(static standing => standing.Over).Order().ElementAt(standings.Count / 2);

    /// <summary>The music of a battle, and all effects of its crowded minute.</summary>
    private static (Played Music, List<Played> Effects) Listen()
    {
        var folder = Path.Combine(Path.GetTempPath(), "ostrel-sounds");
        Directory.CreateDirectory(folder);
        var content = ContentFolder.OfProgram;
        var stage = new Stage(new Silence());
        stage.TakeThread();
        var library = new SoundLibrary(content, Path.Combine(folder, "sounds"), stage.Log, silent: true);
        var templates = new TemplateLibrary(stage, content.Open, [.. Features.Code]);
        templates.Read(library.Load);
        Root.Setup = new GameSetup
        {
            Templates = templates,
            Content = content,
            DataFolder = folder,
            Server = new ServerController(new Uri("http://localhost"), ""),
            Features = new Features(),
            Quit = static () => { },
        };

        var (frame, music, effects) = (0, default(Played), new List<Played>());
        library.Played = (clip, volume, pan) =>
        {
            var sound = new Played(clip, (float)frame / FramesPerSecond, volume, pan);
            if (clip.IsMusic) music = sound with { Second = 0 };
            else effects.Add(sound);
        };
        var session = BattleTrial.Load(JSONDataFactory.LoadFrom(content.Root), Mission, level: 5);
        Root.Instance.UiManager.OnBootFinished(session.User);
        BattleTrial.ShowDisplay(Root.Instance.UiManager);
        while (session.BattleScheduler.BattleElapsedTime() == 0) Step();
        for (var i = 0; i < Before * FramesPerSecond; i++) Fight();
        effects.Clear();
        for (frame = 0; frame < Seconds * FramesPerSecond; frame++) Fight();
        return (music ?? throw new InvalidOperationException("The battle has no music."), effects);

        void Fight()
        {
            session.FollowFight();
            BattleTrial.FillLane(session, Units);
            Step();
        }

        void Step()
        {
            stage.Step(1f / FramesPerSecond);

            // What is loaded in the background needs its time.
            if (frame == 0) Thread.Sleep(1);
        }
    }

    /// <summary>Something that was heard.</summary>
    internal sealed record Played(AudioClip Clip, float Second, float Volume, float Pan);

    /// <summary>By how many dB an effect stands over all the rest where it is best heard.</summary>
    internal readonly record struct Standing(string Name, float Over)
    {
        /// <summary>Nobody hears what lies further below.</summary>
        private const float Lowest = -6;

        public bool Drowns => Over < Lowest;
    }
}
