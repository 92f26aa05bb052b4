namespace Ostrel.Game.Services.Core.Privacy;

/// <summary>What the device says about its advertising identifier.</summary>
public sealed record AdvertisingIdInfo(bool IsSupported, string Id, ConsentStatus ConsentStatus, string ErrorMessage = "");

/// <summary>By what advertisers know a device, where it has such a thing.</summary>
public interface IAdvertisingIdService
{
    /// <summary>Stands for a player who may not be known. Of him others learn the language and nothing else.</summary>
    static string Nobody { get; } = $"{Guid.Empty}";

    event Action<ConsentStatus>? ConsentStatusChanged;

    Task<AdvertisingIdInfo> GetAdvertisingIdInfoAsync();

    /// <summary>Unknown until it was asked for.</summary>
    ConsentStatus GetCachedConsentStatus();

    /// <summary>What others may be told: the identifier, or <see cref="Nobody"/> when there is none or the player refuses.</summary>
    async Task<string> GetIdentifier() =>
        await GetAdvertisingIdInfoAsync() is { ConsentStatus: ConsentStatus.Granted, Id: { Length: > 0 } id } ? id : Nobody;
}
