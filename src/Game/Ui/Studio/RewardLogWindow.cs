/*
 * Fetches the reward log from the server and shows it as a list with a heading for each local
 * calendar day. Show asks once and holds a cover until the answer or the error comes. The answer's
 * entries are grouped by day into Day and Line objects, which fill the rows made from their
 * templates. Nothing is sorted here, so the order is the one the server sends.
 */
using System.Globalization;
using Ostrel.Engine.Templates;
using Ostrel.Engine.Ui;

namespace Ostrel.Game.Ui.Studio;

/// <summary>The squirrel's book: everything that came in, and why, newest first.</summary>
public sealed class RewardLogWindow : GameWindow<RewardLogWindow>
{
    public ScrollComponent list = null!;
    public SceneObject LblNothing = null!;
    public CButton BtnBack = null!;

    protected override void Show()
    {
        BtnBack.Clicked += Close;
        var rows = list.Object.Add<LongList>();
        var cover = new Cover();
        Root.Instance.Session.Ask<Answer>("/rewardlog", null, answer =>
        {
            // Released before the check below, or it would stay behind when the window has gone
            // during the request.
            cover.Dispose();
            if (!this.Alive()) return;
            LblNothing.ActiveSelf = answer.Entries.Count == 0;
            // GroupBy keeps the order in which the days first appear, and that of the entries
            // within a day. Two entries of today and one of yesterday give Day, Line, Line, Day,
            // Line.
            rows.Show([.. answer.Entries.GroupBy(static entry => entry.When.Date).SelectMany(day => (LongListLine[])[new Day(day.Key), .. day.Select(static entry => new Line(entry))])]);
        }, error =>
        {
            cover.Dispose();
            UiMessageBox.Say(error.TextKey);
        });
    }

    /// <param name="Time">In Unix milliseconds.</param>
    /// <param name="Item">"soft", "hard" or "card".</param>
    /// <param name="Why">The key of a text.</param>
    private sealed record Entry(long Time, string Item, int Amount, string Why)
    {
        /// <summary>
        /// Local time, so that the days part at the player's own midnight.
        /// </summary>
        public DateTime When => DateTimeOffset.FromUnixTimeMilliseconds(Time).LocalDateTime;
    }

    private sealed record Answer(List<Entry> Entries);

    private sealed class Day : LongListLine
    {
        private readonly DateTime date;

        public Day(DateTime date) => (this.date, Height, IsMeasured) = (date, 52, true);

        public override Template Template => Root.Instance.Res.LoadTemplate("Prefabs/Ui/Components/Ledger/Day")!;

        public override void Show(SceneObject row)
        {
            var texts = Root.Instance.Text;
            // Both sides are midnights: today gives 0, yesterday 1. A date ahead of the player's
            // clock gives a negative number and counts as today.
            row.Child("lblDay")!.Get<Label>()!.Text = (DateTime.Today - date).Days switch
            {
                <= 0 => texts.GetText("STR_LEDGER_TODAY"),
                1 => texts.GetText("STR_LEDGER_YESTERDAY"),
                _ => date.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture),
            };
        }
    }

    private sealed class Line : LongListLine
    {
        private readonly Entry entry;

        public Line(Entry entry) => (this.entry, Height, IsMeasured) = (entry, 74, true);

        public override Template Template => Root.Instance.Res.LoadTemplate("Prefabs/Ui/Components/Ledger/Entry")!;

        public override void Show(SceneObject row)
        {
            // Whatever is neither "soft" nor "hard" gets the picture of the cards.
            row.Child("icon")!.Get<Image>()!.Sprite = Root.Instance.Res.Load<Sprite>(entry.Item switch { "soft" => "Sprites/Ui/i-coin", "hard" => "Sprites/Ui/i-gem", _ => "Sprites/Ui/i-cards" });
            row.Child("lblAmount")!.Get<Label>()!.Text = $"+{TextUtils.GetNumberWithSpacing(entry.Amount)}";
            row.Child("lblWhy")!.Get<Label>()!.Text = Root.Instance.Text.GetText(entry.Why);
            row.Child("lblTime")!.Get<Label>()!.Text = entry.When.ToString("H:mm", CultureInfo.InvariantCulture);
        }
    }
}
