using System.Text.Json;
using System.Xml;
using Ostrel.Engine.Graphics.Pictures;

namespace Ostrel.Game.Services.CrossPromo;

/// <summary>A story of a few pages, each a drawing with a line.</summary>
/// <param name="Title">Of the story.</param>
/// <param name="Pages">In order.</param>
public sealed record Tale(string Title, IReadOnlyList<TalePage> Pages)
{
    public const int MostPages = 5;

    /// <summary>The story in a file that came from a queue; null when it is none.</summary>
    public static Tale? Read(string path)
    {
        try
        {
            var tale = JsonSerializer.Deserialize<Tale>(File.ReadAllText(path), QueueJson.Format);
            if (tale is { Title: not null, Pages.Count: > 0 and <= MostPages } && tale.Pages.All(static page => page is { Line: not null, Picture: not null })) return tale;
            Log.Error($"{path} is no tale.");
        }
        catch (Exception error) when (error is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Error($"The tale {path} cannot be read: {error.Message}");
        }

        return null;
    }

    /// <summary>Whether a file that came from a queue holds a story, or a drawing that leads to one.</summary>
    public static bool CanBeShown(string path)
    {
        try
        {
            var text = File.ReadAllText(path);
            if (!text.StartsWith('<')) return Read(path) is not null;
            ForeignSketch.Check(text);
            return true;
        }
        catch (Exception error) when (error is XmlException or FormatException or IOException or UnauthorizedAccessException)
        {
            Log.Error($"The picture {path} cannot be shown: {error.Message}");
            return false;
        }
    }
}

/// <param name="Line">Below the picture.</param>
/// <param name="Face">Of who tells it: a drawing of the narrator.</param>
/// <param name="Picture">The drawing itself.</param>
public sealed record TalePage(string Line, string? Face, string Picture);
