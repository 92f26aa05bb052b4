using System.Text.RegularExpressions;
using Ostrel.Engine.Ui;
using Ostrel.Game.Ui.Hud;

namespace Ostrel.Game.Ui.Clans;

/// <summary>What all clan screens need.</summary>
public static partial class ClansUtils
{
    public const int FLAGS_COUNT = 48;

    public static Color OnlineColor { get; } = new(109 / 255f, 248 / 255f, 29 / 255f, 1);

    public static Color OfflineColor { get; } = new(248 / 255f, 61 / 255f, 29 / 255f, 1);

    /// <summary>The section, while the player is in it.</summary>
    public static ClansContentController? Section => Root.Instance.UiManager.MainFrame?.MiddleContent<ClansContentController>();

    public static Sprite? GetFlag(string? icon) => Root.Instance.Res.Load<Sprite>(Paths.ClanFlagsPath + icon);

    public static string GetFlagPath(string? icon) => Paths.ClanFlagsPath + icon;

    /// <summary>What clans do not send is not written either.</summary>
    public static void TakeNoEmoji(TextInput field) => field.Changed += text => field.Value = SurrogateRule().Replace(text, "");

    /// <param name="key">A member, perhaps the player himself.</param>
    /// <param name="name">What the others call him: whoever has not said his name finds it here.</param>
    public static string GetName(string? key, string name) =>
        key == Root.Instance.Session.UserKey && Root.User.Name is { Length: > 0 } own ? own : name;

    public static int GetTrophies(UserInfo member) => member.LastKnownTrophies.GetValueOrDefault(Root.User.MainArena);

    public static int GetClanTrophies(IEnumerable<UserInfo> members) => members.Sum(GetTrophies);

    /// <summary>Of the places that every clan has.</summary>
    public static string GetMemberCount(int members) => $"{members} / {Root.User.Data.Globals.ClanMemberLimit}";

    public static bool IsFull(int members) => members >= Root.User.Data.Globals.ClanMemberLimit;

    /// <summary>Asks for a clan as it is now. If it is the player's own one and he is told nothing, he has been sent away.</summary>
    /// <param name="clanKey">The clan.</param>
    /// <param name="show">Runs with it.</param>
    /// <param name="gone">Runs when there is no such clan.</param>
    public static SentRequest GetClanInfo(string clanKey, Action<Clan> show, Action? gone = null) => Root.User.Actions.GetClanInfo(clanKey, reply =>
    {
        if (reply is { Success: true, Clan: { } clan }) show(clan);
        else if (gone is not null) gone();
        else OnPlayerKickOutError();
    });

    /// <summary>The player belongs to the clan no more: he is led away, and a letter tells him why.</summary>
    public static void OnPlayerKickOutError()
    {
        // Trouble on the line is none of the clan's doing.
        if (!string.IsNullOrEmpty(Root.User.ClanKey)) return;
        HudHelper.OpenMainFrameContent(ObjectNames.MainFrame.Battle);
        Root.Instance.UiManager.WindowManager.CloseAllWindows();
    }

    /// <summary>Tells why the player could not join; other reasons have been told already.</summary>
    public static void JoinClanError(string error)
    {
        var text = error switch
        {
            ClanResults.Full => "STR_CLANS_FULL_CLAN",
            ClanResults.Banned => "STR_CLANS_KICKED_JOIN",
            ClanResults.WrongPassword => "STR_CLANS_WRONG_PASSWORD",
            _ => null,
        };
        if (text is not null) UiMessageBox.OpenMessage("", Root.Instance.Text.GetText(text), closeImmediately: true);
    }

    /// <summary>Surrogates, the halves of which emoji and other rare characters consist, and what joins and colours emoji: alone it is nothing to see.</summary>
    [GeneratedRegex(@"[\p{Cs}\uFE0F\u200D]")]
    private static partial Regex SurrogateRule();
}
