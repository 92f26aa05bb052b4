/*
 * Runs clans: founding, joining, leading, leaving, chatting, giving cards and claiming the clan
 * chest. Membership is the ClanKey in the player's own Match section, while the clan's row,
 * members, bans and chat are reached through society.Clans, so joining and leaving have to update
 * both sides. OwnClan and LedClan guard the methods that need membership or the lead. Card
 * requests travel as chat messages, which RequestCards writes and Donate reads back. Changes to
 * another player's state go through society.Change or society.Give, not through the visit.
 */
using System.Text.RegularExpressions;
using Ostrel.Logic.Player.Inbox;
using Ostrel.Server.Protocol;
using Ostrel.Server.Rules;
using Ostrel.Server.Store;
using static Ostrel.Logic.Definitions.Campaign.QuestDefinition;

namespace Ostrel.Server.Handlers;

/// <summary>Clans, their chat, and the cards that members give each other.</summary>
internal static partial class ClanMethods
{
    /// <summary>
    /// The chain reports the first obstacle it meets, and the result goes into the response instead
    /// of an exception. Payment and founding happen on Ok alone. A missing password passes the
    /// length check, because comparing null with a number is false.
    /// </summary>
    public static CreateClanResponse Create(Visit visit, Society society, CreateClanRequest request)
    {
        var result = visit.Match.ClanKey is not null ? ClanResults.AlreadyInClan
            : !ClanRules.IsName(request.Name) ? ClanResults.InvalidName
            : request.Description.Length > ClanRules.LongestText ? ClanResults.InvalidDescription
            : request.Password?.Length > ClanRules.LongestPassword ? ClanResults.InvalidPassword
            : society.Clans.IsNameTaken(request.Name) ? ClanResults.NameUsed
            : ClanResults.Ok;
        if (result == ClanResults.Ok)
        {
            visit.Pay(new Cost { Hard = visit.Data.Globals.ClanCost });
            Enter(visit, society, society.Clans.Found(request.Name, CheckIcon(request.Icon), request.Description, PasswordOrNone(request.Password), visit.Key));
        }
        return new() { CreateResult = result };
    }

    /// <summary>
    /// Replaces icon, description and password together, so a request without a password opens the
    /// clan. Key, name and leader are carried over by the copy. The texts are checked before the
    /// payment, so a rejected one costs nothing.
    /// </summary>
    public static EditClanResponse Edit(Visit visit, Society society, EditClanRequest request)
    {
        var clan = LedClan(visit, society);
        if (request.Description.Length > ClanRules.LongestText)
            return new() { EditResult = ClanResults.InvalidDescription };
        if (request.Password?.Length > ClanRules.LongestPassword)
            return new() { EditResult = ClanResults.InvalidPassword };
        visit.Pay(new Cost { Hard = visit.Data.Globals.ClanEditCost });
        society.Clans.Change(clan with { Icon = CheckIcon(request.Icon), Description = request.Description, Password = PasswordOrNone(request.Password) });
        return new() { EditResult = ClanResults.Ok };
    }

    public static JoinClanResponse Join(Visit visit, Society society, JoinClanRequest request)
    {
        if (visit.Match.ClanKey is not null || society.Clans.Find(request.Key) is not { } clan)
            throw new TooLateException("The player cannot join this clan.");
        // A ban is reported before a full clan, and that before a wrong password. A clan that has
        // reached the limit is full: with a limit of 50, the fiftieth member still gets in and the
        // next does not.
        var result = society.Clans.IsBanned(clan.Key, visit.Key) ? ClanResults.Banned
            : society.Clans.Size(clan.Key) >= visit.Data.Globals.ClanMemberLimit ? ClanResults.Full
            : clan.Password is not null && clan.Password != request.Password ? ClanResults.WrongPassword
            : ClanResults.Ok;
        if (result == ClanResults.Ok)
        {
            Enter(visit, society, clan);
            // The welcome depends on the answer of TellMove; if that is false, nobody greets.
            if (society.Clans.TellMove(clan.Key, "STR_CLAN_CHAT_JOINED", society.Portray(visit)))
                society.Company.Welcome(clan.Key, society.Portray(visit), visit.Random);
        }
        return new() { JoinResult = result };
    }

    /// <summary>
    /// The clan's row is fetched first, because OwnClan can no longer find it once ClanKey is
    /// cleared.
    /// </summary>
    public static EmptyResponse Leave(Visit visit, Society society, LeaveClanRequest request)
    {
        var clan = OwnClan(visit, society);
        visit.Match.ClanKey = null;
        var successor = society.Clans.Leave(clan, visit.Key);
        // The news is told if somebody is left to read it. The successor may be null, which
        // Promote ignores.
        if (society.Clans.Size(clan.Key) > 0)
            society.Clans.TellMove(clan.Key, "STR_CLAN_CHAT_LEFT", society.Portray(visit));
        Promote(society, clan, successor);
        return new();
    }

    public static FindClanResponse Search(Visit visit, Society society, FindClanRequest request) =>
        new() { Clans = society.Clans.Search(request.Query ?? "", request.MinTrophies, request.MaxTrophies, request.MinSize, request.MaxSize) };

    public static GetSuggestedClansResponse Suggest(Visit visit, Society society, GetSuggestedClansRequest request) =>
        new() { Clans = society.Clans.Suggest(visit.Trophies, visit.Data.Globals.ClanMemberLimit, visit.Key) };

    /// <summary>
    /// Clans can be looked at from outside, too. Others learn from UsePassword that there is a
    /// password; the text itself goes to the leader alone.
    /// </summary>
    public static GetClanInfoResponse GetInfo(Visit visit, Society society, GetClanInfoRequest request)
    {
        // The chat page takes a refusal for the news that the clan is gone.
        var clan = society.Clans.Find(request.Key) ?? throw new ImpossibleRequestException("There is no such clan.");
        if (clan.Key == visit.Match.ClanKey)
            society.Company.KeepFire(clan.Key);
        return new()
        {
            Clan = new Clan
            {
                Key = clan.Key,
                Name = clan.Name,
                Country = clan.Country,
                Icon = clan.Icon,
                Description = clan.Description,
                UsePassword = clan.Password is not null,
                CurrentPassword = clan.Leader == visit.Key ? clan.Password : null,
                Members = society.Clans.Members(clan.Key),
                Leader = clan.Leader,
                ClanChest = visit.Passes(Experimentation.ClanChestEnabled) ? society.Clans.Chest(clan.Key, visit.Key) : new(),
            },
        };
    }

    /// <summary>
    /// Leader is the one role that has an effect here: other valid names are accepted and change
    /// nothing, as does giving the lead to oneself. An unknown member has no clan key and is
    /// refused like a stranger.
    /// </summary>
    public static EmptyResponse AssignRole(Visit visit, Society society, AssignClanRoleRequest request)
    {
        var clan = LedClan(visit, society);
        if (!Enum.TryParse<Clan.Role>(request.Role, out var role) || society.Find(request.MemberKey)?.ClanKey != clan.Key)
            throw new TooLateException("Only members of the clan have a role in it.");
        if (role == Clan.Role.Leader && request.MemberKey != visit.Key)
        {
            society.Clans.Change(clan with { Leader = request.MemberKey });
            Promote(society, clan, request.MemberKey);
        }
        return new();
    }

    /// <summary>
    /// The lead goes to the first member in the list who is not the leader. A leader who is alone
    /// stays leader, and the request still succeeds.
    /// </summary>
    public static EmptyResponse ResignRole(Visit visit, Society society, ResignClanRoleRequest request)
    {
        var clan = LedClan(visit, society);
        if (society.Clans.Members(clan.Key).Find(member => member.Key != visit.Key) is { } successor)
        {
            society.Clans.Change(clan with { Leader = successor.Key });
            Promote(society, clan, successor.Key);
        }
        return new();
    }

    /// <summary>
    /// The leader cannot remove himself, and the target must belong to the same clan. The ban is
    /// what later makes Join answer Banned.
    /// </summary>
    public static EmptyResponse Kick(Visit visit, Society society, KickFromClanRequest request)
    {
        var clan = LedClan(visit, society);
        if (!Enum.IsDefined(typeof(KickFromClanRequest.KickReason), request.Reason)
            || request.Kick == visit.Key || society.Find(request.Kick) is not { } member || member.ClanKey != clan.Key)
            throw new TooLateException("This member cannot be removed.");
        society.Clans.Leave(clan, member.Key);
        society.Clans.Ban(clan.Key, member.Key);
        society.Clans.TellMove(clan.Key, "STR_CLAN_CHAT_KICKED", member);
        // The removed player is somebody else than the visitor, so his own ClanKey is cleared
        // inside society.Change, together with the letter that tells him the reason.
        society.Change(member.Key, kicked =>
        {
            kicked.Match.ClanKey = null;
            kicked.Send(new ClanMessage { ClanMsgType = "kicked", ClanName = clan.Name, ClanIcon = clan.Icon, KickReason = request.Reason });
        });
        return new();
    }

    public static GetClanChatResponse GetChat(Visit visit, Society society, GetClanChatRequest request)
    {
        society.Company.Act(OwnClan(visit, society).Key);
        // Fetched again because Act may have changed the clan; the earlier row could carry an
        // older Changed than the messages sent along with it.
        var clan = OwnClan(visit, society);
        return new() { Messages = society.Clans.Chat(clan.Key), LastUpdateTimestamp = clan.Changed };
    }

    /// <summary>
    /// The length is measured after trimming. TakeBreath stands last in the condition because it
    /// uses up speaking time: a text that fails an earlier check costs the player none.
    /// </summary>
    public static EmptyResponse Say(Visit visit, Society society, SendClanChatMessageRequest request)
    {
        // A refusal of this request would restart the game, so what cannot be said is just not said.
        if (request.Text.Trim() is { Length: <= ClanRules.LongestText } written && PlainText.Line(written) is var text && PlainText.IsSeen(text) && visit.Match.ClanKey is { } clan && TakeBreath(visit))
        {
            var player = society.Portray(visit);
            society.Clans.Say(clan, ClanChatMessage.PlainText, new { text }, player);
            society.Company.Answer(clan, player, text, visit.Language, visit.Random);
        }
        return new();
    }

    public static EmptyResponse RequestCards(Visit visit, Society society, RequestCardsRequest request)
    {
        var clan = OwnClan(visit, society);
        var card = visit.FindCard(request.Card) ?? throw new ImpossibleRequestException($"The player does not own \"{request.Card}\".");
        var rarity = visit.Data.Units[card.TypeId].Rarity;
        var epicToo = ClanRules.CanRequestEpicCards(society.Clans.ChestEnd, visit.Now, visit.Data.Globals);
        // Two things can stand in the way: the cooldown of the last request, or a card whose
        // rarity or highest level rules it out. Whether epic cards are allowed depends on when the
        // clan chest ends.
        if (visit.Now < visit.Match.NextRequestDonateTimestamp
            || !ClanRules.CanBeRequested(rarity, isMaxed: card.Level >= visit.Data.Globals.GetMaxUnitLevel(rarity), epicToo))
            throw new TooLateException($"\"{request.Card}\" cannot be asked for now.");
        var rules = visit.Data.ClanDonations[rarity];
        // The request starts with an empty list of givers. Donate finds it by its message index
        // and reads it back with CardRequest.Of.
        society.Clans.Say(clan.Key, ClanChatMessage.CardRequest, new CardRequest(card.TypeId, rules.RequestAmount, []), society.Portray(visit));
        // The wait depends on the rarity of the card just asked for: 7 hours put the next request
        // 25,200,000 milliseconds ahead.
        visit.Match.NextRequestDonateTimestamp = visit.Now + (long)TimeSpan.FromHours(rules.CooldownHours).TotalMilliseconds;
        society.Company.HelpOut(clan.Key, visit.Random);
        visit.Count(TaskType.requestCard);
        return new();
    }

    /// <summary>
    /// Gives one copy of a card for a request in the chat and pays the giver in coins. A request
    /// that is already fulfilled gives an empty answer and takes nothing.
    /// </summary>
    public static EmptyResponse Donate(Visit visit, Society society, DonateCardsRequest request)
    {
        var clan = OwnClan(visit, society);
        var message = society.Clans.Chat(clan.Key).Find(message => message.Index == request.MessageIndex);
        if (message is not { Type: ClanChatMessage.CardRequest } || message.SenderKey == visit.Key)
            throw new TooLateException("There is no such request.");
        var asked = CardRequest.Of(message);
        // Others may have been faster; the chat shows it in a moment.
        if (asked.IsFulfilled)
            return new();
        var rarity = visit.Data.Units[asked.CardRequested].Rarity;
        var rules = visit.Data.ClanDonations[rarity];
        // ReceivedBy tells how many copies this player has already given to this request, 0 if he
        // isn't listed. FindDonationLimit returns null when nothing forbids another one.
        if (visit.FindCard(asked.CardRequested) is not { } card || visit.FindDonationLimit(card.TypeId, asked.ReceivedBy.GetValueOrDefault(visit.Key)) is not null)
            throw new TooLateException("The player cannot give this card now.");

        // The giver's side is settled through the visit, and Give then passes the card on by way
        // of the message. All checks must be done by now.
        visit.AddCopies(card, -1);
        visit.Receive(new Reward { Soft = rules.RewardSC });
        visit.CountDonation(rarity);
        visit.Count(TaskType.donateCard);
        visit.Count(TaskType.donateCardsOfRarity, 1, wanted => wanted == rarity);
        var player = society.Portray(visit);
        society.Give(clan.Key, message, player);
        society.Company.Thank(clan.Key, message.SenderKey!, player, visit.Random);
        return new();
    }

    public static ClaimClanChestResponse ClaimChest(Visit visit, Society society, ClaimClanChestRequest request)
    {
        var clan = OwnClan(visit, society);
        var chest = society.Clans.Chest(clan.Key, visit.Key);
        var total = chest.Contributors.Values.Sum();
        // FindLast picks the highest tier reached, provided the tiers are sorted by rising
        // victories. With tiers at 10, 30 and 60, a total of 45 gives the one at 30, and a total
        // of 9 gives none and is refused. The total is the sum over all contributors.
        if (chest.State != ClanChestEvent.EventState.CLAIMING || visit.Data.ClanChestTiers.FindLast(tier => tier.Victories <= total) is not { } tier)
            throw new TooLateException("There is no clan chest to claim.");
        society.Clans.NoteClaim(clan.Key, visit.Key);
        var reward = visit.Roll(visit.ScaledChest(tier.ChestId));
        visit.Receive(reward);
        visit.Count(TaskType.getClanChest);
        return new() { Reward = reward };
    }

    /// <summary>
    /// The last step of both Create and Join. ClanKey is set before Publish, so that the player is
    /// published as a member.
    /// </summary>
    private static void Enter(Visit visit, Society society, ClanRow clan)
    {
        visit.Match.ClanKey = clan.Key;
        society.Publish(visit);
        visit.Count(TaskType.joinClan);
    }

    /// <summary>One letter is enough, however often the lead goes to and fro.</summary>
    private static void Promote(Society society, ClanRow clan, string? leader)
    {
        // The new leader may be another player, so his inbox is searched and filled inside
        // society.Change. A letter counts as the same if type and clan name match; once it has
        // left the inbox, a new one can be sent.
        const string type = "admin";
        if (leader is null)
            return;
        society.Change(leader, promoted =>
        {
            if (!promoted.Inbox.Messages.Values.OfType<ClanMessage>().Any(letter => letter.ClanMsgType == type && letter.ClanName == clan.Name))
                promoted.Send(new ClanMessage { ClanMsgType = type, ClanName = clan.Name, ClanIcon = clan.Icon });
        });
    }

    /// <summary>Some sentences may come at once, then one a second: others want to be heard, too.</summary>
    private static bool TakeBreath(Visit visit)
    {
        const int sentence = 1000, longestSpeech = 5 * sentence;
        // Whoever seems to have talked longer has set his clock.
        var talked = visit.Memory.TalkedUntil - visit.Now is > 0 and <= longestSpeech and var ahead ? ahead : 0;
        // TalkedUntil runs ahead of the clock by one second per sentence, at most five. Five
        // messages at once find 0, 1000, 2000, 3000 and 4000 milliseconds used and pass; the sixth
        // finds 5000 and is refused. A second later 4000 are left, and one more passes.
        if (talked + sentence > longestSpeech)
            return false;
        visit.Memory.TalkedUntil = visit.Now + talked + sentence;
        return true;
    }

    /// <summary>
    /// Having no clan and having the key of a clan that no longer exists end in the same refusal.
    /// </summary>
    private static ClanRow OwnClan(Visit visit, Society society) =>
        society.Clans.Find(visit.Match.ClanKey) ?? throw new TooLateException("The player is in no clan.");

    /// <summary>
    /// The pattern with var always matches and just gives the clan a name; the comparison with the
    /// leader decides.
    /// </summary>
    private static ClanRow LedClan(Visit visit, Society society) =>
        OwnClan(visit, society) is var clan && clan.Leader == visit.Key ? clan : throw new TooLateException("Only the clan's leader can do this.");

    /// <summary>Icons become file names on other players' screens.</summary>
    private static string CheckIcon(string icon) => IconRule().IsMatch(icon) ? icon : throw new ImpossibleRequestException("There is no such icon.");

    /// <summary>
    /// Null stands for an open clan in Join and GetInfo, so an empty password has to become null
    /// before it is stored.
    /// </summary>
    private static string? PasswordOrNone(string? password) => string.IsNullOrEmpty(password) ? null : password;

    /// <summary>
    /// Accepts 1 to 40 letters, digits, underscores and hyphens, hence no dots or slashes. The
    /// pattern ends in \z because $ would also accept a line break at the end.
    /// </summary>
    [GeneratedRegex(@"^[A-Za-z0-9_-]{1,40}\z")]
    private static partial Regex IconRule();
}
