using System.Text;

namespace Ostrel.Balance;

/// <summary>Keeps what a report prints, so that the next change of a card can be held against it.</summary>
internal sealed class Measured : TextWriter
{
    private static readonly string[] Reports = ["cards", "pairs", "sides", "ways", "missions", "events", "arena", "month"];

    private readonly TextWriter screen = Console.Out;
    private readonly StringBuilder text = new();
    private readonly string file;

    private Measured(string report)
    {
        file = Path.GetFullPath($"bench/Balance/Measured/{report}.md");
        Console.SetOut(this);
    }

    public override Encoding Encoding => Encoding.UTF8;

    /// <summary>Only a report with its usual numbers can be compared with the last one.</summary>
    public static Measured? Begin(string[] args) => args is [var report] && Reports.Contains(report) ? new Measured(report) : null;

    public override void Write(char value)
    {
        screen.Write(value);
        text.Append(value);
    }

    /// <summary>Whoever stops it half way leaves the old page as it was.</summary>
    public void Keep()
    {
        Console.SetOut(screen);
        File.WriteAllText(file, $"`bench/Balance -- {Path.GetFileNameWithoutExtension(file)}` says:\n\n{text}");
    }
}
