using System.Diagnostics;
using Ostrel.Engine;
using Ostrel.Frame.Core;
using Ostrel.Frame.Ui;
using Ostrel.Game.Battle;
using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.Core.Analytics;
using Ostrel.Game.Services.Core.Configuration;
using Ostrel.Game.Services.Core.Privacy;
using Ostrel.Game.Services.Partners;
using Ostrel.Game.Services.Reports;
using Ostrel.Game.Ui.Home.Settings;
using Ostrel.Tools;

namespace Ostrel.Bench;

/// <summary>
/// What reports cost the frames of a crowded battle in a real window. Telling of a battle's beginning or end, with every card,
/// may take 2 ms; the file is written meanwhile, by another thread. Needs a screen and a quiet machine.
/// </summary>
internal static class ReportFrames
{
    private const int Units = 40;
    private const int Battles = 100;

    public static void Run()
    {
        using var trial = new BattleTrial(ContentFolder.OfProgram, "l01_t01_pve10", crowd: Units);
        trial.PlayTo(10);
        trial.Window.IsPaced = false;
        var folder = Directory.CreateTempSubdirectory("ostrel-bench-");
        var consent = new Agreement();
        var reports = new FirebaseService(folder.FullName, consent, Root.Instance.DataSaver, TimeProvider.System);
        var core = SdkCore.Initializer = new CoreInitializer(
            [new(typeof(FirebaseService), () => reports), new(typeof(FacebookService), () => new FacebookService(consent, reports)), new(typeof(AppsFlyerService), () => new AppsFlyerService(consent, reports, Root.Instance.DataSaver, static () => false))],
            new Config(new PropertyTree()), TimeProvider.System);
        core.Initialize().Wait();

        var (begins, ends) = (new double[Battles], new double[Battles]);
        for (var battle = 0; battle < Battles; battle++)
        {
            begins[battle] = Time(() => Event.Send(Types.BattleLoaded, ""));
            trial.Window.Frame();
            ends[battle] = Time(() => Event.Send(Types.BattleQuit, ""));
            trial.Window.Frame();
        }

        var events = new double[Battles];
        for (var i = 0; i < Battles; i++)
        {
            events[i] = Time(static () => AnalyticsManager.Track(AnalyticsEvent.shop_opened));
            trial.Window.Frame();
        }

        Console.WriteLine($"""
            a battle begins  {Describe(begins)}
            a battle ends    {Describe(ends)}
            a single event   {Describe(events)}
            """);
        core.Dispose();
        Console.WriteLine($"{folder.EnumerateFiles().Sum(static file => file.Length) >> 10} KB written");
        folder.Delete(recursive: true);
    }

    private static string Describe(double[] times)
    {
        Array.Sort(times);
        return $"median {times[times.Length / 2]:0.00} ms, nine in ten {times[times.Length * 9 / 10]:0.00} ms";
    }

    private static double Time(Action action)
    {
        var start = Stopwatch.GetTimestamp();
        action();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    /// <summary>Somebody who has said yes to everything.</summary>
    private sealed class Agreement : IConsentService
    {
        public event Action<ConsentType>? ConsentChanged { add { } remove { } }

        public event Action<ConsentType, string?, ConsentStatus>? ConsentStatusChanged { add { } remove { } }

        public event Action<string>? AskForConsentFailed { add { } remove { } }

        public IReadOnlyCollection<Consent> GetConsents(ConsentType consentType) => [];

        public ConsentStatus GetConsentStatus(string serviceId) => ConsentStatus.Granted;

        public bool DidAskForConsent(ConsentType consentType) => true;

        public Task<ConsentViewResult> AskForConsentAsync(ConsentType consentType) => Task.FromResult(new ConsentViewResult([]));

        public Task<ConsentViewResult> OpenConsentManagementAsync() => AskForConsentAsync(ConsentType.All);
    }
}
