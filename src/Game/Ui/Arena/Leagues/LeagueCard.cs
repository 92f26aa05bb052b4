using Ostrel.Game.Ui.Cards;

namespace Ostrel.Game.Ui.Arena.Leagues;

/// <summary>A card that joins the players in a league or a chapter, with its name. Whoever shows it gives it back.</summary>
public static class LeagueCard
{
    private const float SmallestName = 15;

    /// <summary>A longer name is easier to read in two lines.</summary>
    private const float WidestLine = 200;

    public static CardController Make(UnitDefinition unit, bool locked, RectTransform place)
    {
        var card = BaseCardContentLoader.CreateCard(BaseCardContentLoader.LoadCardTemplate(), unit.Id);
        BaseCardContentLoader.FillCard(unit, card, locked);
        card.SetDraggable(false);
        card.View.ShowEnergyEgg(false);
        card.View.ShowLevel(true);
        var name = card.View.cardLevel;
        card.View.SetLevelText(TextUtils.GetUnitName(unit.Name, stars: 1));
        (name.SmallestSize, name.Wrap) = (SmallestName, name.PreferredWidth > WidestLine);
        card.View.SetParent(place);
        card.SelectAction = static card => card.ShowDetail(enemyUnit: true);
        return card;
    }
}
