/*
 * Throws generated nonsense at the server in two ways. The first test finds the request types by
 * reflection, lets Make fill them from a pool of odd words and numbers, and sends them in mixed
 * batches; the verdict comes from the server's log. The second posts malformed and ill-typed JSON
 * to the other HTTP paths and accepts any answer below 500. The pool in words must be filled
 * before Make is first asked for a string, because it starts empty and picking from it would
 * throw.
 */
using System.Collections;
using System.Reflection;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Player;
using Ostrel.Logic.Protocol;

namespace Ostrel.Server.Tests;

/// <summary>Says everything that can be said, with values that make little sense. The server refuses it or does it, and never stumbles.</summary>
public sealed class OddRequestTests
{
    /// <summary>
    /// Found by reflection, so a new request type is tested without a change here. The array is
    /// shared and gets shuffled in place, which means its order carries no meaning.
    /// </summary>
    private static readonly Type[] Requests =
        [.. typeof(ActionRequest).Assembly.GetTypes().Where(static type => type is { IsAbstract: false } && type.IsAssignableTo(typeof(ActionRequest)) && type != typeof(UnreadableRequest))];

    /// <summary>
    /// Zero stands here twice and is therefore drawn twice as often. Convert.ChangeType checks
    /// ranges, so these values suit int, long and floating-point members; a byte or an unsigned
    /// member would throw in Make before anything is sent.
    /// </summary>
    private static readonly long[] Numbers = [int.MinValue, -1, 0, 0, 1, 2, 5, 60, int.MaxValue];

    /// <summary>
    /// The fixed seed makes a run repeat the same draws as long as the request types, the world's
    /// content and the order of calls to Make stay the same.
    /// </summary>
    private readonly Random random = new(7);
    private string[] words = [];

    [Fact]
    public async Task No_request_makes_the_server_stumble()
    {
        const int rounds = 20, together = 10;
        await using var server = await TestServer.StartAsync(cheats: true);
        var world = await server.WorldAsync();
        var player = await TestPlayer.BeginAsync(server);
        await player.AskAsync(new ApplyCheatRequest(true, null, null, 5));
        await player.AskAsync(new ApplyCheatRequest(false, null, null, 5));
        var clan = await player.JoinClanAsync();
        // Real keys stand among the nonsense so that some requests get past the first lookup and
        // reach the rules behind it.
        words =
        [
            "", " ", "\0", "../..", "'; --", new string('x', 400), "True", "Wick", "town-1", clan, player.Key, player.Profile.Info!.Id!, "arena", "Map", "Android", "Event",
            .. Some(world.Units.Keys), .. Some(world.Missions.Keys), .. Some(world.LiveOpsEvents.Keys), .. Some(world.Quests.Keys), .. Some(world.SlotChests.Keys), .. Some(world.StoreItems.Keys),
            .. Some(world.StoreItems.Values.SelectMany(static items => items).Select(static item => item.Value)), .. Some(world.OstrelGear.Select(static gear => gear.ID)),
        ];
        for (var round = 0; round < rounds; round++)
        {
            random.Shuffle(Requests);
            foreach (var chosen in Requests.Chunk(together))
            {
                // A refused batch is no failure here. The player boots again, so that the
                // following ten requests do not all meet the same refusal.
                if ((await player.SendAsync([.. chosen.Select(type => (ActionRequest)Make(type)!)])).ResponseCode != RequestBatchResponse.Ok)
                    await player.BootAsync();
            }
        }

        Assert.DoesNotContain(server.Log.Lines, static line => line.Contains("The server does not know", StringComparison.Ordinal));

        // Takes both ends of a list. Short ones give repeats, which do no harm: a, b, c, d becomes
        // a, b, c, b, c, d.
        string[] Some(IEnumerable<string> all) => [.. all.Take(3), .. all.TakeLast(3)];
    }

    [Fact]
    public async Task No_question_makes_a_service_stumble()
    {
        string[] names = ["name", "password", "next", "about", "text", "tag", "stars", "line", "language", "order", "received", "cancels", "unit", "last", "hidden", "heard", "adUnits", "ad_units", "event_type", "productId"];
        // Raw JSON fragments, among them a number beyond the range of a double, half of a
        // surrogate pair and lists where an object is expected.
        string[] values = ["null", "true", "-1", "1e400", "\"\"", "\"\\ud800\"", "\"\\u0000\"", "[]", "[null]", "[[1],{}]", "{}", """{"id":"1","ware":null,"pennies":1}"""];
        string[] paths =
        [
            "friends/new", "friends/login", "friends/password", "friends/away", "friends/me", "friends/invitation", "friends/bells", "letters", "rewardlog", "rating", "pennies/",
            "api/runtime/queue", "api/runtime/MoreGamesQueue", "api/queue", "api/event", "api/network", "come/%00", "drops/?%00&language=%00", "Tales/%2e%2e/x.json?lang=..", "Tales/?heard=,&count", "clanchatpolling?key=%00",
            "localization?lang=../English&hash=", "world?version=", "Data/../x.svg", "live?player=x&ticket=",
        ];
        await using var server = await TestServer.StartAsync();
        var player = await TestPlayer.BeginAsync(server);
        using var http = new HttpClient();
        http.DefaultRequestHeaders.Authorization = new("Player", $"{player.Key} {player.Session}");
        foreach (var path in paths)
        {
            Assert.InRange((int)(await http.GetAsync(new Uri(server.Address, path), TestContext.Current.CancellationToken)).StatusCode, 200, 499);
            // Each path gets 27 bodies: the 12 values bare, a lone brace, nothing, one object with
            // empty strings, and 12 objects that give all names the same value, such as
            // {"name":-1,"password":-1} and so on. The tripled braces print one literal brace
            // around the joined text.
            foreach (var body in values.Append("{").Append("").Append($"{{{string.Join(',', names.Select(static name => $"\"{name}\":\"\""))}}}").Concat(values.Select(value => $"{{{string.Join(',', names.Select(name => $"\"{name}\":{value}"))}}}")))
            {
                // Whoever guesses must not wait here for his turn.
                server.Clock.Advance(TimeSpan.FromHours(1));
                using var answer = await http.PostAsync(new Uri(server.Address, path), new StringContent(body), TestContext.Current.CancellationToken);
                Assert.True((int)answer.StatusCode < 500, $"{path} {body}: {answer.StatusCode}");
            }
        }
    }

    /// <summary>
    /// Builds a value of the given type by recursion. Null comes from nullable value types and from
    /// MakeOrForget, so a class that needs an instance of itself outside a list or map would never
    /// come to an end.
    /// </summary>
    private object? Make(Type type)
    {
        // Must come first: Nullable is generic with one argument and would otherwise be taken for
        // a list below.
        if (Nullable.GetUnderlyingType(type) is { } inner)
            return random.Next(3) == 0 ? null : Make(inner);
        if (type == typeof(string))
            return words[random.Next(words.Length)];
        if (type == typeof(bool))
            return random.Next(2) == 0;
        if (type == typeof(MissionRecordData))
            return random.Next(2) == 0 ? Records.Won() : new MissionRecordData();
        // Draws -1 to 5, as the upper bound is exclusive. Enum.ToObject accepts numbers that have
        // no name in the enum, which is wanted here.
        if (type.IsEnum)
            return Enum.ToObject(type, random.Next(-1, 6));
        if (type.IsPrimitive)
            return Convert.ChangeType(Numbers[random.Next(Numbers.Length)], type, null);
        // Two type arguments mean a map, one means a list. Up to two entries are made, and a key
        // drawn twice just overwrites its value.
        if (type.IsGenericType && type.GetGenericArguments() is [var key, var value])
        {
            var map = (IDictionary)Activator.CreateInstance(typeof(Dictionary<,>).MakeGenericType(key, value))!;
            for (var i = random.Next(3); i > 0; i--)
                map[Make(key)!] = MakeOrForget(value);
            return map;
        }
        if (type.IsGenericType || type.IsArray)
        {
            var element = type.GetElementType() ?? type.GetGenericArguments()[0];
            var list = (IList)Activator.CreateInstance(typeof(List<>).MakeGenericType(element))!;
            // Up to three elements. MakeOrForget leaves out one reference in twelve, but no plain
            // value, since a List of int cannot take null.
            for (var i = random.Next(4); i > 0; i--)
                list.Add(MakeOrForget(element));
            return list;
        }

        var constructor = type.GetConstructors().MaxBy(static constructor => constructor.GetParameters().Length)!;
        var made = constructor.Invoke([.. constructor.GetParameters().Select(parameter => Make(parameter.ParameterType))]);
        // The longest constructor has set what its parameters name; this fills the remaining
        // public setters, init ones included. Id keeps the value it was constructed with.
        foreach (var more in type.GetProperties().Where(property => property.SetMethod is { IsPublic: true } && property.Name != nameof(ActionRequest.Id) && !Array.Exists(constructor.GetParameters(), parameter => parameter.Name == property.Name)))
            more.SetValue(made, Make(more.PropertyType));
        return made;
    }

    /// <summary>In lists nobody looks for what is missing.</summary>
    private object? MakeOrForget(Type type) => !type.IsValueType && random.Next(12) == 0 ? null : Make(type);
}
