using System.Globalization;

namespace Ostrel.Tools.Bot;

/// <summary>A script that the bot plays: a number of times, or as often as fits into a time.</summary>
/// <param name="Name">Under which it is started and reported.</param>
/// <param name="Script">What the player does.</param>
public sealed record TestScenario(string Name, Func<TestBot, IEnumerable<Command>> Script)
{
    public int Loops { get; init; } = 1;

    /// <summary>Seconds; 0 counts loops.</summary>
    public double Time { get; init; }

    /// <summary>"arena", "campaign:3" for three times, "random:60s" for a minute, "steps.txt" for what stands in that file. Null when there is no such scenario.</summary>
    public static TestScenario? Read(string text)
    {
        // The first colon of "C:\steps.txt:3" belongs to the drive.
        var colon = text.LastIndexOf(':');
        var (name, amount) = colon > 1 ? (text[..colon], text[(colon + 1)..]) : (text, "1");
        if ((Scenarios.All.GetValueOrDefault(name) ?? WrittenScenario.Read(name)) is not { } script || !int.TryParse(amount.TrimEnd('s'), NumberStyles.None, CultureInfo.InvariantCulture, out var number)) return null;
        var scenario = new TestScenario(name, script);
        return amount.EndsWith('s') ? scenario with { Time = number } : scenario with { Loops = number };
    }

    /// <param name="loops">Times that the script has been played to its end.</param>
    /// <param name="seconds">Since the scenario began.</param>
    public float Progress(int loops, double seconds) => (float)Math.Min(1, Time > 0 ? seconds / Time : Loops > 0 ? loops / (double)Loops : 1);
}
