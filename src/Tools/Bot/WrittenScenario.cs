/*
 * Turns a text file into a script for the bot. Read cleans the lines and hands each to ReadStep,
 * which checks it at once and returns a function that makes the commands later, when the bot gets
 * there. Behind "if" or "maybe" stands another step, which ReadStep reads by calling itself.
 */
using System.Globalization;

namespace Ostrel.Tools.Bot;

/// <summary>A scenario that a tester has written into a file, a step in each line; docs/tools.md lists the steps.</summary>
public static class WrittenScenario
{
    /// <summary>Null when there is no such file.</summary>
    /// <exception cref="FormatException">A line is no step.</exception>
    public static Func<TestBot, IEnumerable<Command>>? Read(string file)
    {
        if (!file.EndsWith(".txt", StringComparison.Ordinal) || !File.Exists(file)) return null;
        // ToList reads every line now, so a wrong one throws before anything is played.
        var steps = File.ReadLines(file).Select(static line => line.Split('#')[0].Trim()).Where(static line => line.Length > 0).Select(ReadStep).ToList();
        return bot => steps.SelectMany(step => step(bot));
    }

    private static Func<TestBot, IEnumerable<Command>> ReadStep(string line)
    {
        // Three parts at most: "write Name John Smith" keeps "John Smith" whole, while "open Big
        // Shop" has a part too many and throws.
        switch (line.Split(' ', 3))
        {
            case ["open", var section]: return bot => [bot.Open(section)];
            case ["press", var button]: return bot => [bot.Press(button)];
            case ["write", var field, var text]: return bot => [bot.WriteToInputField(field, text)];
            case ["wait", var window]: return _ => [TestBot.WaitForWindow(window)];
            case ["pause", var seconds] when int.TryParse(seconds, NumberStyles.None, CultureInfo.InvariantCulture, out var time): return bot => [bot.Pause(time)];
            case ["close"]: return static bot => [bot.CloseWindows()];
            case ["play", var name] when Scenarios.All.TryGetValue(name, out var script): return script;
            case ["if", var name, var step]:
                var then = ReadStep(step);
                return bot => TestBot.ExistsWindow(name) || bot.IsButtonActive(name) ? then(bot) : [];
            case ["maybe", var percent, var step] when int.TryParse(percent, NumberStyles.None, CultureInfo.InvariantCulture, out var chance):
                var perhaps = ReadStep(step);
                // Next gives 0 to 99, so with 30 the numbers 0 to 29 play the step.
                return bot => Random.Shared.Next(100) < chance ? perhaps(bot) : [];
            default: throw new FormatException($"\"{line}\" is no step of a test.");
        }
    }
}
