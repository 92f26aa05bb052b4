namespace Ostrel.Logic.Battle.Engine.Input;

/// <summary>
/// A side's hand and the cards that wait behind it. With random decks only the hand can be played, and a used card changes places
/// with the next one.
/// </summary>
public sealed class CardButtonSwitcher(IEnumerable<IBattleUiButtonModel> deck)
{
    private const int HandSize = 4;

    private readonly Queue<IBattleUiButtonModel> pending = new(deck.Skip(HandSize));

    /// <summary>Raised after a change with the card that now comes next, and the used one.</summary>
    public event Action<IBattleUiButtonModel, IBattleUiButtonModel>? OnNewPreview;

    /// <summary>The hand; a card's successor takes its place.</summary>
    public List<IBattleUiButtonModel> Visible { get; } = [.. deck.Take(HandSize)];

    /// <summary>The card that comes next, none when the deck fits into the hand.</summary>
    public IBattleUiButtonModel? Queued => pending.TryPeek(out var next) ? next : null;

    public bool IsVisible(int entity)
    {
        foreach (var button in Visible)
        {
            if (button.Entity == entity)
                return true;
        }
        return false;
    }

    public void UseUp(IBattleUiButtonModel used)
    {
        var slot = Visible.IndexOf(used);
        if (slot == -1 || pending.Count == 0)
            return;
        pending.Enqueue(used);
        Visible[slot] = pending.Dequeue();
        OnNewPreview?.Invoke(pending.Peek(), used);
    }

    /// <summary>Leaves the computer a smaller hand when few cards wait.</summary>
    public void TrimForAI()
    {
        var keep = Math.Min(pending.Count / 2 + 2, Visible.Count);
        foreach (var card in Visible.Skip(keep))
            pending.Enqueue(card);
        Visible.RemoveRange(keep, Visible.Count - keep);
    }
}
