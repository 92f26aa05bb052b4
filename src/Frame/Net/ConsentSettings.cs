/*
 * Looks services up in a fixed table; without one Push is refused while Friends and Attribution
 * are agreed to, and an unlisted service counts as refused.
 */
using Ostrel.Logic.Protocol;

namespace Ostrel.Frame.Net;

/// <summary>Which outside services the player agrees to.</summary>
public sealed class ConsentSettings(IReadOnlyDictionary<string, bool>? services = null)
{
    private readonly IReadOnlyDictionary<string, bool> services =
        services ?? new Dictionary<string, bool> { [PrivacyPolicySection.Push] = false, [PrivacyPolicySection.Friends] = true, [PrivacyPolicySection.Attribution] = true };

    public bool Has(string service) => services.GetValueOrDefault(service);
}
