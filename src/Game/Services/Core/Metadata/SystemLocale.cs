namespace Ostrel.Game.Services.Core.Metadata;

/// <summary>Language and country of this device, two letters each.</summary>
public sealed record SystemLocale(string Language, string Region)
{
    public static SystemLocale Current => Parse(SystemLanguage.Setting);

    /// <param name="setting">Such as "pt_BR.UTF-8"; without one it is the English of the United States.</param>
    public static SystemLocale Parse(string? setting)
    {
        var parts = (setting ?? "").Split('.', '@')[0].Split('_', '-');
        return new SystemLocale(
            parts[0] is { Length: 2 } language ? language.ToLowerInvariant() : "en",
            parts.Length > 1 && parts[1] is { Length: 2 } region ? region.ToUpperInvariant() : DeviceRegionMechanism.ConvertISO3ToISO2(parts.ElementAtOrDefault(1) ?? ""));
    }
}
