namespace Ostrel.Frame.Net;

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

/// <summary>A transfer that brought no reply. With <see cref="Reset"/> only a restart of the game helps.</summary>
public sealed class NetException(string textKey, int code, bool reset = false, Exception? inner = null) : Exception(textKey, inner)
{
    public const int NoConnection = 1;
    public const int UnreadableReply = 2;

    /// <summary>The text for the player.</summary>
    public string TextKey { get; } = textKey;

    public int Code { get; } = code;
    public bool Reset { get; } = reset;
}
