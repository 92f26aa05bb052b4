/*
 * Draws the buttons and the report for trying out ads inside TesterGUI, which calls Draw on each
 * pass while its menu is open. An Item both draws its button and tells whether it was pressed, so
 * drawing and acting happen in the same line. Draw also ties Note to the current QZSDK through
 * Hear, and Note fills the list that the report shows. End unties it and has to be called when the
 * menu goes. Icons, square and interrupter are made on demand and asked whether they are alive
 * before use.
 */
using Ostrel.Game.Services.Ads;
using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.CrossPromo;

namespace Ostrel.Tools;

/// <summary>The part of the tester's menu that shows tales in all their forms, tells what becomes of them, and puts their servers out of temper.</summary>
internal sealed class TaleTrials
{
    private const string Folder = "Prefabs/Ui/Components/Tales/";
    /// <summary>
    /// With the three fixed lines this makes 12, and the last label ends at 0.61 + 12 * 0.032 =
    /// 0.994 of the screen. One more would run over the edge.
    /// </summary>
    private const int LinesKept = 9;

    private static readonly Color Ground = new(0.08f, 0.06f, 0.14f, 0.88f);
    private static readonly string[] Moods = ["", "slow", "empty", "failing", "capped"];
    private static readonly AdUnit[] Units = [AdUnit.Rewarded, AdUnit.Interstitial, AdUnit.Banner, AdUnit.EmbeddedSquare, AdUnit.InteractiveIcon];

    private readonly List<string> happened = [];
    /// <summary>
    /// The service that Note is tied to at present; kept so that End can untie it from the same
    /// one.
    /// </summary>
    private QZSDK? heard;
    private InteractiveIconsUiOverlay? icons;
    private EmbeddedSquare? square;
    private InterstitialRegister? interrupter;
    /// <summary>
    /// The controller put aside while the fake one is in use. Null means that nothing is put aside,
    /// and the button's caption goes by that.
    /// </summary>
    private IAdController? real;

    public void Draw(TesterGUI menu)
    {
        if (menu.Item("Show Video", 0, 0)) Try(Format.REWARDED_VIDEO);
        if (menu.Item("Show Interstitial", 0.2f, 0)) Try(Format.INTERSTITIAL);
        if (menu.Item(real is null ? "Fake tales" : "Real tales", 0, 0.2f)) SwitchAds();
        if (menu.Item("Test screen", 0.2f, 0.2f)) TestVideoController.Open();
        if (menu.Item(interrupter.Alive() ? "Leave buttons alone" : "Interrupt at BtnBack", 0.6f, 0.3f)) SwitchInterrupter();
        DrawIcons(menu);
        DrawSquare(menu);
        // The buttons above work without these two services. What follows needs both, so the
        // report is missing, too, as long as one of them is.
        if (SdkCore.GetService<QZSDK>() is not { } tales || SdkCore.GetService<CrossPromoService>() is not { } queue) return;
        Hear(tales);
        if (menu.Item("Show Banner", 0.4f, 0)) tales.ShowBanner();
        if (menu.Item("Hide Banner", 0.6f, 0)) tales.Banner.HideBanner();
        if (menu.Item(tales.NoAds ? "Allow Ads" : "Disable Ads", 0.4f, 0.2f))
        {
            if (tales.NoAds) tales.AllowAds();
            else tales.DisableAds(permanent: false);
        }

        if (menu.Item("Disable for good", 0.6f, 0.2f)) tales.DisableAds(permanent: true);
        // Each press takes the next mood, and after "capped", at 4, comes (4 + 1) % 5 = 0, the
        // first. A mood that is not in the list has the index -1 and so also leads to the first.
        if (menu.Item($"The servers of tales are {(tales.Mood.Length == 0 ? "fine" : tales.Mood)}", 0, 0.5f, 1)) tales.Mood = Moods[(Array.IndexOf(Moods, tales.Mood) + 1) % Moods.Length];
        string[] lines =
        [
            $"{queue.ConfigNode.WaterfallsSource} has: {string.Join(", ", Units.Where(unit => queue.IsAdAvailable(unit)))}",
            $"The network {(tales.AdsProvider is { } network ? $"has: {string.Join(", ", Units.Where(unit => network.IsReady(unit, TestVideoController.Place)))}" : "waits until the player has said what he agrees to")}",
            $"It has told {Counted(IronSourceProvider.ShowedKey)} for a reward, {Counted(IronSourceProvider.CanceledKey)} of them not to the end",
            .. happened,
        ];
        // The ground grows with the number of lines and is filled before the labels, which would
        // otherwise lie beneath it.
        menu.Fill(menu.Share(0, 0.6f, 1, 0.032f * lines.Length + 0.02f), Ground);
        for (var i = 0; i < lines.Length; i++) menu.Label(menu.Share(0.01f, 0.61f + 0.032f * i, 0.98f, 0.032f), lines[i]);
    }

    public void End()
    {
        if (heard is not null) heard.Happened -= Note;
    }

    private static int Counted(string key) => Root.Instance.DataSaver.GetInt(key);

    private void SwitchInterrupter()
    {
        if (interrupter.Alive()) interrupter.Object.Destroy();
        else interrupter = (InterstitialRegister)new SceneObject(Root.Instance.Stage, nameof(InterstitialRegister)).Add(new InterstitialRegister { ButtonNames = ["BtnBack"] });
    }

    /// <summary>
    /// The template must exist in Folder and its object must carry a T; the exclamation marks check
    /// neither.
    /// </summary>
    private static T Make<T>(string template) where T : Component => Root.Setup.Templates.Make(Folder + template, Root.Instance.UiManager.Env.SceneCanvas.TopPanel.Object)!.Get<T>()!;

    private void DrawIcons(TesterGUI menu)
    {
        // An overlay that is still alive is used again, so repeated presses do not pile up new
        // ones.
        if (menu.Item("Show Icons", 0.4f, 0.1f)) (icons = icons.Alive() ? icons : Make<InteractiveIconsUiOverlay>("IconOverlay")).ShowAll();
        if (!icons.Alive()) return;
        if (menu.Item("Hide Icons", 0, 0.3f)) icons.HideAll();
        if (menu.Item("Unload Icons", 0.2f, 0.3f)) icons.UnloadAll();
        if (menu.Item(icons.OverrideIconSizeInLayout ? "Icons of any size" : $"Icons of {icons.IconSizeInMm} mm", 0.4f, 0.3f))
        {
            icons.OverrideIconSizeInLayout = !icons.OverrideIconSizeInLayout;
            icons.ShowAll();
        }
    }

    private void DrawSquare(TesterGUI menu)
    {
        if (menu.Item(square.Alive() ? "Remove Square" : "Show Square", 0.6f, 0.1f))
        {
            if (square.Alive()) square.Object.Destroy();
            else square = Make<EmbeddedSquare>("Square");
        }

        // Asked once more because the button above may just have made or removed the square.
        if (!square.Alive()) return;
        if (menu.Item("Next in Square", 0, 0.4f)) square.Next();
        if (menu.Item($"Square goes on: {(square.AutoDisplayNextCreation ? "yes" : "no")}", 0.2f, 0.4f)) square.AutoDisplayNextCreation = !square.AutoDisplayNextCreation;
        if (menu.Item($"Square repeats: {(square.LoopCreationInManualMode ? "yes" : "no")}", 0.4f, 0.4f)) square.LoopCreationInManualMode = !square.LoopCreationInManualMode;
    }

    private void Try(Format format)
    {
        // False is noted at once as "There is none"; a result is noted when the callback brings
        // it.
        if (!TestVideoController.Try(format, result => Note($"The game hears: {result}"))) Note("There is none");
    }

    private void SwitchAds()
    {
        var root = Root.Instance;
        var now = root.AdController;
        // The first press puts a fake controller in place and keeps the former in real. The second
        // puts that one back and empties real, so a third makes a new fake. The current controller
        // has to be read before it is replaced.
        root.AdController = real ?? new AdController(FakeAdController.Make(root));
        real = real is null ? now : null;
    }

    /// <summary>The services begin anew with each start of the game.</summary>
    private void Hear(QZSDK tales)
    {
        // Draw comes here on each pass, and without this check every pass would tie Note once more
        // and each event would be listed several times. End must run before heard changes, as it
        // unties from the service in heard.
        if (tales == heard) return;
        End();
        heard = tales;
        tales.Happened += Note;
    }

    private void Note(string line)
    {
        // The newest line stands first. Lines come singly, so removing the one at index 9 is
        // enough to keep nine.
        happened.Insert(0, line);
        if (happened.Count > LinesKept) happened.RemoveAt(LinesKept);
    }
}
