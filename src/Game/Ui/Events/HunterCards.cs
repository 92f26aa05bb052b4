using Ostrel.Engine.Templates;
using Ostrel.Game.Ui.Cards;
using Ostrel.Game.Ui.Events.Prizes;

namespace Ostrel.Game.Ui.Events;

/// <summary>The heroes who score in a hunt until its next prize; those in the player's team bear a mark, and a press leads there.</summary>
public sealed class HunterCards : UiComponent, IEventPart
{
    /// <summary>So many are shown in full size, more of them smaller.</summary>
    private const float MostCards = 2;

    /// <summary>A place for one card, with its "CardChecker".</summary>
    public Template Card { get; set; } = null!;

    public void Show(EventModel model)
    {
        Transform.ClearNow();
        var user = Root.User;
        var hunters = model.Data.GetTierInForce(model.Active.RewardTierClaimed)?.GetHunterIds() ?? [];
        var scale = MathF.Min(1, MostCards / hunters.Count);
        Transform.LocalScale = new Vector3(scale, scale, 1);
        foreach (var hunter in hunters.Where(user.Data.Units.ContainsKey))
        {
            var place = Card.Make(Object);
            place.Get<PrizePicture>()!.Show(new Prize(Prize.Kinds.Card, 1, hunter));
            place.InChildren<CardController>()!.SelectAction = _ => TeamErrand.Begin(card: hunter);
            place.FindDeep("lblName")!.Get<Label>()!.Text = TextUtils.GetUnitName(user.Data.Units[hunter].Name, 1, Root.Instance.Text);
            place.FindDeep("CardChecker")!.ActiveSelf = user.GetTeam(user.Teams.CurrentTeam).Exists(card => card?.Id == hunter);
        }
    }
}
