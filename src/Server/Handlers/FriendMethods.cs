using Ostrel.Server.Friends;
using Ostrel.Server.Live;
using Ostrel.Server.Rules;
using Ostrel.Server.Store;
using static Ostrel.Logic.Definitions.Campaign.QuestDefinition;

namespace Ostrel.Server.Handlers;

/// <summary>The account that a profile belongs to, and the friends that come with it.</summary>
internal static class FriendMethods
{
    public static ExternalAccountLoginResponse LogInto(Visit visit, Society society, FacebookLoginRequest request, Bells bells) =>
        LogInto(visit, society, request.AccessToken, request.Overwrite, bells);

    /// <summary>Whatever kind of account a device speaks of: here there is one.</summary>
    public static ExternalAccountLoginResponse LogInto(Visit visit, Society society, SocialPlatformLoginRequest request, Bells bells) =>
        LogInto(visit, society, request.AccountId, request.Overwrite, bells);

    /// <summary>The account keeps the profile: the player may come back to it from anywhere.</summary>
    public static EmptyResponse LogOut(Visit visit, Society society, ExternalAccountLogoutRequest request)
    {
        society.Cloakroom.LogOut(visit.Key);
        return new();
    }

    public static EmptyResponse Abandon(Visit visit, Society society, AbandonProfileRequest request)
    {
        society.Cloakroom.Forget(visit.Key);
        GiveUp(visit, society);
        return new();
    }

    public static FindFacebookFriendsResponse Find(Visit visit, Society society, FindFacebookFriendsRequest request, Bells bells)
    {
        if (society.Cloakroom.Of(visit.Key) is not { } account)
            return new() { ResponseCode = FindFacebookFriendsResponse.RESPONSE_CODE_FACEBOOK_LOGIN_REQUIRED };
        visit.Count(TaskType.findFacebookFriends);
        CatchUp(visit, society, bells);
        var friends = society.Friendships.Of(account);
        friends.ForEach(friend => friend.IsOnline = bells.Hears(friend.Key));
        return new() { Friends = friends, Seen = society.Friendships.Seen(account), Knocking = society.Friendships.Knocking(account) };
    }

    public static EmptyResponse Invite(Visit visit, FriendInviteRequest request)
    {
        visit.Count(TaskType.friendInvite);
        return new();
    }

    /// <summary>A word may be a code of the shop, or the one by which a friend is found. The latter brings nothing yet.</summary>
    public static ConsumePromoCodeResponse SayWord(Visit visit, Society society, ConsumePromoCodeRequest request, Bells bells)
    {
        var answer = ShopMethods.RedeemCode(visit, request);

        // Nobody hears the hyphens of a word that he is told.
        var word = string.Join('-', request.Code.Split(' ', StringSplitOptions.RemoveEmptyEntries));
        return answer.Result == ConsumePromoCodeResponse.Results.Invalid && Accept(visit, society, word, bells) != Friendships.Welcome.Unknown
            ? new() { Result = ConsumePromoCodeResponse.Results.Valid }
            : answer;
    }

    /// <summary>Leads to the friend who waits for the player, or lets him wait for a friend, who hears of it.</summary>
    public static StartSyncPvpMissionResponse Fight(Visit visit, Society society, StartSyncPvpMissionRequest request, LiveArena arena)
    {
        if (society.Cloakroom.Of(visit.Key) is not { } account)
            return new() { ExpiredFacebookToken = true };
        var friends = society.Friendships.Of(account);
        if (friends.Find(friend => request.Friend is null ? arena.IsWaitingFor(visit.Key, friend.Key) : friend.Key == request.Friend) is not { } friend)
            return new() { NoFacebookFriends = true };
        return new() { BattleUrl = visit.ServerAddress + arena.Invite(society.Portray(visit), visit.ChooseBattlefield(), friend.Key) };
    }

    /// <param name="visit">The player.</param>
    /// <param name="society">The others.</param>
    /// <param name="proof">That he knows the password.</param>
    /// <param name="keepCurrent">His choice between two profiles, "True" or "False"; empty before he has made one.</param>
    /// <param name="bells">Tell his friends.</param>
    private static ExternalAccountLoginResponse LogInto(Visit visit, Society society, string proof, string keepCurrent, Bells bells)
    {
        var rooms = society.Cloakroom;
        if (rooms.Recognise(visit.Key, proof) is not { } account)
            throw new TooLateException("This login is over.");
        var hasNewPassword = rooms.ChangePassword(visit.Key, account);
        visit.Count(TaskType.facebookLogin);
        if (account.Player == visit.Key)
        {
            visit.LocksOthersOut = hasNewPassword;
            return new();
        }

        // A profile that belongs to somebody else stays with him; one that has hardly begun is no choice.
        var isOthers = rooms.OwnerOf(visit.Key) is not null;
        var previous = account.Player is null ? null : society.FindAccount(account.Player);
        if (previous is null && isOthers)
            return Leave(society.OpenAccount(), "new");
        if (previous is not null && (isOthers || keepCurrent == "False" || keepCurrent == "" && visit.IsUntouched))
            return Leave(previous, "old");
        if (previous is not null && keepCurrent == "")
            return new() { NeedsDecision = true, PreviousUserInfo = society.Find(previous.Key) ?? new() { Key = previous.Key } };

        if (previous is not null)
            society.Change(previous.Key, left => GiveUp(left, society));
        rooms.Keep(account, visit.Key);
        CatchUp(visit, society, bells);
        return new();

        ExternalAccountLoginResponse Leave(Account there, string type)
        {
            rooms.Keep(account, there.Key);
            rooms.Move(visit.Key, there.Key);
            if (!isOthers)
                GiveUp(visit, society);
            return new() { UseKey = there.Key, UseSessionKey = there.Session, LastResponseKey = (int)there.Request + 1, UserType = type };
        }
    }

    private static void CatchUp(Visit visit, Society society, Bells bells)
    {
        if (society.Friendships.CatchUp(visit) is { Player: { } host })
            bells.Ring(host, Notice.About(society.Portray(visit), Notice.Friend));
    }

    private static void GiveUp(Visit visit, Society society)
    {
        if (visit.Match.ClanKey is not null)
            ClanMethods.Leave(visit, society, new());
        society.Forget(visit);
    }

    /// <summary>Follows an invitation. Whoever has sent it hears of it at once if he is here.</summary>
    public static Friendships.Welcome Accept(Visit visit, Society society, string invitation, Bells bells)
    {
        var welcome = society.Friendships.Accept(visit, invitation, out var host);
        if (welcome == Friendships.Welcome.Full)
            throw new RefusedException("One of the two has no room for another friend.", "STR_FRIENDS_FULL");
        // An account without a profile has nobody who listens.
        if (welcome is Friendships.Welcome.Knocked or Friendships.Welcome.Friend && host is { Player: { } player })
            bells.Ring(player, Notice.About(society.Portray(visit), welcome == Friendships.Welcome.Friend ? Notice.Friend : Notice.Knock));
        return welcome;
    }
}
