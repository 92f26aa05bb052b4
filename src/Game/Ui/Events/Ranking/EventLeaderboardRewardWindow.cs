/*
 * Shows the result of a finished event and hands out its prizes one press at a time. Show turns
 * the first tier reward of the message into prize lines and makes one bag for each, so both lists
 * share their order. The first press of Claim deletes the inbox message, and its reply fills the
 * queue of kept prizes, which TakeNext then empties from the front, one for each press. Once the
 * queue is empty, or if there were no prizes at all, the button closes the window and calls
 * OnClose.
 */
using Ostrel.Engine.Templates;
using Ostrel.Game.Ui.Events.Prizes;
using Ostrel.Game.Ui.Rewards;
using Ostrel.Logic.Player.Inbox;

namespace Ostrel.Game.Ui.Events.Ranking;

/// <summary>An event says good-bye: how the player did, and what he takes home, one thing after the other.</summary>
public sealed class EventLeaderboardRewardWindow : GameWindow<EventLeaderboardRewardWindow, EventLeaderboardRewardWindow.Result>
{
    private EventFarewellView view = null!;
    private LiveOpsEventReward? reward;
    private List<Prize> lines = [];
    private List<EventPrize> bags = [];

    /// <summary>What is the player's already and was not shown yet; null until the first is taken.</summary>
    private Queue<Action<Action?>>? kept;

    /// <summary>
    /// Held from Show until the window is destroyed, so its music request lasts exactly as long as
    /// the window.
    /// </summary>
    private IDisposable? silence;

    protected override void Show()
    {
        silence = Context.SoundManager.InviteMusic("");
        Context.SoundManager.PlaySfx("EventResult");
        var message = Param.Message;
        var ranked = Context.User.Data.LiveOpsEvents.Values.Where(static known => known.CountsScore).ToList();
        // An event name that matches nothing falls back to the first event that counts a score, so
        // at least one must be known here or the index throws.
        var definition = ranked.Find(known => known.Name == message.EventNameTxtId) ?? ranked[0];
        view = EventSkin.Make<EventFarewellView>(definition, EventSkin.Farewell, Object);
        KeepHudInSight();
        reward = message.TierRewards.FirstOrDefault();
        // No tier reward gives an empty list, which later selects the loser panel and makes the
        // first press close the window.
        lines = reward is null ? [] : Prize.OfResult(reward);
        view.lblEventName.Text = Text(message.EventNameTxtId ?? "");
        view.lblPosition.Text = $"{message.LeaderboardPosition}";
        view.lblDescription.Text = Text(
            "STR_BEAT_EM_UP_RESULT_DESC", "score", TextUtils.GetNumberWithSpacing(message.Score), "position", $"{message.LeaderboardPosition}");
        view.winnerPanel.ActiveSelf = lines.Count > 0;
        view.loserPanel.ActiveSelf = lines.Count == 0;
        bags = [.. lines.Select((line, index) =>
        {
            var bag = view.Bag.Make(view.rewardsPanel).Get<EventPrize>()!;
            bag.Init(line, index);
            return bag;
        })];
        view.BtnClaim.Clicked += Claim;
        ShowButton();
    }

    protected override void OnDestroyed()
    {
        if (!Root.IsQuitting) silence?.Dispose();
    }

    /// <summary>The first press tells the server that the message was read; with that everything is the player's.</summary>
    private void Claim()
    {
        // While kept is null this pattern does not match, so a window with prizes goes on to the
        // request below.
        if (lines.Count == 0 || kept is { Count: 0 })
        {
            Close();
            Param.OnClose?.Invoke();
        }
        else if (kept is null)
        {
            Context.User.Actions.DeleteInboxMessages([Param.Message.Id], reply =>
            {
                // The queue's constructor runs through the whole selection, so Grants.Keep is
                // called for all prizes before the first is shown. If the reply carries no reward,
                // each gets null in place of one.
                kept = new(lines.Select(line => Grants.Keep(reply.Reward.HasReward ? RewardOf(line) : null, ChestOf(line))));
                TakeNext();
            }).Covered();
        }
        else
        {
            TakeNext();
        }
    }

    private void TakeNext()
    {
        // Read before the Dequeue below, as the index comes from what is left: with 3 prizes the
        // counts 3, 2, 1 give bags 0, 1, 2. After it, the first press would already mark bag 1.
        var bag = bags[lines.Count - kept!.Count];
        kept.Dequeue()(null);
        if (!this.Alive()) return;
        bag.Show(EventPrize.Looks.Claimed);
        ShowButton();
    }

    /// <summary>
    /// The chest case may use reward without a check, since lines stay empty when it is null. Kinds
    /// not listed count as units, with the line's id as key.
    /// </summary>
    private Reward RewardOf(Prize line) => line.Kind switch
    {
        Prize.Kinds.Coins => new Reward { Soft = line.Amount },
        Prize.Kinds.Gems => new Reward { Hard = line.Amount },
        Prize.Kinds.Chest => reward!.ChestReward ?? new Reward(),
        Prize.Kinds.Gear => new Reward { OstrelGear = [line.Id] },
        _ => new Reward { Units = { [line.Id] = line.Amount } },
    };

    private string? ChestOf(Prize line) => line.Kind == Prize.Kinds.Chest ? Context.User.Data.SlotChests.GetValueOrDefault(line.Id)?.ChestType : null;

    /// <summary>
    /// Tests the same condition as Claim, so the button reads OK exactly when the next press closes
    /// the window.
    /// </summary>
    private void ShowButton() => view.lblButton.Text = Text(lines.Count == 0 || kept is { Count: 0 } ? "STR_OK" : "STR_CLAIM_REWARD");

    /// <param name="Message">What the server tells.</param>
    /// <param name="OnClose">The player has taken everything and leaves.</param>
    public sealed record Result(EventResultMessage Message, Action? OnClose = null);
}

public sealed class EventFarewellView : UiComponent
{
    /// <summary>One thing to take home.</summary>
    public Template Bag { get; set; } = null!;

    public Label lblEventName = null!;
    public Label lblPosition = null!;
    public Label lblDescription = null!;
    public SceneObject winnerPanel = null!;
    public SceneObject loserPanel = null!;
    public SceneObject rewardsPanel = null!;
    public CButton BtnClaim = null!;
    public Label lblButton = null!;
}
