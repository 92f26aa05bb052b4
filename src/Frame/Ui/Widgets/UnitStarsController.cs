using Ostrel.Engine.Templates;
using Ostrel.Engine.Ui;

namespace Ostrel.Frame.Ui.Widgets;

/// <summary>The stars of a card, in a row.</summary>
public sealed class UnitStarsController : BehaviourBase
{
    public Template StarRes { get; set; } = null!;

    /// <param name="count">How many are seen.</param>
    /// <param name="preferredWidth">Of new stars; -1 leaves them as they are.</param>
    public void AddStars(int count, float preferredWidth = -1)
    {
        for (var i = Object.Children.Count; i < count; i++)
        {
            var star = StarRes.Make(Object);
            if (preferredWidth >= 0) star.GetOrAdd<LayoutItem>().PreferredWidth = preferredWidth;
        }

        for (var i = 0; i < Object.Children.Count; i++) Object.Children[i].ActiveSelf = i < count;
    }

    public void HideStars() => AddStars(0);
}
