using Ostrel.Engine.Audio;
using Ostrel.Frame.Resources;
using Ostrel.Game.Battle.Figures;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Battle.Engine.Input;

namespace Ostrel.Game.Battle;

/// <summary>What a battle sounds like, apart from its effects: music, results, cards, and the voices of the units.</summary>
public sealed class SoundHandler(ISoundManager sound, ISoundDef? soundDef)
{
    private const string DefaultMusic = "ep01_main01";
    private const string LastMinuteMusic = "last_minute";

    private readonly ISoundDef soundDef = soundDef ?? new EmptySoundDef();

    /// <summary>The harder versions of a mission have the music of its main one; one without its own has that of its land.</summary>
    public void OnMissionStarted(string missionId)
    {
        var name = missionId.Replace("hard", "main", StringComparison.Ordinal).Replace("hell", "main", StringComparison.Ordinal);
        var land = name[..Math.Max(0, name.LastIndexOf('_'))];
        PlayMusic(soundDef.GetMusicClipInfo(name) ?? soundDef.GetMusicClipInfo(land) ?? soundDef.GetMusicClipInfo(DefaultMusic));
    }

    /// <summary>A battle on time comes to its end.</summary>
    public void OnLastMinute() => PlayMusic(soundDef.GetMusicClipInfo(LastMinuteMusic));

    public void StopBattleMusic() => sound.StopMusic(useFade: true);

    public void OnBattleWon()
    {
        StopBattleMusic();
        PlayJingle("victory");
    }

    public void OnBattleLost()
    {
        StopBattleMusic();
        PlayJingle("defeat");
    }

    public void OnWinLooseOutroSkip()
    {
        foreach (var name in (ReadOnlySpan<string>)["victory", "defeat"])
        {
            if (soundDef.GetSfxClip(name) is { } clip) sound.StopSfx(clip.Name, useFade: true);
        }
    }

    public void OnUnitUse(IBattleUiButtonModel button) => Play("button_unit");

    public void OnUnitSummoned(IVisualUnit unit, IVisualUnit owner) =>
        Play(owner is Visual { Side: CombatSide.Player } ? "unit_summon_player" : "unit_summon_opponent");

    /// <summary>The unit's own call, beside that of its side.</summary>
    public void OnUnitCreated(IVisualUnit unit) => PlayOne(((Visual)unit).Prototype?.SummonSfx);

    public void OnAttack(Visual visual) => PlayOne(visual.Prototype?.AttackSfx);

    /// <summary>A strike lands, or what was shot.</summary>
    public void OnImpact(Visual visual) => PlayOne(visual.Prototype?.ImpactSfx);

    public void OnDeath(Visual visual) => PlayOne(visual.Prototype?.DeathSfx);

    public void PlayClip(AudioClip? clip)
    {
        if (clip is not null) sound.PlaySfx(clip);
    }

    /// <summary>Any of them.</summary>
    public void PlayOne(List<AudioClip>? clips)
    {
        if (clips is { Count: > 0 }) PlayClip(clips[Random.Shared.Next(clips.Count)]);
    }

    /// <summary>An effect of the battle's sound table; an empty name is silent.</summary>
    public void Play(string name)
    {
        if (name.Length > 0) PlayClip(soundDef.GetSfxClip(name));
    }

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
