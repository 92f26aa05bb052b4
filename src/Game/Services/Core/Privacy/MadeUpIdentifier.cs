namespace Ostrel.Game.Services.Core.Privacy;

/// <summary>A desktop has no number by which others may know it, so the game makes one up. Whoever refuses has none; who agrees again gets a new one.</summary>
/// <param name="saver">Keeps it on this device.</param>
/// <param name="isAllowed">Whether the player agrees.</param>
public sealed class MadeUpIdentifier(IDataSaver saver, Func<bool> isAllowed)
{
    private const string Key = "AdvertisingId";

    public Task<AdvertisingIdInfo> Fetch()
    {
        if (!isAllowed())
        {
            saver.DeleteKey(Key);
            return Task.FromResult(new AdvertisingIdInfo(IsSupported: true, "", ConsentStatus.Denied));
        }

        if (!saver.HasKey(Key)) saver.Save(Key, $"{Guid.NewGuid()}");
        return Task.FromResult(new AdvertisingIdInfo(IsSupported: true, saver.GetString(Key), ConsentStatus.Granted));
    }
}
