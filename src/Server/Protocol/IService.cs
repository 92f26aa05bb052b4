namespace Ostrel.Server.Protocol;

/// <summary>
/// A service beside the game, such as a store or a list of friends. It answers what is asked below its own path and keeps what it
/// must remember in tables of its own; the rules of the game know nothing of it.
/// </summary>
internal interface IService
{
    /// <summary>What its paths begin with, such as "/pennies/".</summary>
    string Prefix { get; }

    /// <exception cref="BadHttpRequestException">The asker is told its message.</exception>
    Task<Reply> Answer(Call call);
}
