using System.Collections.Concurrent;
using System.Globalization;
using System.Net;
using System.Text;
using System.Text.Json.Nodes;
using Ostrel.Logic.Definitions.Document;
using Ostrel.Server.Content;
using Ostrel.Server.Protocol;

namespace Ostrel.Server.Tales;

/// <summary>All tales: what the game downloads of them, their pages in the browser, and how often they were seen.</summary>
internal sealed class TaleShelf : IService
{
    public const string Folder = "/Tales/";

    private readonly string[] folders;

    /// <summary>Tales that would give the game's story away: it tells them in its own time, and only it leads to them.</summary>
    private readonly HashSet<string> secrets;
    private readonly ConcurrentDictionary<string, Tale[]> told = new();
    private readonly TextTables texts;
    private readonly Pages pages;
    private readonly TimeProvider clock;
    private readonly Func<string, string>? draw;
    private readonly ConcurrentDictionary<string, int> counts = new();

    /// <param name="contentFolder">Has the tales.</param>
    /// <param name="texts">Those of the pages.</param>
    /// <param name="pages">Has the one on which they are read.</param>
    /// <param name="clock">Tells the day.</param>
    /// <param name="draw">Turns a drawing into one that browsers show.</param>
    /// <exception cref="InvalidDataException">A tale is incomplete.</exception>
    public TaleShelf(string contentFolder, TextTables texts, Pages pages, TimeProvider clock, Func<string, string>? draw = null)
    {
        (this.texts, this.pages, this.clock, this.draw) = (texts, pages, clock, draw);
        var folder = Path.Combine(contentFolder, "Data", "Server", "Tales");
        folders = Directory.Exists(folder) ? [.. Directory.GetDirectories(folder).Order(StringComparer.Ordinal)] : [];
        In(TextFolder.Complete);
        var services = Path.Combine(contentFolder, "Data", "Services", "config.json");
        secrets = File.Exists(services) && JsonNode.Parse(File.ReadAllText(services))?["CrossPromo"]?["toldAfter"] is JsonObject toldAfter ? [.. toldAfter.Select(static tale => tale.Key)] : [];
    }

    public string Prefix => "/Tales";

    /// <summary>Each hour begins with another one, so that a short visit does too, and so does the same hour of the next day.</summary>
    /// <param name="language">"German"; English if there is no such language.</param>
    public IEnumerable<Tale> Row(string? language)
    {
        const int dailyStep = 5;
        var tales = In(language);
        var now = clock.GetUtcNow().ToUnixTimeSeconds();
        var first = tales.Length == 0 ? 0 : (int)((now / 3600 + now / 86400 * dailyStep) % tales.Length);
        return [.. tales[first..], .. tales[..first]];
    }

    /// <summary>The address of a file of the tale: ".json" is what the game tells, ".svg" the poster.</summary>
    public static string AddressOf(Tale tale, string ending) => $"{Folder}{tale.Id}{ending}?lang={tale.Language}&edition={tale.Edition}";

    /// <summary>Where the browser reads it.</summary>
    public static string PageOf(Tale tale) => $"{Folder}{tale.Id}?lang={tale.Language}";

    /// <summary>Somebody has seen a tale, or pressed it. Those of unknown tales do not count.</summary>
    public void Count(string tale)
    {
        if (Array.Exists(folders, folder => Path.GetFileName(folder) == tale)) counts.AddOrUpdate(tale, 1, static (_, count) => count + 1);
    }

    /// <param name="call">
    /// "" for all tales, where those after "?heard=" are pale and clicks count, "one-curtain" for the page of one, with ".json" or
    /// ".svg" for what the game shows, "one-curtain/poster" and "one-curtain/1" for the page's pictures.
    /// </param>
    public Task<Reply> Answer(Call call)
    {
        var path = call.Path.Trim('/');
        var tales = In(call["lang"] ?? texts.Choose(call.Languages));
        if (call["count"] is null) return Task.FromResult(Read(path, tales, call["heard"]?.Split(',')));
        var id = Path.GetFileNameWithoutExtension(path);
        if (!call.IsShy) Count(id);
        return Task.FromResult(Reply.Text("") with { Elsewhere = call["redirect"] == "true" && Array.Find(tales, tale => tale.Id == id) is { } pressed ? PageOf(pressed) : null });
    }

    private Tale[] In(string? language)
    {
        if (texts.Find(language ?? "") is null) language = TextFolder.Complete;
        return told.GetOrAdd(language!, _ => [.. folders.Select(folder => Tale.Read(folder, language!))]);
    }

    private Reply Read(string path, Tale[] tales, string[]? heard)
    {
        var language = tales.FirstOrDefault()?.Language ?? TextFolder.Complete;
        if (path.Length == 0) return ShowAll(tales.Where(tale => !secrets.Contains(tale.Id)), language, heard);
        if (path.Split('/') is [var owner, var picture]) return Drawing(Draw(Array.Find(tales, tale => tale.Id == owner), picture));
        var found = Array.Find(tales, tale => tale.Id == Path.GetFileNameWithoutExtension(path)) ?? throw new BadHttpRequestException("Nobody tells this tale.", StatusCodes.Status404NotFound);
        return Path.GetExtension(path) switch
        {
            ".json" => Reply.Json(Encoding.UTF8.GetBytes(found.Document)),
            ".svg" => Drawing(found.Poster),
            _ => Show(found.Title, $"""
                {Picture(found, "1")}
                {string.Concat(found.Story.Select(static paragraph => $"<p>{Text(paragraph)}</p>"))}
                {Picture(found, $"{found.Drawings.Count}")}
                <p class="more"><a href="{Folder}?lang={language}">{Text(texts.Find("STR_TALES_PAGE_ALL", language) ?? "")}</a></p>
                """, language),
        };
    }

    private Reply ShowAll(IEnumerable<Tale> tales, string language, string[]? heard)
    {
        // Only a player who may be known comes with what he has heard.
        var count = heard is null ? "" : "&amp;count=click&amp;redirect=true";
        var links = tales.Select(tale =>
        {
            var look = heard?.Contains(tale.Id) == true ? " class=\"heard\"" : "";
            return $"<a href=\"{PageOf(tale)}{count}\"{look}>{Picture(tale, "poster")}{Text(tale.Title)}{Liked(tale)}</a>";
        });
        return Show(texts.Find("STR_TALES_PAGE", language) ?? "", $"<div class=\"shelf\">{string.Concat(links)}</div>", language);
    }

    /// <summary>How often it was seen since the server began.</summary>
    private string Liked(Tale tale) => counts.TryGetValue(tale.Id, out var count) ? $"<small>♥ {count}</small>" : "";

    private string Picture(Tale tale, string name) => draw is null ? "" : $"<img src=\"{AddressOf(tale, $"/{name}")}\" alt=\"\">";

    private string Draw(Tale? tale, string name)
    {
        var drawing = name == "poster" ? tale?.Poster : int.TryParse(name, NumberStyles.None, CultureInfo.InvariantCulture, out var page) ? tale?.Drawings.ElementAtOrDefault(page - 1) : null;
        return draw is null || drawing is null ? throw new BadHttpRequestException("There is no such picture.", StatusCodes.Status404NotFound) : draw(drawing);
    }

    private static string Text(string text) => WebUtility.HtmlEncode(text);

    private static Reply Drawing(string drawing) => new("image/svg+xml", Encoding.UTF8.GetBytes(drawing));

    private Reply Show(string title, string body, string language) => Reply.Page(
        pages.ReadIn("tales", language).Replace("{*title*}", Text(title), StringComparison.Ordinal).Replace("{*body*}", body, StringComparison.Ordinal));
}
