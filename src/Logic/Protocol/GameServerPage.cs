namespace Ostrel.Logic.Protocol;

/// <summary>What a game server shows at "/", so that clients and people know that it is one.</summary>
public static class GameServerPage
{
    /// <summary>Where a game that is too old for its server leads its player.</summary>
    public const string ForOldGames = "/update";

    public const string Marker = "Ostrel game server";

    public const string Text = $"<!doctype html><title>{Marker}</title><p>Join with the game: --server and this address.";
}
