using System.Text.Json;
using System.Text.Json.Nodes;

namespace Ostrel.Frame.Core.DeepLinks;

/// <summary>What a link does; its parameters are still encoded.</summary>
public delegate void LinkCommand(IReadOnlyDictionary<string, string> parameters);

public interface IAppDeepLink
{
    /// <summary>Runs the command of a link such as "qmr://openshop?category=gems"; false for a link that is not the game's.</summary>
    bool LinkTo(string link);

    void AddCommand(string linkBase, LinkCommand command);
}

/// <summary>Links that open a place in the game or do something there.</summary>
public sealed class AppDeepLinker : IAppDeepLink
{
    public const string Scheme = "qmr";

    private readonly Dictionary<string, LinkCommand> commands = [];

    public bool LinkTo(string link)
    {
        var uri = new Uri(link);
        if (uri.Scheme != Scheme) return false;
        var parameters = GetUriParams(uri);
        if (commands.TryGetValue(link.Split('?')[0], out var command)) command(parameters);
        return true;
    }

    public void AddCommand(string linkBase, LinkCommand command) => commands.Add(linkBase, command);

    /// <summary>A social network packs the link that was meant into another one: what it asks for becomes a part of that.</summary>
    /// <exception cref="FormatException">The link, or the one in it, cannot be read.</exception>
    public static string ResolveApplink(string link)
    {
        var parameters = GetUriParams(new Uri(link));
        var target = parameters.Remove("target_url", out var url) ? url
            : parameters.Remove("al_applink_data", out var data) ? ReadTarget(Uri.UnescapeDataString(data))
            : null;
        if (target is null) return link;
        var asked = parameters.Concat(GetUriParams(new Uri(Uri.UnescapeDataString(target))));
        return $"{link.Split('?')[0]}?{string.Join('&', asked.Select(static parameter => $"{parameter.Key}={parameter.Value}"))}";
    }

    /// <summary>The parameters of a link, still encoded. A piece without "=" or a name given twice makes the link invalid.</summary>
    public static Dictionary<string, string> GetUriParams(Uri uri)
    {
        var parameters = new Dictionary<string, string>();
        if (uri.Query.Length <= 1) return parameters;
        foreach (var piece in uri.Query[1..].Split('&'))
        {
            var equals = piece.IndexOf('=');
            if (equals < 0) throw new FormatException($"\"{piece}\" in {uri} has no value.");
            if (!parameters.TryAdd(piece[..equals], piece[(equals + 1)..])) throw new FormatException($"\"{piece[..equals]}\" stands twice in {uri}.");
        }

        return parameters;
    }

    private static string? ReadTarget(string data)
    {
        try
        {
            return (string?)JsonNode.Parse(data)?["target_url"];
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException)
        {
            throw new FormatException($"{data} names no link.", error);
        }
    }
}
