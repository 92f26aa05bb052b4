using System.Diagnostics;
using Ostrel.Engine.Graphics;
using Ostrel.Engine.Scenes;
using Ostrel.Logic.Core;

namespace Ostrel.Game.Resources;

/// <summary>Loads many small pictures without holding up a frame: they are answered in order, as many in each frame as there is time for.</summary>
public sealed class AsyncResourceFactory : Component
{
    private static readonly TimeSpan TimeInFrame = TimeSpan.FromMilliseconds(4);

    private readonly Queue<SpriteToLoad> spritesToLoad = [];

    public IResourceManager Res { get; private set; } = null!;

    public UiAsyncLoader Ui { get; private set; } = null!;

    public void Init(IResourceManager resManager)
    {
        Res = resManager;
        Ui = new UiAsyncLoader(this);
    }

    /// <summary>Answers in a later frame; with null when there is no such sprite.</summary>
    public void LoadSprite(string path, Action<Sprite?> onFinished) => spritesToLoad.Enqueue(new SpriteToLoad(path, onFinished));

    protected override void OnUpdate()
    {
        if (spritesToLoad.Count == 0) return;
        var started = Stopwatch.GetTimestamp();
        do
        {
            var next = spritesToLoad.Dequeue();
            ((Action<Sprite?>?)next.OnFinished).Raise(Res.Load<Sprite>(next.Path));
        }
        while (spritesToLoad.Count > 0 && Stopwatch.GetElapsedTime(started) < TimeInFrame);
    }

    private sealed record SpriteToLoad(string Path, Action<Sprite?> OnFinished);
}
