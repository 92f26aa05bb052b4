namespace Ostrel.Game.Ui.Hud;

/// <summary>
/// Coins or gems: always what the player has, less what is still on its way to the counter. So it ends on the exact amount,
/// whatever comes, goes or gets lost meanwhile.
/// </summary>
/// <param name="read">The player's own amount.</param>
/// <param name="show">Writes it.</param>
public sealed class PurseCounter(Func<int> read, Action<int> show)
{
    private readonly List<Delivery> underway = [];

    /// <summary>Something flies towards it.</summary>
    public bool IsExpecting => underway.Exists(static delivery => delivery.IsThrown);

    /// <summary>Leaves out an amount that the player has just received, until he sees it arrive.</summary>
    public Delivery Expect(int amount)
    {
        var delivery = new Delivery(this, amount);
        underway.Add(delivery);
        Refresh();
        return delivery;
    }

    public void Refresh() => show(Math.Max(0, read() - underway.Sum(static delivery => delivery.Missing)));

    /// <summary>Nothing is awaited any more, except what still lies in a chest.</summary>
    public void Settle()
    {
        underway.RemoveAll(static delivery => delivery.IsThrown);
        Refresh();
    }

    /// <summary>One reward on its way.</summary>
    public sealed class Delivery
    {
        private readonly PurseCounter counter;
        private int pieces;

        internal Delivery(PurseCounter counter, int amount) => (this.counter, Missing) = (counter, amount);

        internal int Missing { get; private set; }

        internal bool IsThrown { get; private set; }

        /// <summary>It flies in so many pieces; without any it is there at once.</summary>
        public void Throw(int count)
        {
            (IsThrown, pieces) = (true, count);
            if (count == 0) End();
        }

        public void Arrive()
        {
            if (pieces == 0) return;
            Missing -= Missing / pieces;
            if (--pieces == 0) End();
            else counter.Refresh();
        }

        private void End()
        {
            counter.underway.Remove(this);
            counter.Refresh();
        }
    }
}
