using Ostrel.Logic.Player;

namespace Ostrel.Frame.Ui.Widgets;

/// <summary>A badge whose number depends on the time: it is counted anew every second.</summary>
public abstract class CountingBadge : NotificationIconBase
{
    private int shown;

    protected abstract int Count(IUser user);

    protected override void OnStart()
    {
        Recount();
        this.EverySecond(Recount);
    }

    private void Recount()
    {
        if (Root.User is { } user && Count(user) is var count && count != shown) Show(shown = count);
    }
}
