using System.Globalization;

namespace Ostrel.Frame.Resources.Bundles;

/// <summary>Which sets of bundles fit which build of the game: a line "734-12,13" for each build.</summary>
public sealed class VersionCompatibility
{
    public const string FileName = "VersionCompatibility.txt";

    private const string Failure = "ABManager.DownloadAssetBundleVersionsList() couldn't parse ";

    private static readonly BaseLog Log = Logging.Get("assetBundleManager");

    private readonly Dictionary<int, List<int>> codes = [];

    /// <returns>What is wrong with the text, or null. The lines before that count.</returns>
    public string? Load(string text)
    {
        foreach (var line in text.Split('\n'))
        {
            var parts = line.Split('-');
            if (!TryParse(parts[0], out var appCode)) return Fail($"{Failure}app code from {text}");
            var found = new List<int>();
            foreach (var item in parts.Length > 1 ? parts[1].Split(',') : [""])
            {
                if (!TryParse(item, out var code)) return Fail($"{Failure}ab codes from {text} on line {line}");
                found.Add(code);
            }

            if (!codes.TryAdd(appCode, found)) return $"App Code included twice {appCode}";
        }

        return null;
    }

    /// <summary>The newest set for this build, or null.</summary>
    public int? GetAssetBundleCodeFor(int appCode) => codes.TryGetValue(appCode, out var found) ? found.Max() : null;

    private static bool TryParse(string text, out int number) => int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out number);

    private static string Fail(string message)
    {
        Log.Error(message);
        return message;
    }
}
