using Ostrel.Frame.Core.DeepLinks;
using Ostrel.Frame.Ui.Shop;
using Ostrel.Game.Ui.Cards.Details;
using Ostrel.Game.Ui.Events;
using Ostrel.Game.Ui.Friends;
using Ostrel.Game.Ui.Home.Quests;

namespace Ostrel.Game;

/// <summary>The places and deeds that letters, news and quests can link to.</summary>
/// <param name="ui">Places open only while its main frame is seen, not while loading or in a battle.</param>
/// <param name="user">The player, once he is known.</param>
public sealed class AppDeepLinkDefs(UiManager ui, Func<IUser> user)
{
    /// <summary>
    /// The offer asked for last. The reply handler reads this field and not a copy, so when A and
    /// then B are requested, a reply that unlocked A no longer matches and leaves the shop closed.
    /// </summary>
    private string? offerId;

    public void CreateCommands(IAppDeepLink linker)
    {
        // A link without a category leads to the free one, whereas an unknown category ends at the
        // coins.
        linker.AddCommand("qmr://openshop", parameters => OpenShop(parameters.TryGetValue("category", out var category) ? ShopCategory(category) : ObjectNames.Shop.FreeCategory));
        linker.AddCommand("qmr://openarena", _ => OpenSection(ObjectNames.MainFrame.YVArena));
        linker.AddCommand("qmr://openparty", _ => OpenSection(ObjectNames.MainFrame.Cards));
        linker.AddCommand("qmr://openoptions", _ => OpenSection(ObjectNames.MainFrame.Options));
        linker.AddCommand("qmr://openclan", _ => OpenSection(ObjectNames.MainFrame.Clans));
        linker.AddCommand("qmr://openquests", _ =>
        {
            if (ui.MainFrame is { Object.IsActive: true }) QuestsLandingWindow.Visit();
        });
        linker.AddCommand("qmr://openliveopsevent", OpenLiveopsEvent);
        linker.AddCommand("qmr://openprofile", _ => OpenWindow(KXUiConfig.Window.PlayerProfileWindow));
        linker.AddCommand("qmr://facebooklogin", _ => OpenWindow(KXUiConfig.Window.FacebookLoginWindow));
        linker.AddCommand("qmr://googleplaylogin", _ => OpenWindow(KXUiConfig.Window.FacebookLoginWindow, new FacebookLoginWindow.FacebookLoginParams(Platform: PlatformType.googleplaygames)));
        linker.AddCommand("qmr://openherodetail", OpenHeroDetail);
        linker.AddCommand("qmr://openurl", parameters => WebPage.Open(Uri.UnescapeDataString(parameters["url"])));
        linker.AddCommand("qmr://invite", parameters => user().Actions.AcceptInvite(parameters["inviter"]));
        linker.AddCommand("qmr://setuserprofile", SetUserProfile);
        linker.AddCommand("qmr://unlockoffer", UnlockShopOffer);
    }

    /// <summary>
    /// Matching is exact and case-sensitive: "gems" finds the gems, but "Gems" falls through to the
    /// coins.
    /// </summary>
    private static string ShopCategory(string category) => category switch
    {
        "gems" => ObjectNames.Shop.GemsShopCategory,
        "chests" => ObjectNames.Shop.ChestShopCategory,
        "offers" => ObjectNames.Shop.OffersShopCategory,
        "free" => ObjectNames.Shop.FreeCategory,
        _ => ObjectNames.Shop.CoinsShopCategory,
    };

    /// <summary>
    /// Takes the shop's own category name, not the word used in a link; those words must pass
    /// through ShopCategory first.
    /// </summary>
    private void OpenShop(string category)
    {
        if (ui.MainFrame is { Object.IsActive: true }) ShopDoor.Open(category);
    }

    private void OpenSection(string section)
    {
        if (ui.MainFrame is { Object.IsActive: true } mainFrame) mainFrame.SetButtonActive(section);
    }

    private void OpenWindow(string window, object? param = null)
    {
        if (ui.MainFrame is { Object.IsActive: true }) ui.WindowManager.OpenWindow(window, param);
    }

    private void OpenLiveopsEvent(IReadOnlyDictionary<string, string> parameters)
    {
        // A link without EventId still gets here and passes null on.
        if (ui.MainFrame is { Object.IsActive: true }) EventWindowOpener.DeepLinkOpen(parameters.GetValueOrDefault("EventId"));
    }

    private void OpenHeroDetail(IReadOnlyDictionary<string, string> parameters)
    {
        if (parameters.TryGetValue("HeroId", out var id) && ui.MainFrame is { Object.IsActive: true }) CardInfoController.Open(id);
    }

    private void SetUserProfile(IReadOnlyDictionary<string, string> parameters)
    {
        // Only the body changes: the current name and sprite options are sent along as they are,
        // and without a bodyId nothing is sent.
        if (!parameters.TryGetValue("bodyId", out var bodyId)) return;
        user().Actions.UpdateUserAvatar(user().Name, user().Customization.SpriteOptions, bodyId).Covered();
    }

    private void UnlockShopOffer(IReadOnlyDictionary<string, string> parameters)
    {
        offerId = parameters["offerId"];
        user().Actions.UnlockShopOffer(offerId, reply =>
        {
            // The player may have left the main frame before the reply comes; OpenShop checks
            // again and then does nothing. "PackCategory" goes in directly, since ShopCategory
            // would turn it into the coins.
            if (reply.UnlockedId == offerId) OpenShop("PackCategory");
        });
    }
}
