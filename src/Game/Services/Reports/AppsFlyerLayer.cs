using System.Globalization;
using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.Partners;

namespace Ostrel.Game.Services.Reports;

/// <summary>The steps that the attribution service hears of. It takes every value as a text.</summary>
public static class AppsFlyerLayer
{
    public static void TrackRichEvent(string name, IReadOnlyDictionary<string, object?>? values = null) => SdkCore.GetService<IAttributionService>()?
        .SendEvent(name, values?.ToDictionary(static entry => entry.Key, static entry => Convert.ToString(entry.Value, CultureInfo.InvariantCulture) ?? ""));
}
