/*
 * Checks the sound names and files that code, prefabs and scenes mention against the sound tables
 * and the content folder, in both directions. The static fields are filled once, in the order they
 * stand, and later ones are computed from earlier ones, so moving one up can leave it reading a
 * null. The first test collects requests without a sound, the second sounds without a request, and
 * both compare names through IsAskedForBy.
 */
using System.Text.RegularExpressions;
using System.Xml.Linq;
using Ostrel.Game.Tests.Ui;

namespace Ostrel.Game.Tests.Resources;

/// <summary>Nothing asks for a sound that there is not, and no sound lies about that nobody ever hears.</summary>
public partial class SoundListTests
{
    private const string Folder = "Sounds/";

    private static readonly ContentFolder Content = ContentFolder.OfProgram;

    private static readonly string Code = SourceCode.In("");

    private static readonly XElement[] Tables = Read("Prefabs/Snd");

    /// <summary>The names and files of all tables.</summary>
    private static readonly (string Name, string File)[] Named =
        [.. Tables.Where(static line => line.Attribute("clip") is not null).Select(static line => (line.Attribute("name")!.Value, line.Attribute("clip")!.Value))];

    private static readonly XElement[] Templates = [.. Read("Prefabs").Concat(Read("Scenes")).Except(Tables)];

    private static readonly XAttribute[] Values = [.. Templates.SelectMany(static part => part.Attributes())];

    /// <summary>Every file that a table or a template names.</summary>
    private static readonly HashSet<string> Files =
        [.. Named.Select(static sound => sound.File), .. Values.SelectMany(static value => value.Value.Split(' ')).Where(static word => word.StartsWith(Folder, StringComparison.Ordinal)).SelectMany(Fill)];

    [Fact]
    public void Whatever_is_asked_for_exists()
    {
        // The length check holds for all four attributes, as the "or" pattern binds tighter than
        // the &&. An empty attribute asks for nothing.
        var asked = Asking().Matches(Code).Select(static call => call.Groups[1].Value)
            .Concat(Values.Where(static value => value.Name.LocalName is "clickSound" or "takenSound" or "greeting" or "music" && value.Value.Length > 0).Select(static value => value.Value));
        string[] missing =
        [
            .. asked.Distinct().Where(static wanted => !Array.Exists(Named, sound => IsAskedForBy(sound.Name, wanted))),
            .. Files.Where(static file => !Content.Exists(file + ".json")),
        ];
        Assert.Empty(missing);
    }

    [Fact]
    public void Whatever_exists_is_played()
    {
        // Any literal that begins with a word counts here, not just arguments of the play methods,
        // so a name that reaches them through a variable is found too.
        HashSet<string> words = [.. Literal().Matches(Code).Select(static word => word.Groups[1].Value), .. Values.Select(static value => value.Value)];
        var battles = TestPlayer.World.Missions.Keys;
        var scores = string.Concat(Content.List("Sounds/Music", ".json").Select(Content.ReadText));
        // The added underscores keep a match to whole parts of a mission's name: "l01_t01" is
        // heard in "l01_t01_pve02", but "l01_t0" is not. Files holds paths without extension, so
        // it is cut off before the lookup. An instrument is used only if a score has its name
        // after "voice": with exactly one space between.
        string[] unheard =
        [
            .. Named.Select(static sound => sound.Name).Where(name => !words.Any(word => IsAskedForBy(name, word)) && !battles.Any(battle => $"{battle}_".StartsWith(name + "_", StringComparison.Ordinal))),
            .. Content.List("Sounds/Effects", ".json").Concat(Content.List("Sounds/Music", ".json")).Where(static path => !Files.Contains(Path.ChangeExtension(path, null))),
            .. Content.List("Sounds/Instruments", ".json").Where(path => !scores.Contains($"\"voice\": \"{Path.GetFileNameWithoutExtension(path)}\"", StringComparison.Ordinal)),
        ];
        Assert.Empty(unheard);
    }

    private static XElement[] Read(string folder) => [.. Content.List(folder, ".xml").SelectMany(static path => XDocument.Parse(Content.ReadText(path)!).Descendants())];

    /// <summary>By its name, by that of its numbered siblings, or by a beginning such as "taunt_{" that the code completes.</summary>
    private static bool IsAskedForBy(string name, string word) =>
        word == name || word == name.TrimEnd('1', '2', '3') || (word.EndsWith('{') && word.Length > 4 && name.StartsWith(word[..^1], StringComparison.Ordinal));

    /// <summary>"Sounds/Effects/{land}" is one file for each value that templates give to "land".</summary>
    private static IEnumerable<string> Fill(string path)
    {
        // "Sounds/Effects/{land}" splits into "Sounds/Effects/", "land" and "". A path without
        // braces gives a single part and comes back as it is.
        if (path.Split('{', '}') is not [var start, var parameter, var end]) return [path];
        return Values.Where(value => value.Name == parameter || (value.Name == "value" && value.Parent!.Attribute("name")?.Value == parameter)).Select(value => start + value.Value + end);
    }

    /// <summary>
    /// The capture stops at a quote or just after the first brace, so PlaySfx($"taunt_{kind}")
    /// yields "taunt_{", the form that IsAskedForBy takes for a beginning.
    /// </summary>
    [GeneratedRegex("""(?:PlaySfx|PlayMusic|ChangeMusic|InviteMusic)\(\$?"([^"{]+\{?)""")]
    private static partial Regex Asking();

    [GeneratedRegex("\"(\\w+\\{?)")]
    private static partial Regex Literal();
}
