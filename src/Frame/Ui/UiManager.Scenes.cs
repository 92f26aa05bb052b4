namespace Ostrel.Frame.Ui;

// How scenes change: cover the screen, leave the old scene, load the new one, enter it, uncover the screen.
public sealed partial class UiManager
{
    private bool isLoading;
    private SceneTask? loading;
    private TransitionBackground? transitionBg;

    /// <summary>Who still needs the screen covered: changes of scenes, and the loading screen as it goes.</summary>
    private int coverCount;

    /// <summary>A change of scenes is under way, to the end of its cover.</summary>
    public bool IsLoadingScene => loading is { HasEnded: false };

    public void LoadScene(string scene, object? data, bool withTransition, Action? onFinished = null, bool manualTransitionHide = false, string mainFrameSection = "") =>
        LoadScene(scene, new LoadSceneParam
        {
            Data = data,
            UsedTransition = withTransition ? new LoadSceneParam.Transition(KXUiConfig.Transition.FadeInFadeOut) : null,
            OnFinished = onFinished,
            MainFrameSection = mainFrameSection,
            ManualTransitionHide = manualTransitionHide,
        });

    public void LoadScene(string scene, LoadSceneParam? param = null)
    {
        if (isLoading) return;
        if (Root.Setup.Templates.Load(PathOf(scene)) is null)
        {
            Stage.Log.Error($"There is no scene \"{scene}\"");
            return;
        }

        param ??= new LoadSceneParam();
        LevelSceneCalledAction?.Invoke(scene, param.Data, param.UsedTransition is not null);
        isLoading = true;
        if (param.Data is not null) Root.Instance.PersistentData.PushData(scene, param.Data, overwrite: false);
        loading = StartTask(Load(scene, param, loading));
    }

    public void LoadSceneAsync(string sceneName, Action? onFinished = null)
    {
        StartTask(Load());

        IEnumerator<Wait> Load()
        {
            yield return Wait.NextFrame;
            if (Root.Setup.Templates.LoadScene(PathOf(sceneName), beside: true)) onFinished.Raise();
            else Stage.Log.Error($"There is no scene \"{sceneName}\"");
        }
    }

    public IEnumerator<Wait> UnloadScene(string sceneName, Action? onFinished = null)
    {
        yield return Wait.NextFrame;
        Root.Setup.Templates.UnloadScene(PathOf(sceneName));
        onFinished.Raise();
    }

    /// <summary>Covers the screen and takes no touches until <see cref="HideTransition"/>.</summary>
    public IEnumerator<Wait> ShowTransition(string mode)
    {
        coverCount++;
        Stage.Pointers.Enabled = false;
        if (!transitionBg.Alive()) transitionBg = Context.Factory.Create<TransitionBackground>("TransitionBackground")!;
        transitionBg.SetParent(Env.SceneCanvas.TopPanel);
        yield return Wait.For(transitionBg.StartTask(transitionBg.Show(mode)));
        yield return Wait.NextFrame;
        OnTransitionInFinished.Raise();
    }

    /// <summary>Uncovers the screen when all who covered it have let go.</summary>
    public IEnumerator<Wait> HideTransition(bool skipFade = false)
    {
        coverCount = Math.Max(0, coverCount - 1);
        if (coverCount > 0) yield break;
        Stage.Pointers.Enabled = true;
        if (!transitionBg.Alive()) yield break;

        // Whoever covers the screen meanwhile gets a cover of his own.
        var leaving = transitionBg;
        transitionBg = null;
        yield return Wait.For(leaving.StartTask(leaving.Hide(skipFade)));
        yield return Wait.NextFrame;
        leaving.Object.DestroyNow();
        OnTransitionOutFinished.Raise();
    }

    /// <summary>Goes back to the scene before this one and opens the windows that stood there; without one calls <paramref name="fallback"/>.</summary>
    public void RestorePreviousScene(Action fallback, Action? onFinished = null)
    {
        if (UiState.PreviousSceneSession() is not { } session)
        {
            fallback();
            return;
        }

        LoadScene(session.Scene.Name, session.Scene.Data, session.Scene.WithTransition, () =>
        {
            foreach (var window in session.Windows.ToList()) WindowManager.OpenWindow(window.Name, window.Param, window.AddBG, window.ToFrontLayer, skipAnim: true);
            onFinished.Raise();
        });
    }

    private static string PathOf(string scene) => $"Scenes/{scene}";

    private SceneState? StateOf(string scene) => Config.StateMachinesBehavs.FirstOrDefault(state => state.StateName == scene);

    private IEnumerator<Wait> Load(string scene, LoadSceneParam param, SceneTask? before)
    {
        if (before is not null) yield return Wait.For(before);
        if (param.UsedTransition is { } transition) yield return Wait.For(StartTask(ShowTransition(transition.Mode)));
        OnPreloadScene.Raise();
        windows.FinishClosing();
        yield return Wait.For(StartTask(LeaveScene(StateOf(CurrentScene()))));
        if (StateOf(scene) is { LoadingSceneFlag: true })
        {
            ReplaceScene(KXUiConfig.Scene.Loading);
            yield return Wait.For(StartTask(EnterScene(StateOf(KXUiConfig.Scene.Loading), param)));
            yield return Wait.NextFrame;
            yield return Wait.For(StartTask(LeaveScene(StateOf(KXUiConfig.Scene.Loading))));
        }

        ReplaceScene(scene);
        yield return Wait.For(StartTask(EnterScene(StateOf(scene), param)));
        yield return Wait.NextFrame;
        if (param.OpenWindow is { } window)
        {
            if (param.UsedTransition is not null && transitionBg.Alive()) yield return Wait.For(transitionBg.StartTask(transitionBg.FadeTask(toDark: true)));
            Try(window.Name, () => WindowManager.OpenWindow(window.Name, window.Param, window.AddBg));
        }

        if (param is { UsedTransition: { } cover, ManualTransitionHide: false }) yield return Wait.For(StartTask(HideTransition(cover.SkipFadeOnHide)));
        param.OnFinished.Raise();
    }

    /// <summary>The next load is accepted once everybody knows of this scene.</summary>
    private void ReplaceScene(string scene)
    {
        Root.Setup.Templates.LoadScene(PathOf(scene));

        // What the last scene has left goes while the screen is covered, and not in the middle of a battle.
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: false);

        // Whoever hears of the scene may open windows that belong to it.
        windows.LeaveScene();
        Event.Send(Types.SceneLoaded, scene);
        isLoading = false;
    }

    private IEnumerator<Wait> EnterScene(SceneState? state, LoadSceneParam param)
    {
        if (state is not { SceneUi.Length: > 0 }) yield break;
        CurrentSceneState = state;
        var data = Root.Instance.PersistentData.PopData(state.StateName);
        UiSceneController? controller = null;
        yield return Wait.For(StartTask(Context.Factory.CreateAsync<UiSceneController>(created => controller = created, state.SceneUi)));
        if (controller is null) yield break;
        controller.InjectUiContext(Context);
        Controllers.Add(controller);
        controller.View.SetParent(Env.SceneCanvas.BottomPanel);

        // A section that opens with the scene may have music of its own.
        if (state.MusicName.Length > 0) Context.SoundManager.ChangeMusic(state.MusicName);
        if (state.DestroyMainFrame) HideMainFrame();
        else if (state.ShowMainFrame) Try("The main frame", () =>
        {
            ShowMainFrame(param.MainFrameSection);
            MainFrame?.HudController?.ShowHUD(state.HudMode);
        });
        Try(controller.Name, () =>
        {
            if (data is null) controller.Init();
            else controller.Init(data);
        });
        Event.Send(Types.UiSceneLoaded, state.StateName);
    }

    /// <summary>Whatever fails, the player must get out from under the cover.</summary>
    private void Try(string who, Action show)
    {
        try
        {
            show();
        }
        catch (Exception error)
        {
            Stage.Log.Error($"{who} cannot show its scene", error);
        }
    }

    private IEnumerator<Wait> LeaveScene(SceneState? state)
    {
        if (state is null) yield break;
        if (state.StopMusicOnLeave)
        {
            var isSilent = false;
            Context.SoundManager.StopMusic(useFade: true, () => isSilent = true);
            yield return Wait.Until(() => isSilent);
        }

        if (state.SceneUi.Length == 0 || GetController(state.SceneUi) is not UiSceneController controller) yield break;
        try
        {
            controller.LeaveScene();
        }
        finally
        {
            Controllers.Remove(controller);
            controller.Object.Destroy();
        }
    }
}
