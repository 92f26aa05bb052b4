namespace Ostrel.Server.Content;

/// <summary>
/// What made-up players say in their clans: keys of texts, by occasion. A line may hold "{*name*}", the player they mean, who
/// has "{*trophies*}", and "{*count*}", what the clan has done for its chest.
/// </summary>
public sealed class Talk(TextTables texts)
{
    private const string Hears = "STR_TALK_HEARS_";

    private string[] Listening => field ??= texts.KeysOf(Hears);

    public string[] Greetings => field ??= texts.KeysOf("STR_TALK_GREETINGS_");
    public string[] Thanks => field ??= texts.KeysOf("STR_TALK_THANKS_");
    public string[] SmallTalk => field ??= texts.KeysOf("STR_TALK_SMALL_TALK_");
    public string[] Morning => field ??= texts.KeysOf("STR_TALK_MORNING_");
    public string[] GoodNight => field ??= texts.KeysOf("STR_TALK_GOOD_NIGHT_");
    public string[] Chest => field ??= texts.KeysOf("STR_TALK_CHEST_");
    public string[] Climbing => field ??= texts.KeysOf("STR_TALK_CLIMBING_");

    /// <summary>What fits to what a player has said in his language: the longest word that somebody listens for decides.</summary>
    public string[] AnswersTo(string said, string language)
    {
        var heard = Listening
            .SelectMany(key => texts.Find(key, language)!.Split('|'), static (key, word) => (Topic: key[Hears.Length..], Word: word))
            .Where(entry => IsIn(said + " ", entry.Word))
            .OrderByDescending(static entry => entry.Word.Length)
            .FirstOrDefault();

        // The last answers fit everything.
        return texts.KeysOf($"STR_TALK_ANSWER_{heard.Topic ?? $"{Listening.Length + 1}"}_");
    }

    /// <summary>Words count from their beginning. Chinese and Japanese have no gaps between them.</summary>
    private static bool IsIn(string said, string word)
    {
        var standsAnywhere = !char.IsLetter(word[0]) || word[0] is >= '\u2E80' and not (>= '\uAC00' and <= '\uD7A3');
        for (var at = -1; (at = said.IndexOf(word, at + 1, StringComparison.OrdinalIgnoreCase)) >= 0;)
        {
            if (standsAnywhere || at == 0 || !char.IsLetter(said[at - 1])) return true;
        }

        return false;
    }
}
