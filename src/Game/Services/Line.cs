namespace Ostrel.Game.Services;

/// <summary>How services reach the game's own server and others.</summary>
internal static class Line
{
    public static readonly HttpClient Http = new(new SocketsHttpHandler { UseProxy = false }) { Timeout = Timeout.InfiniteTimeSpan };

    /// <summary>Its address, as soon as it has started.</summary>
    public static async Task<string> OwnServer()
    {
        await Root.Setup.Server.Open();
        return Root.Setup.Server.Url;
    }
}
