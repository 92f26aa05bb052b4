/*
 * Tests how the core services start, how they wait for consent and how they deal with failures.
 * CoreInitializer runs small Service doubles on a fake clock, so a hanging start costs no real
 * waiting. The event, crash and partner tests go through StartConsent, whose view gives the answer
 * that the test chooses. Events reach the folder only after that answer, and a test awaits Written
 * before it reads the files. Exceptions and ReflectionUtility hold static state, which outlasts a
 * single test.
 */
using System.Text.Json;
using Microsoft.Extensions.Time.Testing;
using Ostrel.Game.Services;
using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.Core.Analytics;
using Ostrel.Game.Services.Core.Configuration;
using Ostrel.Game.Services.Core.Metadata;
using Ostrel.Game.Services.Core.Privacy;
using Ostrel.Game.Services.Core.Requests;
using Ostrel.Game.Services.Partners;

namespace Ostrel.Game.Tests.Services;

/// <summary>The mistakes that are reported here are those of the whole process: no game may run meanwhile.</summary>
[Collection(TestGame.Collection)]
public sealed class ServicesTests : IDisposable
{
    private readonly TestFolder folder = new();
    private readonly FakeTimeProvider time = new();

    public void Dispose() => folder.Dispose();

    /// <summary>
    /// The second value lists the places, counted from 1, of the services whose Initialize was
    /// called. A "!" in a kind sets StopsStart: in the first row the second service fails and the
    /// third is never begun. An "unmade" one throws in its factory, before it can report itself, so
    /// its 2 is missing while 3 and 4 still start.
    /// </summary>
    [Theory]
    [InlineData("good fails! good", "1 2")]
    [InlineData("good fails good", "1 2 3")]
    [InlineData("good hangs good", "1 2 3")]
    [InlineData("good unmade good good", "1 3 4")]
    [InlineData("good fails!ignored good", "1 2 3")]
    public async Task A_service_that_cannot_start_holds_up_nobody_for_long(string kinds, string begun)
    {
        var started = new List<string>();
        // The kind of the last row has StopsStart set as well, but as it is listed here its
        // failure does not end the start.
        var config = new Config(PropertyTree.FromJson("""{"servicesFacade":{"ignoredInitializationFailureTypes":["fails!ignored"]}}"""));
        ServiceEntry[] entries = [.. kinds.Split(' ').Select((kind, i) => new ServiceEntry(typeof(Service), () => kind == "unmade" ? throw new InvalidOperationException() : new Service(kind, () => started.Add($"{i + 1}"))) { Name = kind, StopsStart = kind.Contains('!') })];
        using var core = new CoreInitializer(entries, config, time);
        var start = core.Initialize();
        // A hanging service keeps the first start open here. A second call meanwhile answers false
        // and begins nothing again, or places would appear twice in the list.
        if (!start.IsCompleted) Assert.False(await core.Initialize());
        // The hanging task never ends by itself, so the loop is left only when the initializer
        // gives up by the fake clock. The short real delay lets continuations run between two
        // steps.
        while (!start.IsCompleted)
        {
            time.Advance(TimeSpan.FromSeconds(1));
            await Task.Delay(1, TestContext.Current.CancellationToken);
        }

        Assert.Equal((begun, kinds != "good fails! good"), (string.Join(' ', started), core.IsInitialized));
    }

    /// <summary>A letter is a service, small ones after it are those that it needs; x is missing, b stands there twice.</summary>
    [Theory]
    [InlineData("Ca Dc A", "A C D")]
    [InlineData("Ac Ca", "")]
    [InlineData("A Cx", "")]
    [InlineData("B Cb B", "")]
    public async Task What_a_service_needs_starts_before_it(string services, string expected)
    {
        // The types are mere keys by which services find each other. In "Ca Dc A", C needs A and D
        // needs C, so A starts first although it stands last. In "Ac Ca" the two need each other,
        // and no order is possible.
        var (started, kinds) = (new List<string>(), new Dictionary<char, Type> { ['a'] = typeof(int), ['b'] = typeof(long), ['c'] = typeof(char), ['d'] = typeof(bool), ['x'] = typeof(string) });
        var entries = from service in services.Split(' ')
                      select new ServiceEntry(kinds[char.ToLowerInvariant(service[0])], () => new Service("good", () => started.Add(service[..1]))) { Requires = [.. service[1..].Select(need => kinds[need])] };
        using var core = new CoreInitializer([.. entries], new Config(new PropertyTree()), time);
        // A list that cannot be put in order is refused as a whole: in "A Cx" not even A starts,
        // though it needs nothing.
        Assert.Equal(expected.Length > 0, await core.Initialize());
        Assert.Equal(expected, string.Join(' ', started));
    }

    /// <summary>Whatever a value says, it stays one part of the path.</summary>
    [Theory]
    [InlineData("{\"name\":\"Moss\"}", "Moss")]
    [InlineData("no JSON", null)]
    [InlineData(null, null)]
    public async Task A_question_is_asked_once(string? answer, string? name)
    {
        var asked = new List<string>();
        using var http = new HttpClient(new Server(address =>
        {
            asked.Add(address);
            return answer;
        }));
        // The value is escaped before it goes into the route: "../a b" becomes "..%2Fa%20b", so
        // its slash cannot lead to another path.
        var request = new JsonApiGetRequest<Dictionary<string, string>>(http, static () => Task.FromResult("http://host/"), new Route("come/{code}", new Dictionary<string, string> { ["{code}"] = "../a b" }));
        Assert.Equal(name, (await request.SendAsync(TestContext.Current.CancellationToken))?["name"]);
        // The request keeps its outcome, even when that is null because the answer was no JSON or
        // a 404; the server is not asked again.
        await request.SendAsync(TestContext.Current.CancellationToken);
        Assert.Equal(["http://host/come/..%2Fa%20b"], asked);
    }

    /// <summary>
    /// What follows the dot is cut off, and a region may have three letters in either case: deu
    /// becomes DE. For TJK the region falls back to US while the language tg is kept. A missing
    /// setting gives en and US.
    /// </summary>
    [Theory]
    [InlineData("pt_BR.UTF-8", "pt", "BR")]
    [InlineData("de_deu", "de", "DE")]
    [InlineData("tg_TJK", "tg", "US")]
    [InlineData(null, "en", "US")]
    public void A_device_tells_its_language_and_country_in_many_ways(string? setting, string language, string region) => Assert.Equal(new SystemLocale(language, region), SystemLocale.Parse(setting));

    [Fact]
    public async Task Events_wait_for_the_answer_and_a_refusal_leaves_none()
    {
        // The view reads this variable each time it is shown, so the later assignment changes the
        // player's answer.
        var answer = ConsentStatus.Granted;
        var consent = await StartConsent(() => new ConsentViewResult([new Consent(ConsentType.Legal, ConsentServices.Reports, answer)]));
        var events = new FirebaseService(folder, consent, new DeviceDataSaver(folder, ""), time);
        await events.Initialize(TestContext.Current.CancellationToken);
        var crashes = new FirebaseCrashlyticsService(folder, consent, time);
        await crashes.Initialize(TestContext.Current.CancellationToken);

        events.LogEventOnce("first_open");
        events.LogEventOnce("first_open");
        // Before the answer the event is held back without a trace in the folder. It is written
        // after consent, once for the two calls, and with the battle that makes the two lines
        // below.
        Assert.Empty(Directory.GetFiles(folder, "events*"));
        await consent.AskForConsentAsync(ConsentType.Legal);
        events.LogEvent("battle", new Dictionary<string, object?> { ["won"] = true, ["seconds"] = 1.5 });
        // Events are written in the background; without this wait the file could lack the last
        // line.
        await events.Written;
        var lines = File.ReadAllLines(Directory.GetFiles(folder, "events*").Single());
        Assert.Equal(2, lines.Length);
        Assert.EndsWith("""
            "event":"battle","won":true,"seconds":1.5}
            """.Trim(), lines[1]);
        crashes.LogException(new InvalidOperationException("broken"));
        Assert.Single(Directory.GetFiles(folder, "crash*"));

        answer = ConsentStatus.Denied;
        // The refusal also removes the files written under the earlier consent, not just later
        // events: both kinds of file were there a moment ago.
        await consent.OpenConsentManagementAsync();
        events.LogEvent("battle");
        await events.Written;
        crashes.LogException(new InvalidOperationException("broken"));
        Assert.Empty(Directory.GetFiles(folder, "events*").Concat(Directory.GetFiles(folder, "crash*")));
    }

    [Fact]
    public async Task The_older_half_of_the_events_goes_when_there_are_too_many()
    {
        // A thousand events of this length come to about 10 MB, well above the 6 MiB allowed
        // below, so some must have been dropped.
        const int each = 10_000;
        var consent = await StartConsent(static () => new ConsentViewResult([new Consent(ConsentType.Legal, ConsentServices.Reports, ConsentStatus.Granted)]));
        var events = new FirebaseService(folder, consent, new DeviceDataSaver(folder, ""), time);
        await events.Initialize(TestContext.Current.CancellationToken);
        await consent.AskForConsentAsync(ConsentType.Legal);
        for (var i = 0; i < 1000; i++)
        {
            events.LogEvent("battle", new Dictionary<string, object?> { ["number"] = i, ["text"] = new string('x', each) });
            // Waiting at every fiftieth event keeps the queue of unwritten text to about half a
            // megabyte.
            if (i % 50 == 0) await events.Written;
        }

        await events.Written;
        var files = Directory.GetFiles(folder, "events*");
        // The bounds are 2 and 6 MiB over all event files together. The lower one makes sure that
        // a good part of the events is kept.
        Assert.InRange(files.Sum(static file => new FileInfo(file).Length), 2 << 20, 6 << 20);
        // The file without "older" in its name is the one being written, and the newest event must
        // be its last line.
        Assert.Contains("\"number\":999", File.ReadLines(files.Single(static file => !file.Contains("older", StringComparison.Ordinal))).Last(), StringComparison.Ordinal);
    }

    /// <summary>What is known before waits in its order; a purchase does not.</summary>
    [Theory]
    [InlineData(ConsentStatus.Granted, "level_start,level_end,additional_data")]
    [InlineData(ConsentStatus.Denied, "")]
    public async Task Partners_hear_nothing_before_the_answer(ConsentStatus answer, string told)
    {
        var consent = await StartConsent(() => new ConsentViewResult([new Consent(ConsentType.Legal, ConsentServices.Reports, answer)]));
        var events = new FirebaseService(folder, consent, new DeviceDataSaver(folder, ""), time);
        var (network, attribution) = (new FacebookService(consent, events), new AppsFlyerService(consent, events, new DeviceDataSaver(folder, ""), static () => true));
        foreach (var service in (ICoreService[])[events, network, attribution]) await service.Initialize(TestContext.Current.CancellationToken);
        var data = new Dictionary<string, object?> { ["level"] = 1 };
        network.LogEvent("level_start", 1, data);
        network.LogPurchase(5, "USD");
        network.LogEvent("level_end", 1, data);
        // The dictionary is changed while both events still wait. They must say 1 all the same, so
        // the values have to be taken at the time of the call.
        data["level"] = 2;
        Assert.Equal((false, "unknown"), (network.IsSdkInitialized, attribution.InstallSource));

        await consent.AskForConsentAsync(ConsentType.Legal);
        // This holds for both rows: the partner services start once the question is answered,
        // whichever way. With Denied it is the event file that stays empty.
        Assert.Equal((true, true, "invitation"), (network.IsSdkInitialized, attribution.IsAttributionProviderStarted, attribution.InstallSource));
        await events.Written;
        var lines = Directory.GetFiles(folder, "events*").SelectMany(File.ReadLines).Select(static line => JsonDocument.Parse(line).RootElement).ToList();
        Assert.Equal(told, string.Join(',', lines.Select(static line => line.GetProperty("name").GetString())));
        // Only the two events logged before the answer carry the level; the third is
        // additional_data. With Denied there are no lines, and the check passes on none.
        Assert.All(lines.Take(2), static line => Assert.Equal(1, line.GetProperty("level").GetInt32()));
    }

    /// <summary>Also those of work that nobody waits for.</summary>
    [Fact]
    public async Task Mistakes_stop_who_builds_the_game_and_are_reported_from_players()
    {
        var consent = await StartConsent(static () => new ConsentViewResult([new Consent(ConsentType.Legal, ConsentServices.Reports, ConsentStatus.Granted)]));
        var crashes = new FirebaseCrashlyticsService(folder, consent, time);
        await crashes.Initialize(TestContext.Current.CancellationToken);
        try
        {
            // Without a diagnostics section mistakes are thrown, which is what the next line
            // relies on.
            Exceptions.Follow(Config.Read("{}"));
            Assert.Throws<InvalidOperationException>(static () => Exceptions.Throw(new InvalidOperationException()));
        }
        finally
        {
            // The setting holds for the whole process, so it is changed back even when the check
            // above fails. The rest of the test needs it as well, to have mistakes reported and
            // not thrown.
            Exceptions.Follow(Config.Read("""{"diagnostics":{"throwExceptions":false}}"""));
        }

        // Cancelled work is no mistake and leaves no crash file; only the failed task below does.
        Exceptions.Watch(Task.FromCanceled(new CancellationToken(canceled: true)));
        Assert.Empty(Directory.GetFiles(folder, "crash*"));
        Exceptions.Watch(Task.FromException(new InvalidOperationException("forgotten")));
        Assert.Contains("forgotten", File.ReadAllText(Directory.GetFiles(folder, "crash*").Single()), StringComparison.Ordinal);
        // The service hears of mistakes through the static Exceptions, which outlives this test,
        // so it is shut down before its folder goes.
        crashes.Deinitialize();
    }

    /// <summary>
    /// The home folder becomes "~". Elsewhere the user's name becomes "player", in capitals or not,
    /// but only as a whole word: a longer word that begins with it stays as it is.
    /// </summary>
    [Fact]
    public void A_crash_does_not_tell_who_plays() => Assert.Equal(
        "at ~/games/ostrel.cs and /mnt/player/x by the Annabel algorithm",
        FirebaseCrashlyticsService.WithoutPeople("at /home/anna/games/ostrel.cs and /mnt/Anna/x by the Annabel algorithm", "/home/anna", "anna"));

    [Fact]
    public async Task A_view_that_fails_does_not_spoil_the_others_answers()
    {
        var consent = await StartConsent(static () => ConsentViewResult.Failed("torn"));
        var failures = new List<string>();
        consent.AskForConsentFailed += failures.Add;
        var result = await consent.AskForConsentAsync(ConsentType.All);
        // The torn view costs only the Legal answer. The advertising identifier, asked in the same
        // round, still has its status Unavailable.
        Assert.Equal("torn", result.ConsentErrors![ConsentType.Legal]);
        Assert.Equal(["torn"], failures);
        Assert.Equal(ConsentStatus.Unavailable, Assert.Single(consent.GetConsents(ConsentType.AdvertisingIdentifier)).Status);
        Assert.True(consent.DidAskForConsent(ConsentType.All));
        // All is no sum of the single types here: it yields nothing although the advertising
        // identifier has a consent, while DidAskForConsent accepts it.
        Assert.Empty(consent.GetConsents(ConsentType.All));
    }

    private static async Task<ConsentService> StartConsent(Func<ConsentViewResult> answer)
    {
        var advertisingId = new AdvertisingIdService(static () => Task.FromResult(new AdvertisingIdInfo(IsSupported: false, "", ConsentStatus.Unavailable)));
        // The configuration names views by text. The "unknown" one has no factory below, and the
        // service must start regardless.
        var config = new Config(PropertyTree.FromJson("""
            {"consent":{"consentTypeViewConfigurations":[
              {"consentType":"AdvertisingIdentifier","consentViewTypeName":"id"},
              {"consentType":"Legal","consentViewTypeName":"law"},
              {"consentType":"Legal","consentViewTypeName":"unknown"}]}}
            """));
        // "law" is no key of the dictionary below; this entry leads it to "legal". It is static
        // and made anew by each test that comes here, so a repeated entry has to be harmless.
        ReflectionUtility.AddFormerTypeName("law", "legal");
        var service = new ConsentService(config, new Dictionary<string, Func<IConsentView>> { ["legal"] = () => new View(answer), ["id"] = () => new AdvertisingIdentifierConsentView(advertisingId) }, advertisingId);
        await service.Initialize(TestContext.Current.CancellationToken);
        return service;
    }

    private sealed class View(Func<ConsentViewResult> answer) : IConsentView
    {
        public ConsentType SupportedConsentTypes => ConsentType.Legal;

        /// <summary>
        /// The answer is fetched at each showing and not once, which lets a test change the
        /// player's mind between two questions.
        /// </summary>
        public Task<ConsentViewResult> Show() => Task.FromResult(answer());

        public Task<ConsentViewResult> ShowLegalConsentManagement() => Show();
    }

    private sealed class Server(Func<string, string?> answer) : HttpMessageHandler
    {
        /// <summary>
        /// A null answer becomes a 404, any other text a response with the default status 200.
        /// </summary>
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken) =>
            Task.FromResult(answer(request.RequestUri!.AbsoluteUri) is { } text ? new HttpResponseMessage { Content = new StringContent(text) } : new HttpResponseMessage(System.Net.HttpStatusCode.NotFound));
    }

    private sealed class Service(string kind, Action begun) : ICoreService
    {
        public Task Initialize(CancellationToken cancel)
        {
            // Reported before the outcome is decided, so failing and hanging services count as
            // begun too.
            begun();
            // The hanging task ignores the cancel token and never ends. The method is not async,
            // so a failure is thrown from the call itself and not handed back in a task.
            return kind switch
            {
                "good" => Task.CompletedTask,
                "hangs" => new TaskCompletionSource().Task,
                _ => throw new InvalidOperationException(kind),
            };
        }
    }
}
