namespace Ostrel.Game.Services.Core;

/// <summary>Lets services, which are no part of a scene, live in the game's frames.</summary>
public interface IEngineHostService
{
    event Action? FrameUpdate;

    /// <summary>The game goes to the background (true) or comes back.</summary>
    event Action<bool>? ApplicationPause;

    event Action? ApplicationQuit;

    SceneTask StartTask(IEnumerator<Wait> steps);

    /// <summary>Ends in the frame in which that is so; never, if the game ends before.</summary>
    Task Until(Func<bool> condition);

    /// <summary>Calls after so many seconds of game time.</summary>
    DelayedCall InvokeAfter(Action callback, float seconds);

    /// <summary>The same in time that neither slows down nor stops with the game.</summary>
    SceneTask InvokeAfterRealtime(Action callback, float seconds);
}

/// <inheritdoc cref="IEngineHostService"/>
public sealed class EngineHostService : Component, ICoreService, IEngineHostService
{
    public event Action? FrameUpdate;

    public event Action<bool>? ApplicationPause;

    public event Action? ApplicationQuit;

    public Task Initialize(CancellationToken cancel) => Task.CompletedTask;

    public Task Until(Func<bool> condition)
    {
        var end = new TaskCompletionSource();
        StartTask(Steps());
        return end.Task;

        IEnumerator<Wait> Steps()
        {
            yield return Wait.Until(condition);
            end.SetResult();
        }
    }

    public DelayedCall InvokeAfter(Action callback, float seconds) => After(seconds, callback);

    public SceneTask InvokeAfterRealtime(Action callback, float seconds)
    {
        return StartTask(Steps());

        IEnumerator<Wait> Steps()
        {
            yield return Wait.RealSeconds(seconds);
            callback();
        }
    }

    protected override void OnUpdate() => FrameUpdate?.Invoke();

    protected override void OnPaused(bool paused) => ApplicationPause?.Invoke(paused);

    protected override void OnQuit() => ApplicationQuit?.Invoke();
}
