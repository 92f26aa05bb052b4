using Ostrel.Logic.Player;

namespace Ostrel.Frame.Core;

/// <summary>Tells the screens that a change of the team is still on its way to the server.</summary>
public sealed class PublicHandler(Func<IUser?> user)
{
    public bool IsWaitingForTeamUpdate { get; set; }

    /// <summary>The server has answered.</summary>
    public void OnTeamUpdate()
    {
        IsWaitingForTeamUpdate = false;
        user()?.Events.FireTeamUpdated();
    }
}
