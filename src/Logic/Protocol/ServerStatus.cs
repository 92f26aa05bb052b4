namespace Ostrel.Logic.Protocol;

/// <summary>The statuses with which a game server says why it gives no reply.</summary>
public static class ServerStatus
{
    public const int WrongKey = 403;
    public const int Failure = 500;

    /// <summary>Nothing can be saved any more.</summary>
    public const int NoRoom = 507;

    public const int UnknownPlayer = 900;

    /// <summary>The client is too old; with the second one the message about it stays.</summary>
    public const int OldClient = 903;
    public const int OldVersion = 904;
}
