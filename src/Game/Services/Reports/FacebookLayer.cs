using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.Partners;

namespace Ostrel.Game.Services.Reports;

/// <summary>The few steps of a player that the social network hears of, by its own names.</summary>
public static class FacebookLayer
{
    private static IFacebookService? Network => SdkCore.GetService<IFacebookService>();

    public static void StartLevelNotif(IReadOnlyDictionary<string, object?> data) => Network?.LogEvent("level_start", 1, data);

    public static void EndLevelNotif(IReadOnlyDictionary<string, object?> data) => Network?.LogEvent("level_end", 1, data);

    public static void ShopGemNotif() => Network?.LogEvent("open_gem_shop");

    public static void TutorialEndNotif() => Network?.LogEvent("fb_mobile_tutorial_completion");
}
