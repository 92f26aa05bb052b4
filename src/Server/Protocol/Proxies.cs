using System.Net;
using Microsoft.AspNetCore.HttpOverrides;

namespace Ostrel.Server.Protocol;

/// <summary>Who is believed when he says for whom he asks, and whether over an encrypted line: this machine, and whom the operator names.</summary>
internal static class Proxies
{
    /// <param name="named">Addresses, or networks such as "10.0.0.0/24".</param>
    /// <exception cref="FormatException">One of them is neither.</exception>
    public static ForwardedHeadersOptions Trust(IEnumerable<string> named)
    {
        var trust = new ForwardedHeadersOptions { ForwardedHeaders = ForwardedHeaders.XForwardedFor | ForwardedHeaders.XForwardedProto };
        foreach (var name in named)
        {
            if (IPAddress.TryParse(name, out var address))
                trust.KnownProxies.Add(address);
            else if (System.Net.IPNetwork.TryParse(name, out var network))
                trust.KnownIPNetworks.Add(network);
            else
                throw new FormatException($"\"{name}\" is no address of a proxy.");
        }
        return trust;
    }
}
