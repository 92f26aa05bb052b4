using Ostrel.Game.Ui.Cards;
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Ui.Arena.Leagues;

/// <summary>The card that waits at the end of a league, and how many of it.</summary>
public sealed class LeagueRewardController : UiComponent
{
    private CardController? rewardCard;

    public RectTransform rewardCardContainer = null!;
    public Label rewardCardCounter = null!;

    /// <summary>Some leagues give none.</summary>
    public void Init(LeagueDefinition league)
    {
        Reset();
        Object.ActiveSelf = !string.IsNullOrEmpty(league.LeagueVictoryCard);
        if (!Object.ActiveSelf) return;
        rewardCard = LeagueCard.Make(Root.User.Data.Units[league.LeagueVictoryCard!], locked: false, rewardCardContainer);
        rewardCardCounter.Text = $"x{league.LeagueVictoryCardAmount}";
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
