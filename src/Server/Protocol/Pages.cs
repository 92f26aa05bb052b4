using Ostrel.Server.Content;

namespace Ostrel.Server.Protocol;

/// <summary>What players see in the browser, from <c>content/Data/Server/Remote/Pages</c>.</summary>
internal sealed class Pages(string contentFolder, TextTables texts)
{
    public string Read(string name) => File.ReadAllText(Path.Combine(contentFolder, "Data", "Server", "Remote", "Pages", $"{name}.html"));

    /// <summary>In the first of these languages that there are texts in.</summary>
    public string Read(string name, IEnumerable<string> languages) => ReadIn(name, texts.Choose(languages));

    /// <param name="name">Of the page.</param>
    /// <param name="language">Such as "German".</param>
    public string ReadIn(string name, string language) => texts.Fill(Read(name), language);
}
