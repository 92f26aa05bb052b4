using Ostrel.Engine.Audio;

namespace Ostrel.Frame.Resources;

/// <summary>A sound table. Names are compared exactly; of equal ones the first counts.</summary>
public interface ISoundDef
{
    AudioClip? GetSfxClip(string name);

    AudioClip? GetMusicClip(string name);

    SoundDef.SoundInfo? GetMusicClipInfo(string name);
}

/// <summary>
/// The sound table of a template. The variants of a sound are its name with 1, 2 … behind it; no other effect may begin
/// with that name.
/// </summary>
public sealed class SoundDef : Component, ISoundDef
{
    public List<SoundInfo> sfxDefs = [];
    public List<SoundInfo> musicDefs = [];

    public AudioClip? GetSfxClip(string name) => GetSfxClipInfo(name)?.Clip;

    public AudioClip? GetMusicClip(string name) => GetMusicClipInfo(name)?.Clip;

    public SoundInfo? GetSfxClipInfo(string name) => sfxDefs.Find(sound => sound.Name == name);

    public SoundInfo? GetMusicClipInfo(string name) => musicDefs.Find(sound => sound.Name == name);

    /// <summary>How many effects begin with that name.</summary>
    public int GetSfxCount(string name) => sfxDefs.Count(sound => sound.Name.StartsWith(name, StringComparison.Ordinal));

    public sealed class SoundInfo
    {
        public string Name { get; set; } = "";

        public AudioClip? Clip { get; set; }

        /// <summary>Where music is found that has no clip here.</summary>
        public string ClipName { get; set; } = "";

        public float Volume { get; set; } = 1;
    }
}

/// <summary>Stands in for a battle's missing table: no effects, and one piece of music for every name.</summary>
public sealed class EmptySoundDef : ISoundDef
{
    public AudioClip? GetSfxClip(string name) => null;

    public AudioClip? GetMusicClip(string name) => null;

    public SoundDef.SoundInfo GetMusicClipInfo(string name) => new() { Name = name, ClipName = "Sounds/Music/battle" };
}
