using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.Core.Configuration;
using Ostrel.Game.Services.Core.Privacy;

namespace Ostrel.Game.Ui.Home.Settings;

public sealed class UsercentricsConfigNode : ConfigNode, IKeyedNode
{
    public static string ConfigKey => "usercentrics";

    /// <summary>How the question stands on the screen when it comes by itself.</summary>
    public UsercentricsPopupLayout PopupLayout { get; set; }

    /// <summary>No battle goes on while the player reads.</summary>
    public bool ShouldPauseGame { get; set; } = true;

    /// <summary>The question comes at each start, whatever was answered.</summary>
    public bool ForcePopupDisplay { get; set; }
}

public enum UsercentricsPopupLayout
{
    Default = 0,

    /// <summary>From the lower edge, over the whole width.</summary>
    Sheet = 1,
    BottomPopup = 2,
    CenterPopup = 3,
    Fullscreen = 4,
}

/// <summary>Asks once, when the player knows the game a little and nobody else speaks; later the settings lead to the same question.</summary>
public sealed class UsercentricsConsentView(Root root, IEngineHostService host, UsercentricsConfigNode node) : IConsentView
{
    private const string AskedKey = "ConsentAsked";

    private const int BattlesBefore = 3;

    public ConsentType SupportedConsentTypes => ConsentType.Legal;

    private bool WasAsked => !node.ForcePopupDisplay && root.DataSaver.HasKey(AskedKey);

    public async Task<ConsentViewResult> Show()
    {
        await host.Until(() => root.SocialLoginFinished);
        if (WasAsked) return Answer(root.Session.Consent.Has(PrivacyPolicySection.Attribution), root.Session.Consent.Has(PrivacyPolicySection.Tales));
        await host.Until(() => WasAsked || root.Session.User!.GetFinishedMissionCount() >= BattlesBefore);

        // Whoever has found the settings by himself has told his answer there.
        return WasAsked ? new ConsentViewResult([]) : await Ask(open => root.UiManager.Turns.Ask(Speaker.Privacy, AskedKey, open), node.PopupLayout);
    }

    public Task<ConsentViewResult> ShowLegalConsentManagement()
    {
        if (!root.UiManager.WindowManager.IsOpen(nameof(ConsentSettingsWindow))) return Ask(static open => open());
        Log.Error($"{nameof(UsercentricsConsentView)} is unable to show consent management view, this instance is already busy showing another view.");
        return Task.FromResult(new ConsentViewResult([]));
    }

    private static ConsentViewResult Answer(bool mayCount, bool mayKnow)
    {
        return new([For(ConsentServices.Reports, mayCount), For(ConsentServices.Tales, mayKnow)]);

        static Consent For(string service, bool agreed) => new(ConsentType.Legal, service, agreed ? ConsentStatus.Granted : ConsentStatus.Denied);
    }

    private Task<ConsentViewResult> Ask(Action<Func<WindowController?>> when, UsercentricsPopupLayout layout = UsercentricsPopupLayout.Fullscreen)
    {
        var answer = new TaskCompletionSource<ConsentViewResult>();
        when(() => ConsentSettingsWindow.Open(new(layout, node.ShouldPauseGame, (mayCount, mayKnow) =>
        {
            root.DataSaver.Save(AskedKey, true);
            answer.TrySetResult(Answer(mayCount, mayKnow));
        })));
        return answer.Task;
    }
}
