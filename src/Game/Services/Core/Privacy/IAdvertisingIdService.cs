namespace Ostrel.Game.Services.Core.Privacy;

/// <summary>What the device says about its advertising identifier.</summary>
public sealed record AdvertisingIdInfo(bool IsSupported, string Id, ConsentStatus ConsentStatus, string ErrorMessage = "");

/// <summary>By what advertisers know a device, where it has such a thing.</summary>
public interface IAdvertisingIdService
{
    event Action<ConsentStatus>? ConsentStatusChanged;

    Task<AdvertisingIdInfo> GetAdvertisingIdInfoAsync();

    /// <summary>Unknown until it was asked for.</summary>
    ConsentStatus GetCachedConsentStatus();

    /// <summary>What others may be told: the identifier, or zeros when there is none or the player refuses.</summary>
    async Task<string> GetIdentifier() =>
        await GetAdvertisingIdInfoAsync() is { ConsentStatus: ConsentStatus.Granted, Id: { Length: > 0 } id } ? id : $"{Guid.Empty}";
}
