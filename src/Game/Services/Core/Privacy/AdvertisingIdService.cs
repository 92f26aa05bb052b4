/*
 * Keeps the device's latest consent status for its advertising identifier and offers it as a
 * consent. GetAdvertisingIdInfoAsync leads through Fetch to Ask, which turns known failures into
 * an Unknown status; Fetch then compares with cached and raises ConsentStatusChanged on a
 * difference. The view puts the same question to the service and wraps the answer.
 */
namespace Ostrel.Game.Services.Core.Privacy;

/// <summary>Asks the device once for all who want to know. A device that does not answer, or fails, has given no consent.</summary>
/// <param name="fetch">Asks the device.</param>
public sealed class AdvertisingIdService(Func<Task<AdvertisingIdInfo>> fetch) : ICoreService, IAdvertisingIdService
{
    private Task<AdvertisingIdInfo>? fetching;
    private AdvertisingIdInfo? cached;

    public event Action<ConsentStatus>? ConsentStatusChanged;

    public Task Initialize(CancellationToken cancel) => Task.CompletedTask;

    public ConsentStatus GetCachedConsentStatus() => cached?.ConsentStatus ?? ConsentStatus.Unknown;

    /// <summary>
    /// Callers share the task of a request that still runs; once it has ended, the next call asks
    /// the device anew.
    /// </summary>
    public Task<AdvertisingIdInfo> GetAdvertisingIdInfoAsync() => fetching is { IsCompleted: false } ? fetching : fetching = Fetch();

    private async Task<AdvertisingIdInfo> Fetch()
    {
        var info = await Ask();
        Log.Info($"The advertising identifier is {info.ConsentStatus}");
        // Compares the status alone, which is all that is read from cached. The first answer
        // passes even when it is Unknown, since cached is still null and null differs from
        // Unknown.
        if (cached?.ConsentStatus == info.ConsentStatus) return info;
        cached = info;
        ConsentStatusChanged?.Invoke(info.ConsentStatus);
        return info;
    }

    private async Task<AdvertisingIdInfo> Ask()
    {
        try
        {
            var info = await fetch();
            // An answer with an error message counts as Unknown, even if it says Granted.
            return info.ErrorMessage.Length == 0 ? info : info with { ConsentStatus = ConsentStatus.Unknown };
        }
        catch (Exception error) when (error is IOException or InvalidOperationException or NotSupportedException)
        {
            return new AdvertisingIdInfo(IsSupported: false, "", ConsentStatus.Unknown, error.Message);
        }
    }
}

/// <summary>Shows nothing: the device has been told already whether advertisers may know it.</summary>
public sealed class AdvertisingIdentifierConsentView(IAdvertisingIdService service) : IConsentView
{
    public ConsentType SupportedConsentTypes => ConsentType.AdvertisingIdentifier;

    public async Task<ConsentViewResult> Show()
    {
        var info = await service.GetAdvertisingIdInfoAsync();
        return new ConsentViewResult([new Consent(ConsentType.AdvertisingIdentifier, null, info.ConsentStatus)]);
    }

    public Task<ConsentViewResult> ShowLegalConsentManagement() => throw new NotSupportedException("There is nothing to manage here.");
}
