/*
 * Fills the window for a points event once the battle has been won. Show takes the coins from the
 * reply's chest and asks the virtual ShowScore for the points, which it passes on to the goal;
 * HunterResultController overrides that step to fill a table by rarity. The coin panel is written
 * again if an ad brings more coins, and the OK button leads back through EventWindowOpener.
 */
using System.Globalization;
using Ostrel.Game.Battle.Avatars;
using Ostrel.Game.Battle.Ending;
using Ostrel.Game.Services.Ads;
using Ostrel.Game.Ui.Events;

namespace Ostrel.Game.Ui.Results;

/// <summary>After a battle of an event that counts points: the score, and the coins that it brought.</summary>
[WindowName(KXUiConfig.Window.BeatEmUpRewardWindow)]
public class BeatEmUpRewardController : GameWindow<BeatEmUpRewardController, BattleResult, BeatEmUpRewardView>
{
    /// <summary>
    /// Kept from Show, since ShowDoubledCoins adds to it later: 40 here and 40 more make the label
    /// read 80.
    /// </summary>
    private int coins;

    /// <summary>A battle that has outlasted the event adds nothing to its points.</summary>
    protected bool IsCounted => Context.User.LiveOpsEvents.Find(active => active.Id == Param.PostBattleModel.InputBattleParams.EventId)?.Status != ActiveLiveOpsEvent.Statuses.CLOSING;

    protected override void Show()
    {
        DestroyOnSceneLoad = false;
        coins = Param.PostBattleModel.Reply.Chest.SC;
        View.ShowCoins(coins);
        View.hero.Show(Context.User.Customization, Get<Canvas>()!.SortingOrder);
        // ShowScore runs first, as an argument, so the score label is written before the goal gets
        // the same number.
        View.goal.Show(Param.PostBattleModel.InputBattleParams.EventId, ShowScore(Param.PostBattleModel));
        // With no coins there is nothing to double, so the offer stays hidden even when an ad is
        // available.
        View.btnWatchAd.Object.ActiveSelf = coins > 0 && CoinDoubler.IsAvailable;
        if (View.btnWatchAd.Object.ActiveSelf) View.btnWatchAd.Initialize(greyWhenOff: true);
        View.btnWatchAd.button.Clicked += () => new CoinDoubler("RV_BeatThemUp", DoubleRewardRequest.BeatThemUp).Watch(static _ => { }, ShowDoubledCoins);
        View.btnOk.Clicked += () =>
        {
            // A second click cannot start the way back again while the next scene loads.
            View.btnOk.Interactable = false;
            EventWindowOpener.ReturnFromBattle(Param.PostBattleModel.InputBattleParams.EventId, Name);
        };
    }

    /// <summary>Answers what the battle has added to the event's points.</summary>
    protected virtual int ShowScore(PostBattleModel battle)
    {
        // A closing event gives 0 to the label and to the goal alike, whatever the damage was.
        var score = IsCounted ? battle.DamageDone : 0;
        View.lblScore.Text = TextUtils.GetNumberWithSpacing(score);
        return score;
    }

    /// <summary>That can be done once.</summary>
    private void ShowDoubledCoins(int more)
    {
        View.btnWatchAd.Object.ActiveSelf = false;
        View.doubledCoinsEffect.ActiveSelf = true;
        View.ShowCoins(coins + more);
    }
}

public class BeatEmUpRewardView : Window
{
    public AvatarFigure hero = null!;
    public Label lblScore = null!;
    public EventGoal goal = null!;
    public SceneObject pnlCoins = null!;
    public Label lblCoins = null!;
    public WatchAdButton btnWatchAd = null!;
    public CButton btnOk = null!;
    public SceneObject doubledCoinsEffect = null!;

    public void ShowCoins(int coins)
    {
        pnlCoins.ActiveSelf = coins > 0;
        lblCoins.Text = coins.ToString(CultureInfo.InvariantCulture);
    }
}
