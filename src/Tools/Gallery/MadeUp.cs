/*
 * Makes a player with cards, events, quests, chests, offers and news, and the clan, friends and
 * ranking around him, without a server. CreatePlayer starts from the player of BattleTrial, fills
 * him up and gives him a request queue that answers on the spot. That queue builds its answers
 * from Others, ClanOf and RankingOf, which Samples uses too, so a window sees the same people
 * whether it is told of them or asks. Root.Instance must exist before CreatePlayer is called,
 * since the actions take its DataSaver.
 */
using Ostrel.Logic.Player.Inbox;

namespace Ostrel.Tools.Gallery;

/// <summary>Somebody whose days are full, and those around him: whatever a window tells of a player, there is something to tell.</summary>
internal static class MadeUp
{
    private static readonly string[] Names = ["Pip", "Old Marnie", "Bertram", "Sir Wobble", "Juniper", "Dottie", "Captain Crumb", "Hazel", "Grumbold", "Tansy"];

    private static readonly string[] News = ["EVENTS", "OWL", "CLANS"];

    public static User CreatePlayer(Data data)
    {
        var user = BattleTrial.CreatePlayer(data, level: 5);
        // One reading of the clock serves all the times below, so that starts, ends and graces
        // keep their distances from each other.
        var (profile, now) = (user.Profile, DateTimeOffset.UtcNow.ToUnixTimeMilliseconds());
        (profile.Id, profile.Key, profile.Name, profile.ClanKey) = ("MIRA", "mira", "Mira", "clan");
        (profile.SoftCurrency, profile.HardCurrency, profile.CurrentXp) = (12_480, 365, 40);
        (profile.Progress.MapLeague, profile.Progress.MapRegion, profile.Progress.LeaguesFinished) = (2, 1, 1);
        profile.Progress.UpdateMapProgress(data);
        // Three copies more than the card requires, whatever its level.
        foreach (var card in user.Cards.Values) card.Count = card.CopiesRequired + 3;
        (user.Trophies[user.MainArena], user.LeagueIndexes[user.MainArena], user.HighestLeagueIndexes[user.MainArena]) = (data.Leagues[user.MainArena][2].Start + 40, 2, 2);
        // Every event of the data runs at once: begun a day ago, it ends in two days and its grace
        // a day later.
        profile.LiveOpsEvents.AddRange(data.LiveOpsEvents.Keys.Select(id => new ActiveLiveOpsEvent
        {
            Id = id, Status = ActiveLiveOpsEvent.Statuses.ONGOING, Progress = 3, RewardTierClaimed = -1, Stamina = 5,
            StartTime = now - Days(1), EndTime = now + Days(2), GraceEndTime = now + Days(3), LastStaminaTick = now,
        }));
        foreach (var quests in data.Quests.Values.GroupBy(static quest => quest.QuestType))
        {
            // At most four quests of each type, from untouched to complete: a task with a count of
            // 9 stands at 0, 3, 6 and 9. A quest without tasks gets an empty list.
            user.QuestProgress.Progress.AddRange(quests.Take(4).Select((quest, place) =>
                new QuestProgress.ProgressData { Id = quest.Id, TaskProgress = (quest.Tasks ?? []).ConvertAll(task => task.Count * place / 3) }));
        }

        user.QuestProgress.DailyRegenerationTimestamp = now + Days(0.4);
        profile.ChestSlots.AddRange(data.SlotChests.Keys.Take(3).Select((chest, place) => new ChestSlot { SlotId = place, ChestId = chest, FromLeague = 2 }));
        profile.Offers.CardOffers.AddRange(user.Cards.Keys.Select(static card => new Offers.CardOfferData { PrototypeId = card, Amount = 5, BaseSCCost = 80 }));
        // Messages are numbered from 1, and the key in the inbox has to be the same number as the
        // message's Id.
        foreach (var (place, news) in News.Index())
        {
            user.Inbox.Messages[place + 1] = new EventMessage
            {
                Id = place + 1, AssetName = "News", LastsUntil = now + Days(2),
                LocalizedMenuTitle = $"STR_NEWS_{news}_MENU", LocalizedTitle = $"STR_NEWS_{news}_TITLE", LocalizedSubtitle = $"STR_NEWS_{news}_SUB", LocalizedText = $"STR_NEWS_{news}",
            };
        }

        // Whatever the windows ask through these actions ends in MadeUpAnswers and reaches no
        // network.
        user.Actions = new NetActions(new MadeUpAnswers(), Root.Instance.DataSaver);
        return user;

        // Milliseconds, as in the timestamps it is added to; 0.4 days are 34,560,000.
        static long Days(double days) => (long)TimeSpan.FromDays(days).TotalMilliseconds;
    }

    /// <summary>Others, the strongest first.</summary>
    public static List<UserInfo> Others(IUser user) => [.. Names.Select((name, place) => new UserInfo
    {
        Id = name,
        Key = name,
        Name = name,
        ClanKey = "clan",
        IsOnline = place % 3 == 0,
        Vip = place == 1,
        LastKnownLevel = 12 - place,
        TeamPower = 900 - 40 * place,
        Customization = new()
        {
            BodyId = place % 2 == 0 ? Globals.OstrelMale : Globals.OstrelFemale,
            ProfilePhotoUrl = place % 3 == 0 ? $"{new PhotoChoice(Globals.OstrelMale, "hurrah", "beach")}" : null,
        },
        LastKnownTrophies = { [user.MainArena] = 640 - 31 * place },
        Units = [.. user.GetTeam(0).OfType<CardInfo>().Select(static card => new PublicUnit { Id = card.DefinitionId, Level = card.Level })],
    })];

    /// <summary>
    /// The leader is named by key: Names[0] is also the Key of the first one in Others. The clan's
    /// own key is the one that CreatePlayer and Others give as ClanKey.
    /// </summary>
    public static Clan ClanOf(IUser user) => new()
    {
        Key = "clan", Name = "The Late Breakfast", Icon = "ClanFlag7", Description = "We fight after the second cup.",
        UsePassword = false, Members = Others(user), Leader = Names[0],
    };

    /// <summary>The player stands in the middle.</summary>
    public static GetLeaderboardResponse RankingOf(IUser user)
    {
        // With 500 trophies he falls between the fifth of the others, who has 516, and the sixth,
        // who has 485, and so comes sixth of eleven.
        var own = new UserInfo { Id = user.Id, Key = "mira", Name = user.Name, Customization = user.Customization, LastKnownLevel = user.Level, LastKnownTrophies = { [user.MainArena] = 500 } };
        // Everybody here has an entry for the main arena; one without it would make the lookup
        // throw.
        var all = Others(user).Append(own).OrderByDescending(player => player.LastKnownTrophies[user.MainArena]).ToList();
        return new()
        {
            PlayersPosition = all.IndexOf(own) + 1,
            Records = [.. all.Select((player, place) => new GetLeaderboardResponse.Record
            {
                Id = player.Id, Key = player.Key, Nick = player.Name, Level = player.LastKnownLevel, Vip = player.Vip, Customization = player.Customization,
                Trophies = player.LastKnownTrophies[user.MainArena], Position = place + 1, ClanIcon = $"ClanFlag{place}",
            })],
        };
    }

    /// <summary>What the server would say to those who only ask; it grants nothing.</summary>
    private sealed class MadeUpAnswers : IRequestQueue
    {
        /// <summary>
        /// The callback runs and the request is completed before this returns, so a caller gets
        /// back a request that has already ended. The wait flag has no influence.
        /// </summary>
        public SentRequest AcceptRequest<T>(ActionRequest<T> request, Action<T>? callback, bool wait) where T : ActionResponse
        {
            var user = Root.User;
            // The condition on the friends' request always holds and only names the list. One of
            // the ten knocks and nine are friends; levels from 12 down to 3 make them last seen
            // one to ten hours ago. A request of another kind gets null.
            ActionResponse? answer = request switch
            {
                GetLeaderboardRequest => RankingOf(user),
                GetClanInfoRequest => new GetClanInfoResponse { Clan = ClanOf(user), Status = "OK" },
                FindFacebookFriendsRequest when Others(user) is var others => new FindFacebookFriendsResponse
                {
                    Knocking = others[..1], Friends = others[1..], Seen = others.ToDictionary(static friend => friend.Key, static friend => DateTimeOffset.UtcNow.AddHours(friend.LastKnownLevel - 13).ToUnixTimeMilliseconds()),
                },
                _ => null,
            };
            var sent = new SentRequest();
            // Without an answer the callback is not called; the caller learns of it only by the
            // end Failed.
            if (answer is T wanted) callback?.Invoke(wanted);
            sent.Complete(answer is null ? RequestEnd.Failed : RequestEnd.Answered);
            return sent;
        }

        /// <summary>
        /// Nothing is ever held back, as AcceptRequest completes each request itself.
        /// </summary>
        public void FlushRequests()
        {
        }
    }
}
