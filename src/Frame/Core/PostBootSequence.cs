/*
 * Readies the game around the login and opens the map scene, unless a feature begins elsewhere.
 * Root starts Prepare while the login is under way, and Run on another instance once it has
 * finished; the two share only the root. Run drives Steps one move at a time, and the loading
 * screen stays until HideLoading hears that the map is there.
 */
using Ostrel.Frame.Resources;
using Ostrel.Frame.Ui;
using Ostrel.Frame.Ui.MainFrame;

namespace Ostrel.Frame.Core;

/// <summary>What follows the login: everything that needs the player is made ready, then the first scene opens.</summary>
internal sealed class PostBootSequence(Root root)
{
    private const string FirstScene = KXUiConfig.Scene.Map;

    private static readonly string[] FirstTemplates =
    [
        Paths.MainFrameTemplate,
        Paths.MainFrameContentsDir + "LandingContent",
        Paths.UiSceneDir + "UiSceneMap",
        "Scenes/MapScene",
    ];

    /// <summary>Runs the steps; what goes wrong in one of them is reported to <paramref name="failed"/>, and the rest is left.</summary>
    public IEnumerator<Wait> Run(Action<Exception> failed)
    {
        using var steps = Steps();
        while (true)
        {
            // An iterator cannot yield inside a try that has a catch, so only the move is guarded
            // and the wait is passed on below.
            try
            {
                if (!steps.MoveNext()) yield break;
            }
            catch (Exception error)
            {
                failed(error);
                yield break;
            }

            yield return steps.Current;
        }
    }

    /// <summary>Makes the first screens ready while the server is busy with the player.</summary>
    public IEnumerator<Wait> Prepare()
    {
        foreach (var path in FirstTemplates.Concat(KXUiCache.Templates))
        {
            // Waiting before each load spreads the templates over frames, one in each, instead of
            // halting a single frame for all.
            yield return Wait.NextFrame;
            root.Res.LoadTemplate(path)?.Prepare();
        }
    }

    private IEnumerator<Wait> Steps()
    {
        LevelLoadingVisual.Show(showPrivacyPolicy: true);
        LevelLoadingVisual.SetClientAndUserID();
        root.Session.User!.Actions.CheckAgreement(reply =>
            root.PersistentData.PushData(KXUiConfig.DataKey.GdprServerTimestamp, reply.AgreementTimeStamp, overwrite: true));
        root.Res.ObjectPool.PoolTransform = new SceneObject(root.Stage, "ObjectPool") { KeepAcrossScenes = true }.Transform;

        root.TickLoading();
        yield return Wait.For(root.StartTask(root.Sound.LoadSoundDef()));
        root.TickLoading();
        yield return Wait.For(root.StartTask(root.Localizator.ReloadTextsFilesFromServer()));
        root.TickLoading();
        yield return Wait.NextFrame;
        root.UiManager.DoPostInit();
        var cache = (KXUiCache)root.Object.Add(new KXUiCache(root.UiManager));
        yield return Wait.For(cache.StartTask(cache.Cache(static () => { })));
        root.TickLoading();
        yield return Wait.NextFrame;

        yield return Wait.For(root.StartTask(Root.Setup.Features.Welcome(root)));
        // Set only after Welcome has ended: until then Root does not start its resume sequence
        // when the game comes back from a pause.
        root.SocialLoginFinished = true;
        // HideLoading is not registered on this way, so this sequence leaves the loading screen
        // up.
        if (Root.Setup.Features.BeginElsewhere(root)) yield break;
        // Registered before the load begins, so that the event cannot be missed.
        root.UiManager.EventDispatcher.Register(Types.UiSceneLoaded, HideLoading);
        root.UiManager.LoadScene(FirstScene, null, withTransition: false, root.TickLoading, mainFrameSection: UiManager.HomeSection);
    }

    private void HideLoading(string? scene)
    {
        // Another scene leaves the listener in place; the map removes it, so this runs to its end
        // once.
        if (scene != FirstScene) return;
        root.UiManager.EventDispatcher.Unregister(Types.UiSceneLoaded, HideLoading);
        LevelLoadingVisual.Hide();
        if (root.Object.Get<KXUiCache>() is { } cache) cache.StartTask(cache.DrawAhead());
    }
}
