using Ostrel.Logic.Definitions.Document;

namespace Ostrel.Server.Content;

/// <summary>Everything that is the same for all players: the definitions and what only the server knows beside them.</summary>
/// <param name="Document">The definitions as clients download them.</param>
public sealed record World(Data Data, string Document, ServerContent Content, TextTables Texts)
{
    public static World Load(string contentFolder)
    {
        var content = Task.Run(() => ServerContent.Load(contentFolder));
        var document = WorldFolder.Join(WorldFolder.In(contentFolder));
        return new World(JSONDataFactory.Load(document), document, content.GetAwaiter().GetResult(), new TextTables(contentFolder));
    }

    /// <summary>How much faster than the clock battles may run.</summary>
    public int BattleSpeed { get; init; } = 1;

    public Talk Talk { get; } = new(Texts);

    public string MainArena { get; } =
        Content.Flags.GetValueOrDefault(Experimentation.TrophyArena) ? Globals.TROPHY_ARENA : Globals.FIRST_ARENA;
}
