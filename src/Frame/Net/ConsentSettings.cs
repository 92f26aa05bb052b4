namespace Ostrel.Frame.Net;

/// <summary>Which outside services the player agrees to.</summary>
public sealed class ConsentSettings(IReadOnlyDictionary<string, bool>? services = null)
{
    private readonly IReadOnlyDictionary<string, bool> services =
        services ?? new Dictionary<string, bool> { ["onesignal"] = false, ["facebook"] = true, ["appsflyer"] = true };

    public bool Has(string service) => services.GetValueOrDefault(service);
}
