using Ostrel.Engine.Animation.Tweens;
using Ostrel.Game.Ui.Events.Prizes;

namespace Ostrel.Game.Ui.Events.Loot;

/// <summary>
/// Hops from one thing to the next until the server has said which one is won, then slower, and sits down on it. Who has
/// only one thing left is not kept waiting.
/// </summary>
/// <param name="things">Those that can still be won.</param>
/// <param name="clock">Measures the hops.</param>
public sealed class LootChoice(IReadOnlyList<EventPrize> things, Clock clock)
{
    public const float SelectingDelay = 0.2f;
    public const float MinSelectingDuration = 3;
    public const float FinalRewardSlowdown = 0.15f;
    public const int FinalRewardCount = 3;
    private const float DurationForOne = 1;

    private EventPrize? chosen;

    /// <param name="answer">What is won, once it is known.</param>
    /// <param name="isLost">There will be no answer.</param>
    public IEnumerator<Wait> Run(Func<EventPrize?> answer, Func<bool> isLost)
    {
        var end = clock.Time + (things.Count > 1 ? MinSelectingDuration : DurationForOne);
        while (!isLost() && (answer() is null || clock.Time < end))
        {
            Hop();
            yield return Wait.Seconds(SelectingDelay);
        }

        for (var hop = 0; !isLost() && things.Count > 1 && hop <= FinalRewardCount + 1; hop++)
        {
            Hop();
            yield return Wait.Seconds(SelectingDelay + hop * FinalRewardSlowdown);
        }

        Choose(isLost() ? null : answer());
    }

    private void Hop()
    {
        var others = things.Where(thing => thing != chosen).ToList();
        if (others.Count > 0) Choose(others[Random.Shared.Next(others.Count)]);
    }

    private void Choose(EventPrize? thing)
    {
        chosen?.Show(EventPrize.Looks.ToCome);
        chosen = thing;
        if (thing is null) return;
        thing.Show(EventPrize.Looks.Next);
        thing.Transform.LocalScale = new Vector3(1.08f, 0.9f, 1);
        thing.Object.ScaleTo(Vector3.One, SelectingDelay * 0.9f).Ease(Eases.OutBack);
        Root.Instance.Sound.PlaySfx("MapUnlock");
    }
}
