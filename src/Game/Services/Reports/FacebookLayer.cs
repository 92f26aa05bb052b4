using System.Globalization;
using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.Partners;

namespace Ostrel.Game.Services.Reports;

/// <summary>The few steps of a player that the social network and the attribution service hear of, each by its own names.</summary>
public static class FacebookLayer
{
    public static void StartLevelNotif(IReadOnlyDictionary<string, object?> data) => Tell("level_start", data);

    public static void EndLevelNotif(IReadOnlyDictionary<string, object?> data) => Tell("level_end", data);

    public static void ShopGemNotif()
    {
        SdkCore.GetService<IFacebookService>()?.LogEvent("open_gem_shop");
        SdkCore.GetService<IAttributionService>()?.SendEvent("open_gem_shop");
    }

    /// <summary>Only the attribution service asks for it.</summary>
    public static void ClanUnlockNotif() => SdkCore.GetService<IAttributionService>()?.SendEvent("clan_unlock");

    public static void TutorialEndNotif()
    {
        SdkCore.GetService<IFacebookService>()?.LogEvent("fb_mobile_tutorial_completion");
        SdkCore.GetService<IAttributionService>()?.SendEvent("af_tutorial_completion");
    }

    private static void Tell(string name, IReadOnlyDictionary<string, object?> data)
    {
        SdkCore.GetService<IFacebookService>()?.LogEvent(name, 1, data);
        SdkCore.GetService<IAttributionService>()?.SendEvent(name, data.ToDictionary(static entry => entry.Key, static entry => Convert.ToString(entry.Value, CultureInfo.InvariantCulture) ?? ""));
    }
}
