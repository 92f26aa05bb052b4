using Ostrel.Game.Ui.Cards;

namespace Ostrel.Game.Ui.Arena.Leagues;

/// <summary>The card that waits at the end of a league, and how many of it.</summary>
public sealed class LeagueRewardController : UiComponent
{
    private CardController? rewardCard;

    public RectTransform rewardCardContainer = null!;
    public Label rewardCardCounter = null!;

    /// <summary>Some leagues give none.</summary>
    public void Init((string? Card, string? Amount) reward)
    {
        Reset();
        Object.ActiveSelf = !string.IsNullOrEmpty(reward.Card);
        if (!Object.ActiveSelf) return;
        rewardCard = LeagueCard.Make(Root.User.Data.Units[reward.Card!], locked: false, rewardCardContainer);
        rewardCardCounter.Text = $"x{reward.Amount}";
    }

    /// <summary>Gives the card back, so that other screens can use it.</summary>
    public void Reset()
    {
        if (rewardCard.Alive()) Root.Instance.Res.DestroySceneObject(rewardCard.Object);
        rewardCard = null;
    }

    protected override void OnDestroyed()
    {
        if (!Root.IsQuitting) Reset();
    }
}
