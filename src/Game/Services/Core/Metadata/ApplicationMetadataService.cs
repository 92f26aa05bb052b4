using Ostrel.Game.Services.Core.Configuration;

namespace Ostrel.Game.Services.Core.Metadata;

/// <summary>What others want to know about the game itself.</summary>
public interface IApplicationMetadataService
{
    /// <summary>The game's id in stores and with partners.</summary>
    string StoreApplicationIdentifier { get; }

    /// <summary>Where players write to; empty while nobody reads it.</summary>
    string SupportEmail { get; }

    string GetPrivacyPolicyUrl(bool mobileView = false);

    string GetTermsOfServiceUrl(bool mobileView = false);
}

/// <summary>Where the game's papers lie, also in other languages.</summary>
public sealed class ApplicationMetadataConfigNode : ConfigNode, IKeyedNode
{
    public static string ConfigKey => "core_applicationMetadata";

    public string TermsOfServiceUrl { get; set; } = "";

    public string PrivacyPolicyUrl { get; set; } = "";

    public string SupportEmail { get; set; } = "";

    public List<LocalizedPrivacyPolicyUrls> LocalizedUrls { get; set; } = [];
}

public sealed class LocalizedPrivacyPolicyUrls
{
    /// <summary>Two letters.</summary>
    public string IsoLanguageCode { get; set; } = "";

    public string PrivacyPolicyUrl { get; set; } = "";

    public string TermsOfServiceUrl { get; set; } = "";
}

/// <inheritdoc cref="IApplicationMetadataService"/>
/// <param name="config">Has the addresses.</param>
/// <param name="locale">Of this device.</param>
public sealed class ApplicationMetadataService(Config config, SystemLocale locale) : ICoreService, IApplicationMetadataService
{
    private const string MobileViewUrlSuffix = "?layout=mobile";

    private ApplicationMetadataConfigNode node = new();

    public string StoreApplicationIdentifier => "ostrel";

    public string SupportEmail => node.SupportEmail;

    public Task Initialize(CancellationToken cancel)
    {
        node = config.GetConfigNode<ApplicationMetadataConfigNode>();
        return Task.CompletedTask;
    }

    public string GetPrivacyPolicyUrl(bool mobileView = false) => Complete(Localized?.PrivacyPolicyUrl ?? node.PrivacyPolicyUrl, mobileView);

    public string GetTermsOfServiceUrl(bool mobileView = false) => Complete(Localized?.TermsOfServiceUrl ?? node.TermsOfServiceUrl, mobileView);

    private LocalizedPrivacyPolicyUrls? Localized => node.LocalizedUrls.Find(urls => urls.IsoLanguageCode.Equals(locale.Language, StringComparison.OrdinalIgnoreCase));

    private static string Complete(string url, bool mobileView) => mobileView ? url + MobileViewUrlSuffix : url;
}
