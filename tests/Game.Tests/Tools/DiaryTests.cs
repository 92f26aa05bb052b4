/*
 * Writes two days into a diary in a temporary folder and reads the page back, checking dates,
 * escaping and the note for days without news.
 */
using Ostrel.Tools.Month;

namespace Ostrel.Game.Tests.Tools;

public sealed class DiaryTests
{
    [Fact]
    public void A_diary_shows_the_days_without_anything_new_and_whatever_was_written()
    {
        using var folder = new TestFolder();
        var diary = new Diary(folder.Path, Habits.All[0]);
        var first = new DiaryDay(1, new DateTimeOffset(2026, 12, 24, 0, 0, 0, TimeSpan.Zero)) { New = { ("Cards", "Salt & <Pepper>") }, Pictures = { "01-1 a #1.jpg" } };
        diary.Add(first);
        diary.Add(new DiaryDay(2, first.Date.AddDays(1)) { Troubles = { "could not leave" } });

        var page = File.ReadAllText(Path.Combine(folder.Path, "index.html"));
        Assert.Contains("Thursday, 24 December", page, StringComparison.Ordinal);
        Assert.Contains("Salt &amp; &lt;Pepper&gt;", page, StringComparison.Ordinal);
        // The # must be escaped, or a browser would take the rest of the name for a fragment and
        // miss the picture.
        Assert.Contains("src=\"01-1%20a%20%231.jpg\"", page, StringComparison.Ordinal);
        Assert.Contains("could not leave", page, StringComparison.Ordinal);
        // One occurrence splits the page into two pieces, hence the minus one. Only the second day
        // lacks news; its trouble does not count as such.
        Assert.Equal(1, page.Split("<p class=\"empty\">Nothing new.</p>").Length - 1);
    }
}
