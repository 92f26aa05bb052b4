namespace Ostrel.Game.Ui.Cards;

/// <summary>Chooses what a list of cards shows.</summary>
public static class CardFilter
{
    public abstract class BaseCardFilter
    {
        public abstract bool IsFullFilled(UnitDefinition card);
    }

    /// <summary>Cards of these classes; without any, all cards.</summary>
    public sealed class ClassTypeFilter(params IReadOnlyCollection<string> classes) : BaseCardFilter
    {
        public override bool IsFullFilled(UnitDefinition card) => classes.Count == 0 || classes.Contains(card.UnitType);
    }
}
