using Ostrel.Engine.Templates;

namespace Ostrel.Game.Ui.Events.Prizes;

/// <summary>What is worth coming for: the last prizes of an event, which are the best ones.</summary>
public sealed class BestPrizes : UiComponent, IEventPart
{
    private const int Count = 3;

    /// <summary>One prize, with a <see cref="PrizePicture"/>.</summary>
    public Template Prize { get; set; } = null!;

    public void Show(EventModel model)
    {
        Transform.ClearNow();
        foreach (var prize in (model.Data.RewardTiers ?? []).Select(tier => Prizes.Prize.Of(model.GetPrize(tier))).OfType<Prize>().TakeLast(Count)) Prize.Make(Object).Get<PrizePicture>()!.Show(prize);
    }
}
