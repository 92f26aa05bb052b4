using Ostrel.Server.Protocol;
using Ostrel.Server.Store;

namespace Ostrel.Server.Friends;

/// <summary>
/// What a player's game asks beside its batches: to make an account, to log in, for his invitation, and what is new. Passwords are
/// stirred here, before anything is read or kept, so that nobody waits for them at the store.
/// </summary>
internal sealed class FriendsService(GameStore store, Bells bells, TimeProvider clock) : IService
{
    private const int LongestName = 20;

    /// <summary>Stirring keeps a whole core busy.</summary>
    private static readonly SemaphoreSlim Stirring = new(2);

    private static readonly TimeSpan Wait = TimeSpan.FromMinutes(10);

    private readonly Patience places = new(10, Wait, clock);

    /// <summary>More than one place has, so that nobody alone keeps others out of their accounts.</summary>
    private readonly Patience names = new(30, Wait, clock);

    public string Prefix => "/friends/";

    public async Task<Reply> Answer(Call call)
    {
        var player = await store.Read(call.Player);
        return call switch
        {
            { IsPost: true, Path: "new" } => await Open(player, await Try(call)),
            { IsPost: true, Path: "login" } => await LogIn(player, await Try(call)),
            { IsPost: true, Path: "password" } => await ChangePassword(player, await Try(call)),
            { IsPost: true, Path: "away" } => await SendAway(player, await call.Read<Guest>()),
            { Path: "me" } => Reply.Json(new { name = (await store.Read(connection => new Cloakroom(connection).Of(player)))?.Name }),
            { Path: "invitation" } => await Invite(player, call.Server),
            { Path: "bells" } => Reply.Json(new WaitingNotices(bells.Listen(player), await store.Read(connection => Friendships.CountKnocking(connection, player)))),
            _ => throw new BadHttpRequestException("There is nothing here.", StatusCodes.Status404NotFound),
        };
    }

    private static Reply Refuse(string text) => Reply.Json(new { error = text });

    /// <summary>Whoever tries names or passwords is soon told to wait, wherever he does it from.</summary>
    private Task<Question> Try(Call call)
    {
        places.Take(call.Asker);
        return call.Read<Question>();
    }

    /// <summary>Where the account's own profile is played, strangers who guess its name cannot use up the tries.</summary>
    private void CountTry(string player, string name, NamedAccount? account) => names.Take($"{(account?.Player == player ? "home" : "away")} {name.ToUpperInvariant()}");

    private async Task<Reply> Open(string player, Question question)
    {
        if (question.Name.Length > LongestName || !PlayerName.IsAllowed(question.Name))
            return Refuse("STR_ACCOUNT_NAME_ODD");
        if (question.Password.Length is < Password.Shortest or > Password.Longest)
            return Refuse("STR_ACCOUNT_WORD_SHORT");
        var password = await Stir(() => Password.Of(question.Password));
        return await Change(accounts => accounts.Open(question.Name, password) is { } id ? Welcome(accounts, player, accounts.Find(id)!) : Refuse("STR_ACCOUNT_NAME_TAKEN"));
    }

    private async Task<Reply> LogIn(string player, Question question)
    {
        if (question.Name.Length > LongestName)
            return Refuse("STR_ACCOUNT_WRONG");
        var known = await store.Read(connection => new Cloakroom(connection).FindByName(question.Name));
        CountTry(player, question.Name, known?.Account);
        var isRight = await Stir(() => (known?.Password ?? Password.None).Is(question.Password));
        return isRight ? await Admit(player, known) : Refuse("STR_ACCOUNT_WRONG");
    }

    /// <summary>The old one counts until the game has shown the proof: only then others can be locked out.</summary>
    private async Task<Reply> ChangePassword(string player, Question question)
    {
        var known = await store.Read(connection => new Cloakroom(connection) is var accounts && accounts.Of(player) is { } account ? accounts.FindByName(account.Name) : null);
        if (question.Next.Length is < Password.Shortest or > Password.Longest)
            return Refuse("STR_ACCOUNT_WORD_SHORT");
        CountTry(player, known?.Account.Name ?? "", known?.Account);
        if (!await Stir(() => (known?.Password ?? Password.None).Is(question.Password)))
            return Refuse("STR_ACCOUNT_WRONG");
        var next = await Stir(() => Password.Of(question.Next));
        return await Admit(player, known, next);
    }

    /// <summary>He has said the password; while it was stirred another one may have begun to count.</summary>
    private Task<Reply> Admit(string player, (NamedAccount Account, Password Password)? known, Password? next = null) => Change(accounts =>
        known is var (account, password) && accounts.FindByName(account.Name)?.Password.Hash.AsSpan().SequenceEqual(password.Hash) == true
            ? Welcome(accounts, player, account, next)
            : Refuse("STR_ACCOUNT_WRONG"));

    private static Reply Welcome(Cloakroom accounts, string player, NamedAccount account, Password? next = null) =>
        Reply.Json(new { name = account.Name, proof = accounts.LogIn(player, account, next) });

    private Task<Reply> Invite(string player, string server) => store.Read(connection => new Cloakroom(connection).Of(player) is { } account
        ? Reply.Json(new { link = $"{server}{InvitationPage.Path}{account.Code}", word = account.Word })
        : Refuse("STR_FACEBOOK_LOGIN_REQUIRED"));

    private async Task<Reply> SendAway(string player, Guest guest)
    {
        await store.Transact(connection => Friendships.SendAway(connection, player, guest.Key));
        return Reply.Json(new { });
    }

    private async Task<Reply> Change(Func<Cloakroom, Reply> work) => (await store.Transact(connection => work(new Cloakroom(connection))))!;

    private static async Task<T> Stir<T>(Func<T> work)
    {
        await Stirring.WaitAsync();
        try
        {
            return await Task.Run(work);
        }
        finally
        {
            Stirring.Release();
        }
    }

    /// <param name="Name">Of an account.</param>
    /// <param name="Password">As it is now.</param>
    /// <param name="Next">As it shall be.</param>
    private sealed record Question(string Name = "", string Password = "", string Next = "");

    /// <param name="Key">Of the player who is sent away.</param>
    private sealed record Guest(string Key = "");
}
