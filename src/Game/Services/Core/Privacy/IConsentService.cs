namespace Ostrel.Game.Services.Core.Privacy;

/// <summary>What a consent is about; questions may combine them.</summary>
[Flags]
public enum ConsentType
{
    None = 0,

    /// <summary>One answer per outside service.</summary>
    Legal = 1,

    AdvertisingIdentifier = 2,
    All = Legal | AdvertisingIdentifier,
}

public enum ConsentStatus
{
    /// <summary>The player has not been asked.</summary>
    Unknown = 0,

    Granted = 1,
    Denied = 2,

    /// <summary>Nobody asks for it here.</summary>
    Unavailable = 3,
}

/// <summary>The player's answer about one type, and about one service where the type has several.</summary>
public readonly record struct Consent(ConsentType Type, string? ServiceIdentifier, ConsentStatus Status);

/// <summary>What came of asking. Without an error all went well.</summary>
public sealed record ConsentViewResult(
    IReadOnlyList<Consent>? Consents,
    string? Error = null,
    IReadOnlyDictionary<ConsentType, string>? ConsentErrors = null)
{
    public bool Succeeded => string.IsNullOrEmpty(Error);

    public static ConsentViewResult Failed(string error) => new(null, error);
}

/// <summary>The one owner of what the player agrees to.</summary>
public interface IConsentService
{
    /// <summary>Once per type of the consents that were just given or refused.</summary>
    event Action<ConsentType>? ConsentChanged;

    /// <summary>Type, service and status of each consent given or refused.</summary>
    event Action<ConsentType, string?, ConsentStatus>? ConsentStatusChanged;

    event Action<string>? AskForConsentFailed;

    /// <param name="consentType">A single type.</param>
    IReadOnlyCollection<Consent> GetConsents(ConsentType consentType);

    /// <param name="serviceId">One of <see cref="ConsentServices"/>.</param>
    ConsentStatus GetConsentStatus(string serviceId);

    /// <summary>Whether the player was asked about all these types in this run.</summary>
    bool DidAskForConsent(ConsentType consentType);

    /// <summary>Asks only what has not been answered yet.</summary>
    Task<ConsentViewResult> AskForConsentAsync(ConsentType consentType);

    /// <summary>Lets the player change his mind.</summary>
    Task<ConsentViewResult> OpenConsentManagementAsync();
}

/// <summary>What players are asked about, as consents name it.</summary>
public static class ConsentServices
{
    /// <summary>Counting how the game is played, and reports of crashes.</summary>
    public const string Reports = "89jSojonM19V-T";

    /// <summary>Tales from elsewhere: who has them may know the player by a number, and is told what he has seen.</summary>
    public const string Tales = "1sgxuV585";
}
