using Ostrel.Engine.Scenes;
using Ostrel.Frame.Core;
using Ostrel.Frame.Ui;
using Ostrel.Frame.Ui.Shop;
using Ostrel.Frame.Ui.Widgets;
using Ostrel.Frame.Ui.Windows;
using Ostrel.Game.Ui.Events.Prizes;
using Ostrel.Game.Ui.Rewards;
using Ostrel.Logic.Protocol;

namespace Ostrel.Game.Ui.Events.Loot;

/// <summary>An event without battles, whose id it gets: everything in it can be drawn, for a price that rises or for tickets.</summary>
public sealed class DungeonLootWindow : GameWindow<DungeonLootWindow, string>
{
    private const float TimeToSit = 0.4f;
    private const float TimeToMarvel = 2;

    private EventModel model = null!;
    private LootView view = null!;
    private IDisposable? music;
    private bool isDrawing;

    private LootStages LootStage => model.Data.GetLootStage(model.Active, Clock.UnixMilliseconds);

    /// <summary>Back from the shop.</summary>
    public override void OnActive()
    {
        UiUtils.AcquireHud(this);
        Refresh();
    }

    protected override void Show()
    {
        model = new EventModel(Context.User, Param);
        view = EventSkin.Make<LootView>(model.Data, EventSkin.Window, Object);
        view.Init(model);
        view.ShowAtHome(true);
        view.BtnBack.Clicked += Close;
        view.BtnLoot.Clicked += () => Purse.Pay(model.Data.GetLootPrice(model.Active.Progress), () => StartTask(Draw()));
        KeepHudInSight();
        music = Context.SoundManager.InviteMusic("FairMusic");
        model.OnUpdate += Refresh;
        Refresh();
    }

    protected override void OnDestroyed()
    {
        if (Root.IsQuitting) return;
        model?.Release();
        music?.Dispose();
    }

    /// <summary>What a draw changes is seen when it has been told.</summary>
    private void Refresh()
    {
        if (isDrawing) return;
        view.Show(model, LootStage);
        var nextTicket = Countdown.On(view.lblTickets);
        nextTicket.Stop();
        if (model.GetNextStaminaTime() >= model.Active.EndTime) view.lblTickets.Text = Text("STR_LOOT_LAST");
        else if (LootStage == LootStages.NoTickets) nextTicket.Run(model.GetNextStaminaTime(), Refresh, $"{Text("STR_NEXT_STAMINA_IN")} {{0}}");
        var countdown = Countdown.On(view.lblTime);
        if (LootStage != LootStages.Ended)
        {
            countdown.Run(model.Active.EndTime, Refresh, $"{Text("STR_ENDS_IN")} {{0}}");
            return;
        }

        countdown.Stop();
        view.lblTime.Text = Text("STR_EVENT_ENDED");
    }

    private IEnumerator<Wait> Draw()
    {
        if (isDrawing) yield break;
        isDrawing = true;
        using var cover = new Cover(unseen: true);
        ClaimLiveOpsRewardResponse? reply = null;
        Action<Action?>? give = null;
        RequestEnd? end = null;
        var left = view.Things.Where(static thing => thing.Look != EventPrize.Looks.Claimed).ToList();
        view.ShowAtHome(false);
        Context.SoundManager.PlaySfx("CandleOut");
        Context.User.Actions
            .ClaimLiveOpsReward(model.Id, answer => (reply, give) = (answer, Grants.Keep(answer.Reward, answer.ChestType)))
            .Finally(how => end = how);
        yield return Wait.For(StartTask(new LootChoice(left, Clock).Run(
            () => reply is null ? null : view.Things[reply.RewardTierIndex],
            () => end is not null && reply is null)));
        if (reply is not null)
        {
            yield return Wait.Seconds(TimeToSit);
            view.ShowWon(Prize.Of(model.Data.RewardTiers![reply.RewardTierIndex])!);
            Context.SoundManager.PlaySfx("ChestItemReveal");
            yield return Wait.Seconds(TimeToMarvel);
        }

        isDrawing = false;
        view.ShowAtHome(true);
        Refresh();
        give?.Invoke(null);
    }
}
