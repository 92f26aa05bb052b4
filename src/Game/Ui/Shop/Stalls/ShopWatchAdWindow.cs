using Ostrel.Game.Services.Ads;
using Ostrel.Game.Ui.Rewards;

namespace Ostrel.Game.Ui.Shop.Stalls;

/// <summary>Something free, and twice as much of it for a tale.</summary>
public sealed class ShopWatchAdWindow : GameWindow<ShopWatchAdWindow, ShopOrder>
{
    public ShopStall stall = null!;
    public CButton BtnClaim = null!;
    public SceneObject watchAd = null!;
    public WatchAdButton BtnWatchAd = null!;
    public CButton BtnBack = null!;

    protected override void Show()
    {
        KeepHudInSight();
        stall.Show(Param.Item, Text("STR_SHOP_AD_OFFER_DESC"));
        BtnBack.Clicked += Close;

        // Whoever has already heard a tale for it does not leave without it.
        BtnBack.Object.ActiveSelf = !Root.Instance.Experimentation.Passes(Experimentation.FreeShopStuffAds);
        BtnClaim.Clicked += () =>
        {
            // The free card changes once a day, perhaps just now.
            if (ShopStock.Now.Find(Param.Item) is { IsFree: true })
            {
                Claim().Covered().Finally(Leave);
                return;
            }

            Leave();
            ShopStock.SayTooLate();
        };
        watchAd.ActiveSelf = AdHelper.CanShowRewardedVideo();
        BtnWatchAd.Initialize(greyWhenOff: true);
        BtnWatchAd.button.Clicked += () => AdHelper.Watch(AdPlaces.RV_ShopDoubleReward, result =>
        {
            if (result == ShowResult.Finished) ClaimTwice();
        });
    }

    private SentRequest Claim() => FreeItems.Claim(Param.Item, Present);

    /// <summary>Both requests travel together, the claim first: the server doubles what it has just given.</summary>
    private void ClaimTwice()
    {
        var given = new Reward();
        var actions = Context.User.Actions;
        actions.DelayActions();
        FreeItems.Claim(Param.Item, given.Add).Covered();
        actions.DoubleReward(DoubleRewardRequest.Shop, reply => given.Add(reply.Reward ?? new Reward())).Covered().Finally(() =>
        {
            Present(given);
            Leave();
        });
        actions.FlushActions();
    }

    private void Present(Reward reward)
    {
        stall.Jump();
        Grants.Show(reward, FreeItems.ChestOf(Param.Item));
    }

    private void Leave()
    {
        Close();
        Param.Refresh();
    }
}
