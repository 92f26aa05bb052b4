/*
 * Runs an event in which the player pays to draw one of the things on show. Refresh shows the
 * stage of the event with its countdowns, and a paid click starts Draw, which sends the claim,
 * plays the choice and reveals the prize. While isDrawing is set, Refresh does nothing, so the
 * reply cannot give the result away early; Draw calls it again at the end.
 */
using Ostrel.Frame.Ui.Shop;
using Ostrel.Game.Ui.Events.Prizes;
using Ostrel.Game.Ui.Rewards;

namespace Ostrel.Game.Ui.Events.Loot;

/// <summary>An event without battles, whose id it gets: everything in it can be drawn, for a price that rises or for tickets.</summary>
public sealed class DungeonLootWindow : EventSceneWindow<DungeonLootWindow, LootView>
{
    private const float TimeToSit = 0.4f;
    private const float TimeToMarvel = 2;

    private bool isDrawing;

    private LootStages LootStage => Model.Data.GetLootStage(Model.Active, Clock.UnixMilliseconds);

    protected override void Prepare()
    {
        Scene.Init(Model);
        Scene.ShowAtHome(true);
        Scene.BtnBack.Clicked += Close;
        Scene.BtnLoot.Clicked += () => Purse.Pay(Model.Data.GetLootPrice(Model.Active.Progress), () => StartTask(Draw()));
    }

    /// <summary>What a draw changes is seen when it has been told.</summary>
    protected override void Refresh()
    {
        if (isDrawing) return;
        Scene.Show(Model, LootStage);
        var nextTicket = Countdown.On(Scene.lblTickets);
        // Stopped first, or a countdown from an earlier stage could write over the label.
        nextTicket.Stop();
        // A ticket due exactly at the end comes too late: with the end at 1000, one due at 1000
        // counts as none, one due at 999 is still counted down to.
        if (Model.GetNextStaminaTime() >= Model.Active.EndTime) Scene.lblTickets.Text = Text("STR_LOOT_LAST");
        else if (LootStage == LootStages.NoTickets) nextTicket.Run(Model.GetNextStaminaTime(), Refresh, Text("STR_NEXT_STAMINA_IN", "time", "{0}"));
        var countdown = Countdown.On(Scene.lblTime);
        if (LootStage != LootStages.Ended)
        {
            countdown.Run(Model.Active.EndTime, Refresh, Text("STR_ENDS_IN", "time", "{0}"));
            return;
        }

        countdown.Stop();
        Scene.lblTime.Text = Text("STR_EVENT_ENDED");
    }

    private IEnumerator<Wait> Draw()
    {
        if (isDrawing) yield break;
        isDrawing = true;
        using var cover = new Cover(unseen: true);
        ClaimLiveOpsRewardResponse? reply = null;
        Action<Action?>? give = null;
        RequestEnd? end = null;
        // Listed before the request goes out, so the thing about to be won is still among the
        // choices.
        var left = Scene.Things.Where(static thing => thing.Look != EventPrize.Looks.Claimed).ToList();
        Scene.ShowAtHome(false);
        Context.SoundManager.PlaySfx("CandleOut");
        Context.User.Actions
            .ClaimLiveOpsReward(Model.Id, answer => (reply, give) = (answer, Grants.Keep(answer.Reward, answer.ChestType)))
            .Finally(how => end = how);
        // The first function yields null until the reply is there, the second turns true when the
        // request has ended without one. RewardTierIndex counts through all of Scene.Things,
        // claimed ones included, and is no index into left.
        yield return Wait.For(StartTask(new LootChoice(left, Clock).Run(
            () => reply is null ? null : Scene.Things[reply.RewardTierIndex],
            () => end is not null && reply is null)));
        if (reply is not null)
        {
            // He may have bought it on another computer meanwhile.
            if (reply.Reward?.OstrelGear is not { Count: > 0 }) Scene.TellNow(Model, reply.RewardTierIndex);
            yield return Wait.Seconds(TimeToSit);
            Scene.ShowWon(Scene.Things[reply.RewardTierIndex].Prize);
            Context.SoundManager.PlaySfx("ChestItemReveal");
            yield return Wait.Seconds(TimeToMarvel);
        }

        // Must be cleared before Refresh, which would otherwise return at once. The kept reward is
        // given last, after the reveal; without a reply there is none.
        isDrawing = false;
        Scene.ShowAtHome(true);
        Refresh();
        give?.Invoke(null);
    }
}
