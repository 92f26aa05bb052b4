using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Ostrel.Server.Tales;

/// <summary>
/// A short illustrated story in one language: a folder with its texts in <c>tale.json</c>, those of other languages in files such
/// as <c>German.json</c>, and a numbered drawing for each page.
/// </summary>
public sealed class Tale
{
    private static readonly JsonSerializerOptions Format = new(JsonSerializerDefaults.Web) { UnmappedMemberHandling = System.Text.Json.Serialization.JsonUnmappedMemberHandling.Disallow };

    private Tale(string id, string language, Texts texts, string[] drawings)
    {
        (Id, Language, Title, Story, Drawings) = (id, language, texts.Title, texts.Story, drawings);
        Document = new JsonObject
        {
            ["title"] = texts.Title,
            ["pages"] = new JsonArray([.. texts.Pages.Zip(drawings, static (page, drawing) => new JsonObject { ["line"] = page.Line, ["face"] = page.Face, ["picture"] = drawing })]),
        }.ToJsonString();

        // The poster is the part of a page that the tale names.
        var poster = drawings[texts.Poster.Page - 1];
        Poster = poster.Replace("viewBox=\"0 0 1280 720\"", $"viewBox=\"{texts.Poster.Part}\"", StringComparison.Ordinal);
        Edition = Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(Document + Poster)))[..8];
    }

    public string Id { get; }

    public string Language { get; }

    public string Title { get; }

    /// <summary>As it is read in the browser, a paragraph each.</summary>
    public IReadOnlyList<string> Story { get; }

    /// <summary>Of the pages.</summary>
    public IReadOnlyList<string> Drawings { get; }

    /// <summary>What the game shows: title, pages, drawings.</summary>
    public string Document { get; }

    public string Poster { get; }

    /// <summary>Stands in the addresses of its files: whoever has kept an older edition fetches the new one.</summary>
    public string Edition { get; }

    /// <param name="folder">Of the tale.</param>
    /// <param name="language">One that nobody has told it in hears it in English.</param>
    /// <exception cref="InvalidDataException">Something is missing; the message names the folder.</exception>
    public static Tale Read(string folder, string language)
    {
        try
        {
            var texts = JsonSerializer.Deserialize<Texts>(File.ReadAllBytes(Path.Combine(folder, "tale.json")), Format)!;
            var translation = Path.Combine(folder, $"{language}.json");
            if (File.Exists(translation)) texts = JsonSerializer.Deserialize<Translation>(File.ReadAllBytes(translation), Format)!.Of(texts);
            return new Tale(Path.GetFileName(folder), language, texts, [.. Enumerable.Range(1, texts.Pages.Count).Select(page => File.ReadAllText(Path.Combine(folder, $"{page}.svg")))]);
        }
        catch (Exception error) when (error is JsonException or IOException)
        {
            throw new InvalidDataException($"{folder}: {error.Message}", error);
        }
    }

    /// <param name="Title">Of the tale.</param>
    /// <param name="Poster">Which part of which page lures the reader.</param>
    /// <param name="Pages">In order.</param>
    /// <param name="Story">For the browser.</param>
    private sealed record Texts(string Title, PosterPart Poster, List<Page> Pages, List<string> Story);

    /// <summary>What another language tells anew.</summary>
    private sealed record Translation(string Title, List<string> Pages, List<string> Story)
    {
        public Texts Of(Texts original) => original with
        {
            Title = Title,
            Pages = [.. original.Pages.Zip(Pages, static (page, line) => page with { Line = line })],
            Story = Story,
        };
    }

    private sealed record PosterPart(int Page, string Part);

    private sealed record Page(string Line, string Face);
}
