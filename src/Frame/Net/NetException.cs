namespace Ostrel.Frame.Net;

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
