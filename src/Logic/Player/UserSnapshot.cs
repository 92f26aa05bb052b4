namespace Ostrel.Logic.Player;

/// <summary>The player as it was before a request that can give cards.</summary>
public sealed class UserStatusData
{
    public List<string> OwnedUnits { get; set; } = [];
    public int PlayerLevel { get; set; }

    public static UserStatusData Of(IUser user) => new() { PlayerLevel = user.Level, OwnedUnits = [.. user.Cards.Keys] };

    /// <summary>As he is, without the cards that the server's last reply has brought.</summary>
    public static UserStatusData BeforeLastReply(IUser user) =>
        new() { PlayerLevel = user.Level, OwnedUnits = [.. user.Cards.Keys.Except(user.Teams.JustReceived)] };
}

/// <summary>Takes the snapshot before such a request and gives it to the screen that shows what came.</summary>
public sealed class UserSnapshot(IPersistentData handOver, IUser user)
{
    public const string Key = "PlayerStatusData";

    public UserStatusData CreateData() => new() { PlayerLevel = user.Level, OwnedUnits = [.. user.Cards.Keys] };

    public void Save() => handOver.PushData(Key, CreateData(), overwrite: true);

    /// <summary>The saved snapshot, once; without one the player as it is now.</summary>
    public UserStatusData GetUserData() => handOver.PopData(Key) as UserStatusData ?? CreateData();
}
