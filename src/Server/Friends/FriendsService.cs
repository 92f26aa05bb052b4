/*
 * Answers what comes in under "/friends/": Answer finds out which player asks and picks one
 * handler by path. Whatever takes a password checks lengths and counts the attempt with the guard
 * before it stirs, stirs outside any store transaction, and then writes in a single one through
 * Change. Time passes between the first read and that write, so Admit looks the account up again
 * before it logs anybody in. Refusals are JSON with the key of a text under "error".
 */
using Ostrel.Server.Live;
using Ostrel.Server.Protocol;
using Ostrel.Server.Store;

namespace Ostrel.Server.Friends;

/// <summary>
/// What a player's game asks beside its batches: to make an account, to log in, for his invitation, and what is new. Passwords are
/// stirred here, before anything is read or kept, so that nobody waits for them at the store.
/// </summary>
internal sealed class FriendsService(GameStore store, Bells bells, LiveArena arena, TimeProvider clock) : IService
{
    private const int LongestName = 20;

    /// <summary>Stirring keeps a whole core busy.</summary>
    private const int MostStirred = 2;

    /// <summary>
    /// Static, so that each instance of the service draws on the same two places.
    /// </summary>
    private static readonly SemaphoreSlim Stirring = new(MostStirred);

    private readonly Turns turns = new(MostStirred, Stirring);

    private readonly PasswordGuard guard = new(clock);

    public string Prefix => "/friends/";

    /// <summary>
    /// The first four paths match only when IsPost is set, so a GET of "new" ends in the 404; "me",
    /// "invitation" and "bells" don't look at the method.
    /// </summary>
    public async Task<Reply> Answer(Call call)
    {
        var player = await call.InTurn(() => store.Read(call.Player));
        return call switch
        {
            { IsPost: true, Path: "new" } => await Open(call, player),
            { IsPost: true, Path: "login" } => await LogIn(call, player),
            { IsPost: true, Path: "password" } => await ChangePassword(call, player),
            { IsPost: true, Path: "away" } => await SendAway(call, player, await call.Read<Guest>()),
            { Path: "me" } => Reply.Json(new { name = (await store.Read(connection => new Cloakroom(connection).Of(player)))?.Name }),
            { Path: "invitation" } => await Invite(player, call.Server),
            { Path: "bells" } => await Listen(player, call.Asker),
            _ => throw new BadHttpRequestException("There is nothing here.", StatusCodes.Status404NotFound),
        };
    }

    private async Task<Reply> Listen(string player, string place)
    {
        guard.See(player, place);
        var calls = arena.CallersOf(player).Select(static friend => Notice.About(friend, Notice.Fight));
        // Listening empties the player's waiting notices and counts him as present for another 15
        // seconds. Calls to a fight are asked from the arena anew each time, so they come again
        // for as long as it lists them.
        return Reply.Json(new WaitingNotices([.. bells.Listen(player), .. calls], await store.Read(connection => Friendships.CountKnocking(connection, player))));
    }

    private static Reply Refuse(string text) => Reply.Json(new { error = text });

    private async Task<Reply> Open(Call call, string player)
    {
        guard.Count(call.Asker);
        var question = await call.Read<Question>();
        if (question.Name.Length > LongestName || !PlayerName.IsAllowed(question.Name))
            return Refuse("STR_ACCOUNT_NAME_ODD");
        if (question.Password.Length is < Password.Shortest or > Password.Longest)
            return Refuse("STR_ACCOUNT_WORD_SHORT");
        var password = await Stir(call, () => Password.Of(question.Password));
        // Only the insert can tell whether the name is free, so a taken one is refused after the
        // stirring. The account found by the new id can't be null: its row was written in this
        // same transaction.
        return await Change(accounts => accounts.Open(question.Name, password) is { } id ? Welcome(accounts, player, accounts.Find(id)!) : Refuse("STR_ACCOUNT_NAME_TAKEN"));
    }

    private async Task<Reply> LogIn(Call call, string player)
    {
        var question = await call.Read<Question>();
        if (question.Name.Length > LongestName)
            return Refuse("STR_ACCOUNT_WRONG");
        var known = await store.Read(connection => new Cloakroom(connection).FindByName(question.Name));
        guard.Count(call.Asker, player, question.Name, known?.Account.Player);
        // An unknown name is checked too, against Password.None, and a wrong password gets the
        // same refusal. Should that check ever succeed, Admit still turns a null account down.
        var isRight = await Stir(call, () => (known?.Password ?? Password.None).Is(question.Password));
        return isRight ? await Admit(player, known) : Refuse("STR_ACCOUNT_WRONG");
    }

    /// <summary>The old one counts until the game has shown the proof: only then others can be locked out.</summary>
    private async Task<Reply> ChangePassword(Call call, string player)
    {
        var question = await call.Read<Question>();
        if (question.Next.Length is < Password.Shortest or > Password.Longest)
            return Refuse("STR_ACCOUNT_WORD_SHORT");
        // The name in the question plays no part here: the account is the one the player is logged
        // into, and only if it leads to him. Otherwise the lookup gives null, which the pattern
        // doesn't match.
        if (await store.Read(connection => new Cloakroom(connection) is var accounts && accounts.Of(player) is { } account ? accounts.FindByName(account.Name) : null) is not var (known, password))
            return Refuse("STR_ACCOUNT_WRONG");
        guard.Count(call.Asker, player, known.Name, known.Player);
        if (!await Stir(call, () => password.Is(question.Password)))
            return Refuse("STR_ACCOUNT_WRONG");
        var next = await Stir(call, () => Password.Of(question.Next));
        return await Admit(player, (known, password), next);
    }

    /// <summary>He has said the password; while it was stirred another one may have begun to count.</summary>
    private Task<Reply> Admit(string player, (NamedAccount Account, Password Password)? known, Password? next = null) => Change(accounts =>
        known is var (account, password) && accounts.FindByName(account.Name)?.Password.Hash.AsSpan().SequenceEqual(password.Hash) == true
            ? Welcome(accounts, player, account, next)
            : Refuse("STR_ACCOUNT_WRONG"));

    /// <summary>
    /// Replaces any login the player had, so an earlier proof stops working. The proof leaves in
    /// clear only here, as the store keeps its SHA-256. With next, the new password merely waits in
    /// the login row. The account is not tied to the player by this; Cloakroom.Keep does that.
    /// </summary>
    private static Reply Welcome(Cloakroom accounts, string player, NamedAccount account, Password? next = null) =>
        Reply.Json(new { name = account.Name, proof = accounts.LogIn(player, account, next) });

    private Task<Reply> Invite(string player, string server) => store.Read(connection => new Cloakroom(connection).Of(player) is { } account
        ? Reply.Json(new { link = $"{server}{InvitationPage.Path}{account.Code}", word = account.Word })
        : Refuse("STR_FACEBOOK_LOGIN_REQUIRED"));

    private async Task<Reply> SendAway(Call call, string player, Guest guest)
    {
        await call.InTurn(() => store.Transact(connection => Friendships.SendAway(connection, player, guest.Key)));
        // The arena is asked even when the store changed nothing because one of the two has no
        // account.
        if (arena.IsWaitingFor(player, guest.Key))
            arena.Withdraw(guest.Key);
        return Reply.Json(new { });
    }

    /// <summary>
    /// A check and the write that relies on it belong together in one call of this, and slow work
    /// such as stirring must be done before.
    /// </summary>
    private async Task<Reply> Change(Func<Cloakroom, Reply> work) => (await store.Transact(connection => work(new Cloakroom(connection))))!;

    private Task<T> Stir<T>(Call call, Func<T> work) => turns.Take(call.Asker, () => Task.Run(work));

    /// <param name="Name">Of an account.</param>
    /// <param name="Password">As it is now.</param>
    /// <param name="Next">As it shall be.</param>
    private sealed record Question(string Name = "", string Password = "", string Next = "");

    /// <param name="Key">Of the player who is sent away.</param>
    private sealed record Guest(string Key = "");
}
