using System.Globalization;
using System.Text.Json;
using Dapper;
using Microsoft.Data.Sqlite;
using Ostrel.Server.Content;
using Ostrel.Server.Rules;

namespace Ostrel.Server.Store;

/// <summary>
/// Made-up members keep the real ones of their clan company. They take their time and leave the talking to real players when
/// there are several. At night only the watch at the fire is awake.
/// </summary>
internal sealed class Company(SqliteConnection store, Society society, World world, DateTimeOffset time)
{
    /// <summary>In each clan of a real player about four of the others ask for cards every day.</summary>
    private const int StepsBetweenRequests = 36;

    private const int StepsBetweenTalks = 9;
    private const int MostNews = 5;

    /// <summary>So many messages.</summary>
    private const int Remembered = 8;

    /// <summary>Of every request of a made-up player so much is left to the real ones.</summary>
    private const int LeftToPlayers = 3;

    private const int Morning = 7, Bedtime = 22, Night = 23;
    private const int Watch = 2;

    private static readonly long Conversation = (long)TimeSpan.FromMinutes(3).TotalMilliseconds;

    private readonly long now = time.ToUnixTimeMilliseconds();

    private Talk Talk => world.Talk;

    public bool IsNight => time.Hour is >= Night or < Morning;

    /// <summary>The first greet a newcomer within seconds; a minute later somebody asks for a card that he can give.</summary>
    public void Welcome(string clan, UserInfo newcomer, Random random)
    {
        var lines = Talk.Greetings.ToArray();
        random.Shuffle(lines);
        var hosts = AtTheFire(clan).Take(random.Next(2, 4)).ToList();
        foreach (var (index, mate) in hosts.Index())
            Intend(clan, mate, random.Next(4 + 12 * index, 12 + 30 * index), About(newcomer, lines[index]));
        if (hosts is [.., var last] && CardsOf(newcomer) is { Count: > 0 } cards)
            Intend(clan, last, random.Next(45, 75), card: cards[random.Next(cards.Count)]);
    }

    /// <summary>Whoever looks in does not find all lanterns out.</summary>
    public void KeepFire(string clan)
    {
        var members = society.Clans.Members(clan);
        if (!members.Exists(static member => member.IsOnline && Society.IsMadeUp(member.Key!)) && AtTheFire(clan) is [var first, ..])
            Note(first.Key!);
    }

    /// <summary>Somebody answers what a player has said, unless another player can. To one who sits there alone a stranger comes.</summary>
    public void Answer(string clan, UserInfo speaker, string text, string language, Random random)
    {
        var isAmongPlayers = store.ExecuteScalar<bool>(
            """
            SELECT EXISTS (SELECT 1 FROM chat JOIN people ON people.key = chat.sender
                WHERE chat.clan = @clan AND chat.type = @PlainText AND chat.created > @since AND NOT people.made_up AND people.key <> @Key)
            """,
            new { clan, ClanChatMessage.PlainText, since = now - Conversation, speaker.Key });
        if (!isAmongPlayers && (AtTheFire(clan).FirstOrDefault() ?? TakeIn(clan)) is { } mate)
            Intend(clan, mate, random.Next(4, 16), About(speaker, OneOf(Talk.AnswersTo(text, language), random)));
    }

    /// <summary>The first friends give soon what a player has just asked for; others follow in the course of the day.</summary>
    public void HelpOut(string clan, Random random)
    {
        var request = society.Clans.Chat(clan)[^1].Index;
        foreach (var mate in AtTheFire(clan).Take(random.Next(2, 5)))
            Intend(clan, mate, random.Next(15, 300), request: request);
    }

    /// <summary>Who got a card from a player is glad.</summary>
    public void Thank(string clan, string asker, UserInfo donor, Random random)
    {
        if (Society.IsMadeUp(asker) && society.Find(asker) is { } mate)
            Intend(clan, mate, random.Next(4, 20), About(donor, OneOf(Talk.Thanks, random)));
    }

    public bool IsAboutToAct(string clan) =>
        store.ExecuteScalar<bool>("SELECT EXISTS (SELECT 1 FROM intentions WHERE clan = @clan AND due <= @now)", new { clan, now });

    /// <summary>Does what is due by now.</summary>
    public void Act(string clan)
    {
        var due = store.Query<(long Id, string Person, string? Line, int? Request, string? Card)>(
            "SELECT id, person, line, request, card FROM intentions WHERE clan = @clan AND due <= @now ORDER BY due", new { clan, now }).ToList();
        foreach (var (id, person, line, request, card) in due)
        {
            store.Execute("DELETE FROM intentions WHERE id = @id", new { id });
            if (society.Find(person) is not { } mate || mate.ClanKey != clan)
                continue;
            Note(person);
            if (line is not null)
                society.Clans.Say(clan, ClanChatMessage.LocalizedMessage, JsonSerializer.Deserialize<JsonElement>(line), mate);
            if (request is { } index)
                TryGive(clan, index, mate, 0);
            if (card is not null && society.HasCard(card))
                Ask(clan, mate, card);
        }
    }

    /// <summary>What has happened in the clans of real players since the last time.</summary>
    public void LiveOn(int steps, Random random)
    {
        foreach (var clan in store.Query<string>("SELECT DISTINCT clan FROM people WHERE made_up = 0 AND clan IS NOT NULL").ToList())
        {
            Act(clan);
            WelcomeStrangers(clan, steps, random);
            if (Mates(clan) is not [var first, ..] mates)
                continue;
            var talks = Math.Min(MostNews, steps / StepsBetweenTalks + (random.Next(StepsBetweenTalks) < steps % StepsBetweenTalks ? 1 : 0));
            var lines = Enumerable.Range(0, talks).Select(_ => FindTopic(clan, random)).DistinctBy(static line => line.TextId).ExceptBy(LastSaid(clan), static line => line.TextId);
            foreach (var (mate, line) in mates.Zip(lines.ToList()))
                society.Clans.Say(clan, ClanChatMessage.LocalizedMessage, line, mate);
            if (random.Next(StepsBetweenRequests) < steps)
                AskForCards(clan, mates[^1], random);
            foreach (var request in society.Clans.Chat(clan).Where(message => message.Type == ClanChatMessage.CardRequest))
            {
                var isPlayers = !Society.IsMadeUp(request.SenderKey!);
                foreach (var mate in mates.Take(isPlayers ? steps : steps / StepsBetweenTalks))
                    TryGive(clan, request.Index, mate, isPlayers ? 0 : LeftToPlayers);
            }
        }
    }

    /// <summary>Made-up players join a clan that a player has founded, the first of them soon; half of its places stay free for real ones.</summary>
    private void WelcomeStrangers(string clan, int steps, Random random)
    {
        var size = society.Clans.Size(clan);
        if (!IsNight && size < world.Data.Globals.ClanMemberLimit / 2 && random.Next(1 + size) < steps)
            TakeIn(clan);
    }

    /// <summary>Somebody without a clan joins this one, if it has no password.</summary>
    private UserInfo? TakeIn(string clan)
    {
        if (society.Clans.Find(clan) is not { Password: null } || society.Query("made_up AND clan IS NULL ORDER BY random() LIMIT 1", null) is not [var stranger])
            return null;
        store.Execute("UPDATE people SET clan = @clan, seen = @now WHERE key = @Key", new { clan, now, stranger.Key });
        society.Clans.TellMove(clan, "STR_CLAN_CHAT_JOINED", stranger);
        return stranger;
    }

    /// <summary>The texts of the latest messages; nobody says the same again while they can still be read.</summary>
    private IEnumerable<string?> LastSaid(string clan) =>
        store.Query<string?>("SELECT payload ->> '$.textId' FROM chat WHERE clan = @clan ORDER BY number DESC LIMIT @Remembered", new { clan, Remembered });

    private LocalizedText FindTopic(string clan, Random random)
    {
        if (time.Hour == Bedtime)
            return new(OneOf(Talk.GoodNight, random));
        if (time.Hour < Morning + 2)
            return new(OneOf(Talk.Morning, random));
        switch (random.Next(4))
        {
            case 0 when society.Clans.ChestVictories(clan) is > 0 and var count:
                return new(OneOf(Talk.Chest, random), ("count", $"{count}"));
            case 1 when society.Query("clan = @clan AND NOT made_up AND trophies > 0 ORDER BY random() LIMIT 1", new { clan }) is [var player]:
                return About(player, OneOf(Talk.Climbing, random));
            default:
                return new(OneOf(Talk.SmallTalk, random));
        }
    }

    /// <summary>They ask for what a real member can spare.</summary>
    private void AskForCards(string clan, UserInfo mate, Random random)
    {
        var cards = society.Query("clan = @clan AND NOT made_up ORDER BY random() LIMIT 1", new { clan }).SelectMany(CardsOf).ToList();
        if (cards.Count > 0)
            Ask(clan, mate, cards[random.Next(cards.Count)]);
    }

    private void Ask(string clan, UserInfo mate, string card) =>
        society.Clans.Say(clan, ClanChatMessage.CardRequest, new CardRequest(card, world.Data.ClanDonations[world.Data.Units[card].Rarity].RequestAmount, []), mate);

    /// <summary>Those that a real player can give today.</summary>
    private List<string> CardsOf(UserInfo player) => society.LookUp(player.Key, visit => visit.Units.All
        .ConvertAll(static card => card.TypeId)
        .FindAll(card => world.Data.Units[card].Rarity is Rarities.Common or Rarities.Rare && visit.FindDonationLimit(card) is null)) ?? [];

    /// <param name="clan">The clan.</param>
    /// <param name="index">The message that asks.</param>
    /// <param name="mate">Who gives.</param>
    /// <param name="left">So many must be left for others.</param>
    private void TryGive(string clan, int index, UserInfo mate, int left)
    {
        if (society.Clans.Chat(clan).Find(message => message.Index == index) is not { } message)
            return;
        var asked = CardRequest.Of(message);
        if (message.SenderKey != mate.Key && !asked.ReceivedBy.ContainsKey(mate.Key) && asked.Received + left < asked.ReceiveLimit)
            society.Give(clan, message, mate);
    }

    /// <summary>The made-up members who have slept well, in any order.</summary>
    private List<UserInfo> Mates(string clan) => IsNight ? [] : society.Query("clan = @clan AND made_up ORDER BY random()", new { clan });

    /// <summary>Those who hear what a player says.</summary>
    private List<UserInfo> AtTheFire(string clan) =>
        IsNight ? society.Query("clan = @clan AND made_up ORDER BY key LIMIT @Watch", new { clan, Watch }) : Mates(clan);

    private void Note(string person) => store.Execute("UPDATE people SET seen = @now WHERE key = @person", new { now, person });

    private void Intend(string clan, UserInfo mate, int seconds, LocalizedText? line = null, int? request = null, string? card = null) => store.Execute(
        "INSERT INTO intentions (clan, due, person, line, request, card) VALUES (@clan, @due, @Key, @line, @request, @card)",
        new { clan, due = now + seconds * 1000L, mate.Key, line = line is null ? null : JsonSerializer.Serialize(line, Wire.Replies), request, card });

    private LocalizedText About(UserInfo player, string line) => new(line,
        ("name", player.Name), ("trophies", player.LastKnownTrophies.GetValueOrDefault(world.MainArena).ToString(CultureInfo.InvariantCulture)));

    private static string OneOf(string[] lines, Random random) => lines[random.Next(lines.Length)];
}
