namespace Ostrel.Logic.Battle.Engine.Setup;

/// <summary>Cards that a computer opponent likes to play in a row, each step as a keyword mask.</summary>
public sealed class AIKeywordPattern
{
    public float Priority { get; init; }

    public required List<int> KeywordMasks { get; init; }

    /// <summary>Starts with full energy only.</summary>
    public bool WaitForFull { get; init; }

    /// <summary>May open a battle.</summary>
    public bool Opening { get; init; }
}

/// <summary>Turns keyword names into the bits of <see cref="UnitStats.KeywordMask"/>. A mask has room for the unit types and 27 more.</summary>
public sealed class KeywordDecoder
{
    private static readonly string[] UnitClasses = ["Tank", "Ranger", "Fighter", "Wildcard", "Spell"];

    private readonly DbDictionary<string, int> keywordMap = [];

    public KeywordDecoder(IData data)
    {
        foreach (var keyword in UnitClasses.Concat(data.Keywords.Keys))
            keywordMap.TryAdd(keyword, 1 << keywordMap.Count);
        Patterns = data.KeywordSequences.ConvertAll(sequence => new AIKeywordPattern
        {
            Priority = sequence.Priority,
            WaitForFull = sequence.WaitForFull,
            Opening = sequence.Opening,
            KeywordMasks = sequence.Keywords.ConvertAll(keyword => keywordMap[keyword]),
        });
    }

    public List<AIKeywordPattern> Patterns { get; }

    public int DecodeKeywords(List<string> keywords) => keywords.Aggregate(0, (mask, keyword) => mask | keywordMap[keyword]);
}
