/*
 * Keeps the player's switches in the data saver and mutes sounds and music to match them. Init
 * must run before the stored sound switches take effect; after that each setter changes one
 * switch.
 */
using Ostrel.Frame.Resources;

namespace Ostrel.Frame.Core;

public interface IOptions
{
    void SetSfx(bool on);

    void SetMusic(bool on);

    void SetFacebookPhoto(bool on);
}

/// <summary>The names under which the player's switches are stored.</summary>
public static class OptionsDefs
{
    public static class Options
    {
        public const string SfxEnabled = "SfxEnabled";
        public const string MusicEnabled = "MusicEnabled";
        public const string UseFacebookPhoto = "UseFcbPhoto";
    }

    /// <summary>
    /// Reads the constants by reflection, so one added to the nested class also gets its default in
    /// Init; the cast demands that it is a string.
    /// </summary>
    public static IEnumerable<string> All => typeof(Options).GetFields().Select(static name => (string)name.GetValue(null)!);
}

/// <summary>The player's switches, kept on the device. What was never switched is on.</summary>
public sealed class Options(IDataSaver saver, ISoundManager sound) : IOptions
{
    public void Init()
    {
        // Defaults go in before the reads below: on a first start both read true, and both mutes
        // get false.
        foreach (var option in OptionsDefs.All.Where(option => !saver.HasKey(option))) saver.Save(option, true);
        sound.MuteSfx(!saver.GetBool(OptionsDefs.Options.SfxEnabled));
        sound.MuteMusic(!saver.GetBool(OptionsDefs.Options.MusicEnabled));
    }

    public void SetSfx(bool on)
    {
        sound.MuteSfx(!on);
        saver.Save(OptionsDefs.Options.SfxEnabled, on);
    }

    public void SetMusic(bool on)
    {
        sound.MuteMusic(!on);
        saver.Save(OptionsDefs.Options.MusicEnabled, on);
    }

    public void SetFacebookPhoto(bool on) => saver.Save(OptionsDefs.Options.UseFacebookPhoto, on);
}
