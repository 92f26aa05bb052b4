using Ostrel.Engine.Animation;
using Ostrel.Game.Ui.Arena.Live;
using Ostrel.Game.Ui.Events;
using Ostrel.Game.Ui.Friends;
using Ostrel.Game.Ui.Home.Quests;
using Ostrel.Game.Ui.Shop;

namespace Ostrel.Game.Ui.Notices;

/// <summary>A bell that rings below the top bar for some seconds, with a slip that says why. A click leads there.</summary>
public sealed class NoticeSlip : UiComponent, IClipEvents
{
    /// <summary>From the upper right corner.</summary>
    private static readonly Vector2 Place = new(-14, -78);

    /// <summary>How each kind looks, what stands on it, and where it leads.</summary>
    private static readonly Dictionary<string, Look> Looks = new()
    {
        [Notice.Chest] = new("green", "i-chest", "STR_NOTICE_CHEST", "STR_NOTICE_CHEST_TEXT", static _ => GoTo(ObjectNames.MainFrame.YVArena)),
        [Notice.Clan] = new("blue", "i-people", "{name}", "STR_NOTICE_CLAN_TEXT", static _ => GoTo(ObjectNames.MainFrame.Clans)),
        [Notice.Card] = new("pink", "i-cards", "STR_NOTICE_CARD", "STR_NOTICE_CARD_TEXT", static _ => GoTo(ObjectNames.MainFrame.Clans)),
        [Notice.Event] = new("coral", "i-clock", "{event}", "STR_NOTICE_EVENT_TEXT", static about => EventWindowOpener.DeepLinkOpen(about["key"])),
        [Notice.Quests] = new("yellow", "Sprites/Bells/i-note", "STR_NOTICE_QUESTS", "STR_NOTICE_QUESTS_TEXT", static _ => QuestsLandingWindow.Open()),
        [Notice.Fight] = new("aqua", "i-sword", "{name}", "STR_NOTICE_FIGHT_TEXT", static about => PlayTogether.Start((about["key"], about["name"]))),
        [Notice.Friend] = new("blue", "i-people", "{name}", "STR_NOTICE_FRIEND_TEXT", static _ => FacebookFriendsWindow.Open()),
        [Notice.Knock] = new("blue", "i-people", "{name}", "STR_FRIEND_KNOCKS", static _ => FacebookFriendsWindow.Open()),
    };

    public Image bell = null!;
    public Image icon = null!;
    public CButton slip = null!;
    public Label lblTitle = null!;
    public Label lblText = null!;

    public Notice Notice { get; private set; } = null!;

    /// <returns>Null when this version of the game does not know what it is about.</returns>
    public static NoticeSlip? Ring(Notice notice)
    {
        if (!Looks.TryGetValue(notice.Kind, out var look)) return null;
        var root = Root.Instance;
        var made = root.Res.LoadTemplate("Prefabs/Ui/Components/Bells/Notice")!.Make(root.UiManager.Env.SceneCanvas.TopPanel.Object).Get<NoticeSlip>()!;
        (made.Rect.AnchorMin, made.Rect.AnchorMax, made.Rect.Pivot, made.Rect.AnchoredPosition) = (Vector2.One, Vector2.One, Vector2.One, Place);
        made.Notice = notice;
        made.Show(look, notice.Values);
        made.MakeWay();
        made.EverySecond(made.MakeWay);
        root.Sound.PlaySfx("ShopBell");
        return made;
    }

    void IClipEvents.OnClipEvent(ClipEvent happening, AnimationClip clip)
    {
        if (happening.Name == "gone") Object.Destroy();
    }

    /// <summary>A window that opens meanwhile has a button of its own.</summary>
    protected override void OnUpdate()
    {
        if (Root.Instance.UiManager.WindowManager.GetActualWindow() is { View.CurrentState: Window.State.Opening }) MakeWay();
    }

    private void Show(Look look, Dictionary<string, string> values)
    {
        values = values.ToDictionary(static value => value.Key, static value => Write(value.Key, value.Value));
        string[] tokens = [.. values.SelectMany(static value => new[] { value.Key, value.Value })];
        bell.Ramp = look.Ramp;
        icon.Sprite = Root.Instance.Res.Load<Sprite>(look.Icon.Contains('/') ? look.Icon : $"Sprites/Ui/{look.Icon}");
        lblTitle.Text = look.Title.StartsWith('{') ? values[look.Title.Trim('{', '}')] : Root.Instance.Text.GetText(look.Title, tokens);
        lblText.Text = Root.Instance.Text.GetText(look.Text, tokens);
        slip.Clicked += () =>
        {
            Object.Destroy();
            look.Open(values);
        };
    }

    /// <summary>
    /// Whoever would like to close what he sees need not wait: the slip hangs below that button. One as large as the screen can
    /// be clicked beside it.
    /// </summary>
    private void MakeWay()
    {
        var ui = Root.Instance.UiManager;
        Rect.AnchoredPosition = Place;
        if ((ui.WindowManager.GetActualWindow()?.Object ?? ui.MainFrame?.MiddlePanel.Object) is not { } seen) return;
        foreach (var exit in seen.AllInChildren<CButton>().Where(static button => button.BackKeyClick || button.Object.Name == "BtnBack").Select(button => AreaOf(button.Rect)).OrderByDescending(static area => area.Max.Y))
        {
            if (AreaOf(Rect) is var area && area.Overlaps(exit) && !(exit.Contains(area.Min) && exit.Contains(area.Max))) Rect.AnchoredPosition -= new Vector2(0, area.Max.Y - exit.Min.Y);
        }
    }

    /// <summary>In the panel that the slip hangs in.</summary>
    private Box AreaOf(RectTransform thing)
    {
        Span<Vector2> corners = stackalloc Vector2[4];
        thing.GetWorldCorners(corners);
        var panel = Object.Parent!.Rect;
        return Box.Between(panel.ToLocal(corners[0]), panel.ToLocal(corners[2]));
    }

    private static void GoTo(string section) => Root.Instance.UiManager.MainFrame?.SetButtonActive(section);

    /// <summary>Cards and events are told by their names in the player's language.</summary>
    private static string Write(string name, string value) => name switch
    {
        "card" => ShopStock.NameOf(Root.User, value),
        "event" => Root.Instance.Text.GetText(value),
        _ => value,
    };

    /// <param name="Ramp">The colour of the bell.</param>
    /// <param name="Icon">On the bell.</param>
    /// <param name="Title">The key of a text, or the name of a value in braces.</param>
    /// <param name="Text">The key of a text.</param>
    /// <param name="Open">What a click does with the notice's values.</param>
    private sealed record Look(string Ramp, string Icon, string Title, string Text, Action<IReadOnlyDictionary<string, string>> Open);
}
