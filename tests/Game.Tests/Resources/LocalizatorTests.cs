/*
 * Checks which language Localizator picks at the start, how it takes newer texts from the server,
 * and how a system setting is turned into a DeviceLanguage. The texts that ship with the game and
 * the folder for downloaded ones are two temporary folders under one TextManager. The server is a
 * lambda made in On, which notes each request in asked and replies with the field answer.
 */
using Ostrel.Frame.Resources;
using Ostrel.Game.Tests.Net;

namespace Ostrel.Game.Tests.Resources;

public sealed class LocalizatorTests : IDisposable
{
    private readonly TestFolder content = new();
    private readonly TestFolder data = new();
    private readonly MemorySaver saver = new();
    private readonly List<string> asked = [];
    private readonly TextManager texts;
    /// <summary>
    /// What the server replies. Null makes the request fail.
    /// </summary>
    private string answer = "";

    public LocalizatorTests()
    {
        Write("English", """{ "STR_A": "old" }""");
        texts = new TextManager(content, data);
    }

    public void Dispose()
    {
        content.Dispose();
        data.Dispose();
    }

    [Fact]
    public void The_language_of_the_device_is_taken_until_the_player_chooses_another()
    {
        // Only English has been written so far, so a German device falls back to it.
        Assert.Equal("English", On(DeviceLanguage.German).InitLocalization());
        Assert.False(saver.GetBool("IsLocaleSupported"));

        Write("German", "{}");
        Assert.Equal("German", On(DeviceLanguage.German).InitLocalization());

        // From here on the player's saved choice outranks the language of the device.
        saver.Save("Locale", "English");
        Assert.Equal("English", On(DeviceLanguage.German).InitLocalization());

        Write("ChineseSimplified", "{}");
        // A new saver is needed because the shared one now holds a choice. Traditional Chinese has
        // no texts here and gets the simplified ones. The null is never called, since choosing a
        // language asks no server.
        Assert.Equal("ChineseSimplified", new Localizator(texts, new MemorySaver(), DeviceLanguage.ChineseTraditional, null!).InitLocalization());

        // A language without texts would never get any.
        Assert.Equal("English", On(DeviceLanguage.Danish).InitLocalization());
    }

    /// <summary>
    /// A valid reply has a key on one line and its text on the next. An empty reply, a web page
    /// from a login portal and a failed request must each leave the old text and announce no
    /// change.
    /// </summary>
    [Theory]
    [InlineData("STR_A\nnew", true, "new")]
    [InlineData("", false, "old")]
    [InlineData("<html>Log in to this network</html>", false, "old")]
    [InlineData(null, false, "old")]
    public void Newer_texts_of_the_server_are_in_use_at_once(string? fromServer, bool isNew, string text)
    {
        answer = fromServer!;
        var localizator = On(DeviceLanguage.English);
        texts.Init(localizator.InitLocalization(), "English", new Dictionary<string, string>());
        var changes = new List<string>();
        localizator.OnTextsChanged += changes.Add;
        var results = new List<bool>();

        Run(localizator.ReloadTextsFilesFromServer(results.Add));

        Assert.Equal([isNew], results);
        Assert.Equal(isNew ? ["English"] : [], changes);
        Assert.Equal(text, texts.GetText("STR_A"));
        // The request carries the MD5 of the texts in use, written as lines of keys and values,
        // and is made once.
        Assert.Equal(["English " + Logic.Core.MD5.Md5Sum("STR_A\nold\n")], asked);
    }

    [Fact]
    public void Texts_of_a_language_that_the_player_has_left_meanwhile_are_kept_for_later()
    {
        answer = "STR_A\nnew";
        var localizator = On(DeviceLanguage.English);
        texts.Init(localizator.InitLocalization(), "English", new Dictionary<string, string>());
        var reload = localizator.ReloadTextsFilesFromServer();
        // One step sends the request for English. The language is changed before the rest runs, so
        // the reply arrives too late to be shown.
        reload.MoveNext();
        saver.Save("Locale", "German");
        Run(reload);
        Assert.Equal("old", texts.GetText("STR_A"));

        // The reply was stored all the same and appears when English is loaded again.
        texts.Load("English");
        Assert.Equal("new", texts.GetText("STR_A"));
    }

    /// <summary>
    /// Encoding and region are ignored except for Chinese, where TW or Hant means traditional. The
    /// plain C locale and a missing setting count as English, but a language that is not known
    /// gives Unknown.
    /// </summary>
    [Theory]
    [InlineData("de_DE.UTF-8", DeviceLanguage.German)]
    [InlineData("de", DeviceLanguage.German)]
    [InlineData("pt-BR", DeviceLanguage.Portuguese)]
    [InlineData("en_GB", DeviceLanguage.English)]
    [InlineData("C.UTF-8", DeviceLanguage.English)]
    [InlineData(null, DeviceLanguage.English)]
    [InlineData("nb_NO", DeviceLanguage.Norwegian)]
    [InlineData("zh_TW.UTF-8", DeviceLanguage.ChineseTraditional)]
    [InlineData("zh-Hant-HK", DeviceLanguage.ChineseTraditional)]
    [InlineData("zh-Hans-CN", DeviceLanguage.ChineseSimplified)]
    [InlineData("hi_IN", DeviceLanguage.Hindi)]
    [InlineData("tlh", DeviceLanguage.Unknown)]
    public void The_desktop_tells_its_language(string? setting, DeviceLanguage language) => Assert.Equal(language, DeviceLanguages.Of(setting));

    /// <summary>
    /// Runs the steps without heeding the waits between them. That is enough here because the
    /// replies are tasks that have already finished.
    /// </summary>
    private static void Run(IEnumerator<Wait> steps)
    {
        while (steps.MoveNext())
        {
        }
    }

    private Localizator On(DeviceLanguage language) => new(texts, saver, language, (locale, hash) =>
    {
        asked.Add($"{locale} {hash}");
        return answer is null ? Task.FromException<string>(new HttpRequestException()) : Task.FromResult(answer);
    });

    private void Write(string language, string json)
    {
        var folder = Directory.CreateDirectory(Path.Combine(content, "Texts", $"Texts_{language}")).FullName;
        File.WriteAllText(Path.Combine(folder, "texts.json"), json);
    }
}
