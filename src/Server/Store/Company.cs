using System.Globalization;
using System.Text.Json;
using Dapper;
using Microsoft.Data.Sqlite;
using Ostrel.Server.Content;

namespace Ostrel.Server.Store;

/// <summary>
/// Made-up members keep the real ones of their clan company. They take their time, leave the talking to real players when
/// there are several, and sleep at night.
/// </summary>
internal sealed class Company(SqliteConnection store, Society society, World world, DateTimeOffset time)
{
    /// <summary>In each clan of a real player about four of the others ask for cards every day.</summary>
    private const int StepsBetweenRequests = 36;

    private const int StepsBetweenTalks = 9;
    private const int MostNews = 5;

    /// <summary>Of every request of a made-up player so much is left to the real ones.</summary>
    private const int LeftToPlayers = 3;

    private const int Morning = 7, Bedtime = 22, Night = 23;

    private static readonly long Conversation = (long)TimeSpan.FromMinutes(3).TotalMilliseconds;

    private readonly long now = time.ToUnixTimeMilliseconds();

    private Talk Talk => world.Talk;

    public bool IsNight => time.Hour is >= Night or < Morning;

    public void Welcome(string clan, UserInfo newcomer, Random random)
    {
        var lines = Talk.Greetings.ToArray();
        random.Shuffle(lines);
        foreach (var (index, mate) in Mates(clan).Take(random.Next(2, 4)).Index())
            Intend(clan, mate, random.Next(4 + 12 * index, 12 + 30 * index), About(newcomer, lines[index]));
    }

    /// <summary>Somebody answers what a player has said, unless another player can.</summary>
    public void Answer(string clan, UserInfo speaker, string text, string language, Random random)
    {
        var isAmongPlayers = store.ExecuteScalar<bool>(
            """
            SELECT EXISTS (SELECT 1 FROM chat JOIN people ON people.key = chat.sender
                WHERE chat.clan = @clan AND chat.type = @PlainText AND chat.created > @since AND NOT people.made_up AND people.key <> @Key)
            """,
            new { clan, ClanChatMessage.PlainText, since = now - Conversation, speaker.Key });
        if (isAmongPlayers || random.Next(5) == 0)
            return;
        var lines = Talk.AnswersTo(text, language);
        foreach (var mate in Mates(clan).Take(1))
            Intend(clan, mate, random.Next(4, 16), About(speaker, OneOf(lines, random)));
    }

    /// <summary>The first friends give soon what a player has just asked for; others follow in the course of the day.</summary>
    public void HelpOut(string clan, Random random)
    {
        var request = society.Clans.Chat(clan)[^1].Index;
        foreach (var mate in Mates(clan).Take(random.Next(2, 5)))
            Intend(clan, mate, random.Next(15, 300), request: request);
    }

    /// <summary>Who got a card from a player is glad.</summary>
    public void Thank(string clan, string asker, UserInfo donor, Random random)
    {
        foreach (var mate in Mates(clan).Where(mate => mate.Key == asker))
            Intend(clan, mate, random.Next(4, 20), About(donor, OneOf(Talk.Thanks, random)));
    }

    public bool IsAboutToAct(string clan) =>
        store.ExecuteScalar<bool>("SELECT EXISTS (SELECT 1 FROM intentions WHERE clan = @clan AND due <= @now)", new { clan, now });

    /// <summary>Does what is due by now.</summary>
    public void Act(string clan)
    {
        var due = store.Query<(long Id, string Person, string? Line, int? Request)>(
            "SELECT id, person, line, request FROM intentions WHERE clan = @clan AND due <= @now ORDER BY due", new { clan, now }).ToList();
        foreach (var (id, person, line, request) in due)
        {
            store.Execute("DELETE FROM intentions WHERE id = @id", new { id });
            if (society.Find(person) is not { } mate || mate.ClanKey != clan)
                continue;
            store.Execute("UPDATE people SET seen = @now WHERE key = @person", new { now, person });
            if (line is not null)
                society.Clans.Say(clan, ClanChatMessage.LocalizedMessage, JsonSerializer.Deserialize<JsonElement>(line), mate);
            if (request is { } index)
                TryGive(clan, index, mate, 0);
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
            foreach (var (mate, line) in mates.Zip(Enumerable.Range(0, talks).Select(_ => FindTopic(clan, random)).Distinct()))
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
        if (IsNight || size >= world.Data.Globals.ClanMemberLimit / 2 || society.Clans.Find(clan) is not { Password: null } || random.Next(1 + size) >= steps)
            return;
        foreach (var stranger in society.Query("made_up AND clan IS NULL ORDER BY random() LIMIT 1", null))
        {
            store.Execute("UPDATE people SET clan = @clan, seen = @now WHERE key = @Key", new { clan, now, stranger.Key });
            society.Clans.Say(clan, ClanChatMessage.LocalizedMessage, new LocalizedText("STR_CLAN_CHAT_JOINED", ("name", stranger.Name)));
        }
    }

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

    /// <summary>They ask for what real members play, so that these have something to give.</summary>
    private void AskForCards(string clan, UserInfo mate, Random random)
    {
        var wanted = society.Query("clan = @clan AND NOT made_up", new { clan }).SelectMany(member => member.Units)
            .Where(card => world.Data.Units[card.Id].Rarity is Rarities.Common or Rarities.Rare).ToList();
        if (wanted.Count == 0)
            return;
        var card = wanted[random.Next(wanted.Count)].Id;
        society.Clans.Say(clan, ClanChatMessage.CardRequest, new CardRequest(card, world.Data.ClanDonations[world.Data.Units[card].Rarity].RequestAmount, []), mate);
    }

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

    /// <summary>The made-up members who are awake, in any order.</summary>
    private List<UserInfo> Mates(string clan) => IsNight ? [] : society.Query("clan = @clan AND made_up ORDER BY random()", new { clan });

    private void Intend(string clan, UserInfo mate, int seconds, LocalizedText? line = null, int? request = null) => store.Execute(
        "INSERT INTO intentions (clan, due, person, line, request) VALUES (@clan, @due, @Key, @line, @request)",
        new { clan, due = now + seconds * 1000L, mate.Key, line = line is null ? null : JsonSerializer.Serialize(line, Wire.Replies), request });

    private LocalizedText About(UserInfo player, string line) => new(line,
        ("name", player.Name), ("trophies", player.LastKnownTrophies.GetValueOrDefault(world.MainArena).ToString(CultureInfo.InvariantCulture)));

    private static string OneOf(string[] lines, Random random) => lines[random.Next(lines.Length)];
}
