using Ostrel.Game.Ui.Clans.Find;
using Ostrel.Game.Ui.Home.Profile;
using Ostrel.Game.Ui.Hud;

namespace Ostrel.Game.Ui.Clans;

/// <summary>What a player does with his place in a clan. Each reply has moved him already when the section is shown anew.</summary>
public static class ClansHandler
{
    private static INetActions Actions => Root.User.Actions;

    /// <summary>Lets the player in, after he has told the password if there is one.</summary>
    public static void Join(string clanKey, string? clanName, bool usePassword)
    {
        if (usePassword) ClanPasswordWindow.Open(new(clanKey, clanName));
        else Join(clanKey);
    }

    /// <param name="clanKey">The clan.</param>
    /// <param name="password">What the player has whispered.</param>
    /// <param name="door">It stays where it is while the password is wrong.</param>
    public static void Join(string clanKey, string? password = null, ClanPasswordWindow? door = null) => Introduce(() => Actions.JoinClan(clanKey, password, reply =>
    {
        if (reply.JoinResult == ClanResults.WrongPassword && door.Alive())
        {
            door.AskAgain();
            return;
        }

        door?.Close();
        if (!IsOk(reply.JoinResult)) ClansUtils.JoinClanError(reply.JoinResult);
        else if (ClansUtils.Section is { } section) section.Refresh();
        else HudHelper.OpenMainFrameContent(ObjectNames.MainFrame.Clans);
    }).Covered().Finally(end =>
    {
        if (end != RequestEnd.Refused) return;
        door?.Close();
        ShowAnew(end);
    }));

    /// <param name="look">Name, description, flag and password.</param>
    /// <param name="then">Gets what the server found wrong, or nothing.</param>
    public static void Create(ClanLook look, Action<string?> then) =>
        Introduce(() => Actions.CreateClan(look.Name, look.Description, look.Icon, look.Password, reply => Finish(reply.CreateResult, then)).Covered());

    /// <inheritdoc cref="Create"/>
    public static void Edit(ClanLook look, Action<string?> then) =>
        Actions.EditClan(look.Description, look.Icon, look.Password, reply => Finish(reply.EditResult, then)).Covered();

    public static void Leave() => Actions.LeaveClan().Covered().Finally(ShowAnew);

    public static void Kick(string memberKey, KickFromClanRequest.KickReason reason) =>
        Actions.KickFromClan(memberKey, reason.ToString()).Covered().Finally(ShowAnew);

    /// <summary>The others want to know whom they greet. Whoever would rather not say his name comes in all the same.</summary>
    private static void Introduce(Action then)
    {
        if (Root.User.Name.Length > 0 || PlayerNameWindow.Open() is not { } question) then();
        else question.View.CloseFinished += _ => then();
    }

    /// <summary>Also after a refusal: then the clan is not as the player saw it.</summary>
    private static void ShowAnew(RequestEnd end)
    {
        if (end != RequestEnd.Failed) ClansUtils.Section?.Refresh();
    }

    private static void Finish(string result, Action<string?> then)
    {
        then(IsOk(result) ? null : result);
        if (IsOk(result)) ClansUtils.Section?.Refresh();
    }

    private static bool IsOk(string result) => result.Equals(ClanResults.Ok, StringComparison.OrdinalIgnoreCase);
}

/// <summary>What a clan's leader decides about it.</summary>
public sealed record ClanLook(string Name, string Description, string Icon, string? Password);
