using System.Globalization;
using Dapper;
using Microsoft.Data.Sqlite;
using Ostrel.Logic.Definitions.Campaign;
using Ostrel.Logic.Player.Inbox;
using Ostrel.Server.Rules;
using Ostrel.Server.Store;
using static Ostrel.Logic.Definitions.Campaign.QuestDefinition;

namespace Ostrel.Server.Friends;

/// <summary>
/// Who is whose friend, who knocks, and what an invitation brings to both. The link of an invitation can only come from whoever
/// has it, so it opens the door. A word or a name can be guessed or overheard: it only knocks.
/// </summary>
internal sealed class Friendships(SqliteConnection store, Society society, Cloakroom accounts)
{
    private const string Players = "SELECT player FROM friends_accounts";

    /// <summary>
    /// The keys of those who stand in front at the door of an account; when they were answered, others step up. Strangers know everybody's
    /// key, and a word gets about: whoever was told it stands before them, and old players before those who have just begun.
    /// </summary>
    private static readonly string Guests =
        $"{Players} JOIN friends_knocks ON guest = friends_accounts.id JOIN people ON key = player WHERE account = @Id AND NOT away ORDER BY told DESC, level DESC, guest LIMIT {MostKnocks}";

    private const int MostFriends = 100;
    private const int MostKnocks = 20;

    /// <summary>So many who were told the word wait at a door.</summary>
    private const int MostTold = 200;

    /// <summary>So many friends bring a present along; more would be a trade.</summary>
    private const int MostGuests = 10;

    public enum Welcome
    {
        /// <summary>Nobody invites like that.</summary>
        Unknown,

        /// <summary>The player needs an account first; then he is where the invitation leads.</summary>
        Waiting,

        Knocked,
        Friend,

        /// <summary>Nothing new: they were friends before, or he knocks already.</summary>
        Known,

        /// <summary>One of the two has no room for another friend.</summary>
        Full,
    }

    public List<UserInfo> Of(NamedAccount account) =>
        society.Query($"key IN ({Players} JOIN friends_pairs ON friends_pairs.friend = id WHERE account = @Id) ORDER BY seen DESC LIMIT @MostFriends", new { account.Id, MostFriends });

    public List<UserInfo> Knocking(NamedAccount account) =>
        society.Query($"key IN ({Guests})", account);

    /// <summary>As many as the player finds at his door.</summary>
    public static int CountKnocking(SqliteConnection store, string player) =>
        new Cloakroom(store).Of(player) is { } account ? store.ExecuteScalar<int>($"SELECT COUNT(*) FROM people WHERE key IN ({Guests})", account) : 0;

    /// <summary>When each friend was seen last.</summary>
    public Dictionary<string, long> Seen(NamedAccount account) => store.Query<(string Key, long Seen)>(
        $"SELECT key, seen FROM people WHERE key IN ({Players} JOIN friends_pairs ON friends_pairs.friend = id WHERE account = @Id)", account).ToDictionary(row => row.Key, row => row.Seen);

    /// <summary>The player follows an invitation.</summary>
    /// <param name="visit">The player.</param>
    /// <param name="invitation">The code of a link, a word, or the key of a player.</param>
    /// <param name="host">Whose it is.</param>
    public Welcome Accept(Visit visit, string invitation, out NamedAccount? host)
    {
        host = accounts.FindInviter(invitation);
        if (host is null || host.Player == visit.Key)
            return Welcome.Unknown;
        if (accounts.Of(visit.Key) is { } guest)
            return Enter(visit, guest, host, invitation);
        store.Execute("INSERT OR REPLACE INTO friends_invited (player, invitation) VALUES (@Key, @invitation)", new { visit.Key, invitation });
        return Welcome.Waiting;
    }

    /// <summary>What could not be before: the player follows the invitation that he had without an account, and receives what he has earned.</summary>
    /// <returns>Whose friend he has become by that, if anybody's.</returns>
    public NamedAccount? CatchUp(Visit visit)
    {
        if (accounts.Of(visit.Key) is not { } account)
            return null;
        if (string.IsNullOrEmpty(visit.Info.Nick))
            visit.Info.Nick = account.Name;
        var invitation = store.QuerySingleOrDefault<string>("DELETE FROM friends_invited WHERE player = @Key RETURNING invitation", new { visit.Key });
        var friend = invitation is not null && Accept(visit, invitation, out var host) == Welcome.Friend ? host : null;
        GivePresents(visit, account);
        return friend;
    }

    /// <summary>Somebody at the door, or a friend. Whoever was sent away does not come again, unless he is asked in.</summary>
    /// <param name="store">Where it is kept.</param>
    /// <param name="player">Sends him away.</param>
    /// <param name="guest">The other player.</param>
    public static void SendAway(SqliteConnection store, string player, string guest)
    {
        var accounts = new Cloakroom(store);
        if (accounts.Of(player) is not { } account || accounts.OwnerOf(guest) is not { } other)
            return;
        store.Execute(
            """
            UPDATE friends_knocks SET away = 1 WHERE account = @account AND guest = @guest;
            INSERT OR REPLACE INTO friends_knocks (account, guest, away) SELECT account, friend, 1 FROM friends_pairs WHERE account = @account AND friend = @guest;
            DELETE FROM friends_pairs WHERE (account, friend) IN (VALUES (@account, @guest), (@guest, @account));
            """, new { account = account.Id, guest = other.Id });
    }

    private Welcome Enter(Visit visit, NamedAccount guest, NamedAccount host, string invitation)
    {
        if (guest.Id == host.Id)
            return Welcome.Unknown;
        if (AreFriends(guest, host))
            return Welcome.Known;

        // It was the other one who came: he has his present when he is back.
        if (Knocks(host, guest) == true)
            return Befriend(host, guest, absent: host);
        if (Knocks(guest, host) != false && invitation.Equals(host.Code, StringComparison.OrdinalIgnoreCase))
        {
            var welcome = Befriend(guest, host, absent: host);
            GivePresents(visit, guest);
            return welcome;
        }

        var isTold = invitation.Equals(host.Word, StringComparison.OrdinalIgnoreCase);
        var pair = new { guest = guest.Id, host = host.Id, isTold, MostKnocks, most = isTold ? MostTold : MostKnocks };
        if (Knocks(guest, host) is not null)
        {
            // He may have come as a stranger first.
            if (isTold)
                store.Execute("UPDATE friends_knocks SET told = 1 WHERE account = @host AND guest = @guest", pair);
            return Welcome.Known;
        }

        var isNew = store.Execute(
            """
            INSERT INTO friends_knocks (account, guest, told)
            SELECT @host, @guest, @isTold WHERE (SELECT COUNT(*) FROM friends_knocks WHERE account = @host AND told = @isTold AND NOT away) < @most
                AND (SELECT COUNT(*) FROM friends_knocks WHERE guest = @guest AND NOT away) < @MostKnocks
            """, pair) > 0;
        return isNew ? Welcome.Knocked : Welcome.Known;
    }

    private bool AreFriends(NamedAccount account, NamedAccount other) =>
        store.ExecuteScalar<bool>("SELECT EXISTS (SELECT 1 FROM friends_pairs WHERE account = @account AND friend = @friend)", new { account = account.Id, friend = other.Id });

    /// <returns>False when he was sent away, null when he has never knocked.</returns>
    private bool? Knocks(NamedAccount guest, NamedAccount host) =>
        store.ExecuteScalar<bool?>("SELECT NOT away FROM friends_knocks WHERE account = @host AND guest = @guest", new { guest = guest.Id, host = host.Id });

    /// <param name="guest">Has come.</param>
    /// <param name="host">Has let him in.</param>
    /// <param name="absent">One of them, who has to be told.</param>
    private Welcome Befriend(NamedAccount guest, NamedAccount host, NamedAccount absent)
    {
        var pair = new { guest = guest.Id, host = host.Id, MostFriends, MostGuests };
        if (store.ExecuteScalar<bool>("SELECT EXISTS (SELECT 1 FROM friends_pairs WHERE account IN (@guest, @host) GROUP BY account HAVING COUNT(*) >= @MostFriends)", pair))
            return Welcome.Full;
        store.Execute(
            """
            INSERT INTO friends_pairs (account, friend) VALUES (@guest, @host), (@host, @guest);
            DELETE FROM friends_knocks WHERE (account, guest) IN (VALUES (@guest, @host), (@host, @guest));
            """, pair);

        // A present tells him, too. Two who part and make up again have had theirs.
        var bringsPresent = store.Execute(
            """
            INSERT OR IGNORE INTO friends_guests (guest, host) SELECT @guest, @host
            WHERE (SELECT COUNT(*) FROM friends_guests WHERE host = @host) < @MostGuests AND NOT EXISTS (SELECT 1 FROM friends_guests WHERE guest = @host AND host = @guest)
            """, pair) > 0;
        if (!bringsPresent && absent.Player is { } player && society.Bells?.Hears(player) != true)
            society.Change(player, other => TellOfFriend(other, (absent == guest ? host : guest).Name));
        return Welcome.Friend;
    }

    /// <summary>One letter is enough, however often somebody goes and comes back.</summary>
    private static void TellOfFriend(Visit visit, string friend)
    {
        const string text = "STR_FRIEND_SINCE";
        if (!visit.Inbox.Messages.Values.OfType<LocalizedMessage>().Any(letter => letter.Text == text && letter.Params.Contains(friend)))
            visit.Send(new LocalizedMessage { Text = text, Params = ["param1", friend] });
    }

    /// <summary>What the guest has reached by now is worth a present for him and for whoever has brought him here, once.</summary>
    private void GivePresents(Visit visit, NamedAccount guest)
    {
        if (store.QuerySingleOrDefault<long?>("SELECT host FROM friends_guests WHERE guest = @Id", guest) is not { } id || accounts.Find(id) is not { Player: { } friend } host)
            return;

        // Accounts are free, and a profile can move from one to another.
        if ((visit.Memory.Guest ??= guest.Id) != guest.Id)
            return;
        foreach (var task in visit.Data.InviteTasks.Values.Where(task => HasReached(visit, task)))
        {
            if (store.Execute("INSERT OR IGNORE INTO friends_gifts (guest, task) VALUES (@Id, @task)", new { guest.Id, task = task.id }) == 0)
                continue;
            var isWelcome = task.taskType == nameof(TaskType.friendInvite);
            Send(visit, task, isWelcome ? "STR_INVITE_GIFT_GUEST" : "STR_INVITE_GIFT_LATER", host.Name);
            society.Change(friend, other =>
            {
                var known = other.Memory.Guests;
                if (known.Count >= MostGuests && !known.Contains(guest.Id))
                    return;
                known.Add(guest.Id);
                Send(other, task, isWelcome ? "STR_INVITE_GIFT_HOST" : "STR_INVITE_GIFT_LATER", guest.Name);
            });
        }
    }

    private static bool HasReached(Visit visit, InviteTaskDefinition task) => task.taskType switch
    {
        nameof(TaskType.friendInvite) => true,
        nameof(TaskType.leveledUp) => visit.Info.Level >= Goal(task),
        nameof(TaskType.finishSnakeChapters) => visit.Progress.LeaguesFinished >= Goal(task),
        _ => false,
    };

    private static int Goal(InviteTaskDefinition task) => int.Parse(task.taskParam ?? "1", CultureInfo.InvariantCulture);

    private static void Send(Visit visit, InviteTaskDefinition task, string text, string friend)
    {
        var reward = new Reward { Soft = task.RewardSC, Hard = task.RewardHC };
        reward.AddCard(task.RewardCard, task.RewardAmount);
        if (!string.IsNullOrEmpty(task.RewardChest))
            reward.Add(visit.Roll(visit.ScaledChest(task.RewardChest)));
        visit.Send(new LocalizedMessage { Text = text, Params = ["param1", friend], Reward = reward });
    }
}
