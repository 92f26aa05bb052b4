using Ostrel.Engine.Audio;
using Ostrel.Frame.Resources;
using Ostrel.Game.Battle.Figures;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Battle.Engine.Input;

namespace Ostrel.Game.Battle;

/// <summary>
/// What a battle sounds like: music, results, cards, and the voices of the units. What happens on the battlefield is heard
/// from where it is on the screen.
/// </summary>
public sealed class SoundHandler(ISoundManager sound, ISoundDef? soundDef, Context context)
{
    public const string SoundTable = Paths.SndDir + "BattleSoundDefs";

    private const string DefaultMusic = "ep01_main01";
    private const string LastMinuteMusic = "last_minute";
    private const string Victory = "victory";
    private const string Defeat = "defeat";

    /// <summary>The pan of what happens at the edge of the screen, or beyond it.</summary>
    private const float EdgePan = 0.8f;

    private readonly ISoundDef soundDef = soundDef ?? new EmptySoundDef();

    private IEnumerable<AudioClip> Jingles => new[] { Victory, Defeat }.Select(soundDef.GetSfxClip).OfType<AudioClip>();

    /// <summary>Has the mission's music rendered, so that it begins with the battle.</summary>
    public static void PrepareMusic(ISoundDef soundDef, string missionId) => MusicOf(soundDef, missionId)?.Clip?.Prepare();

    public void OnMissionStarted(string missionId) => PlayMusic(MusicOf(soundDef, missionId));

    /// <summary>A battle on time comes to its end.</summary>
    public void OnLastMinute() => PlayMusic(soundDef.GetMusicClipInfo(LastMinuteMusic));

    public void StopBattleMusic() => sound.StopMusic(useFade: true);

    public void OnBattleWon()
    {
        StopBattleMusic();
        PlayJingle(Victory);
    }

    public void OnBattleLost()
    {
        StopBattleMusic();
        PlayJingle(Defeat);
    }

    public void OnWinLooseOutroSkip()
    {
        foreach (var clip in Jingles) sound.StopSfx(clip.Name, useFade: true);
    }

    /// <summary>The player may look at what he has won for as long as he likes.</summary>
    public IEnumerator<Wait> PlayAfterJingle(string music)
    {
        yield return Wait.Until(() => !Jingles.Any(clip => sound.IsSfxPlaying(clip.Name)));
        sound.PlayMusic(music);
    }

    public void OnUnitUse(IBattleUiButtonModel button) => Play("button_unit");

    public void OnUnitSummoned(IVisualUnit unit, IVisualUnit owner) =>
        Play(owner is Visual { Side: CombatSide.Player } ? "unit_summon_player" : "unit_summon_opponent", PlaceOf(unit));

    /// <summary>The unit's own call, beside that of its side.</summary>
    public void OnUnitCreated(IVisualUnit unit) => PlayOne(((Visual)unit).Prototype?.SummonSfx, PlaceOf(unit));

    public void OnAttack(Visual visual) => PlayOne(visual.Prototype?.AttackSfx, PlaceOf(visual));

    /// <summary>A strike lands, or what was shot.</summary>
    public void OnImpact(Visual visual) => PlayOne(visual.Prototype?.ImpactSfx, PlaceOf(visual));

    public void OnDeath(Visual visual) => PlayOne(visual.Prototype?.DeathSfx, PlaceOf(visual));

    /// <param name="clip">None is silent.</param>
    /// <param name="place">Where it happens in the world; nowhere is the middle.</param>
    public void PlayClip(AudioClip? clip, Vector3? place = null)
    {
        if (clip is not null) sound.PlaySfx(clip, place is { } at ? PanOf(at) : 0);
    }

    /// <summary>Any of them.</summary>
    public void PlayOne(List<AudioClip>? clips, Vector3? place = null)
    {
        if (clips is { Count: > 0 }) PlayClip(clips[Random.Shared.Next(clips.Count)], place);
    }

    /// <summary>An effect of the battle's sound table; an empty name is silent.</summary>
    public void Play(string name, Vector3? place = null)
    {
        if (name.Length > 0) PlayClip(soundDef.GetSfxClip(name), place);
    }

    /// <summary>The harder versions of a mission have the music of its main one; one without its own has that of its land.</summary>
    private static SoundDef.SoundInfo? MusicOf(ISoundDef soundDef, string missionId)
    {
        var name = missionId.Replace("hard", "main", StringComparison.Ordinal).Replace("hell", "main", StringComparison.Ordinal);
        var land = name[..Math.Max(0, name.LastIndexOf('_'))];
        return soundDef.GetMusicClipInfo(name) ?? soundDef.GetMusicClipInfo(land) ?? soundDef.GetMusicClipInfo(DefaultMusic);
    }

    private static Vector3 PlaceOf(IVisualUnit unit) => ((Visual)unit).Transform.Position;

    private float PanOf(Vector3 place) => EdgePan * Math.Clamp(2 * context.BattleEnv.BattleCamera.ViewportCoord(place).X - 1, -1, 1);

    /// <summary>On a voice of its own, so that <see cref="OnWinLooseOutroSkip"/> can end it.</summary>
    private void PlayJingle(string name)
    {
        if (soundDef.GetSfxClip(name) is { } clip) sound.PlayDelayedSfx(clip, 0);
    }

    private void PlayMusic(SoundDef.SoundInfo? music)
    {
        if (music is null) return;
        if (music.Clip is { } clip) sound.PlayMusic(clip, music.Volume);
        else sound.LoadMusicAsync(music.ClipName, loaded => sound.PlayMusic(loaded, music.Volume));
    }
}
