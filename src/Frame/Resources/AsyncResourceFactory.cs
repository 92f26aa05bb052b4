using System.Diagnostics;
using Ostrel.Frame.Ui.Widgets;

namespace Ostrel.Frame.Resources;

/// <summary>
/// Loads pictures for the menus without holding up a frame. Sprites are answered in order, as many in each
/// frame as there is time for.
/// </summary>
public sealed class AsyncResourceFactory : Component
{
    private static readonly TimeSpan TimeInFrame = TimeSpan.FromMilliseconds(4);

    private readonly Queue<SpriteToLoad> spritesToLoad = [];
    private IExperimentation experimentation = null!;

    public IResourceManager Res { get; private set; } = null!;

    public UiAsyncLoader Ui { get; private set; } = null!;

    public void Init(IResourceManager resManager, IExperimentation experimentation)
    {
        (Res, this.experimentation) = (resManager, experimentation);
        Ui = new UiAsyncLoader(this);
    }

    /// <summary>Answers in a later frame; with null when there is no such sprite.</summary>
    public void LoadSprite(string path, Action<Sprite?> onFinished) => spritesToLoad.Enqueue(new SpriteToLoad(path, onFinished));

    /// <summary>Hides an image until its picture has come, or lets it appear.</summary>
    public void EnableImageRenderer(Image? image, bool enable)
    {
        const float fadeTime = 0.15f;
        if (!image.Alive()) return;
        image.Enabled = enable;
        if (!enable || !experimentation.Passes(Experimentation.SpritesFade)) return;
        image.Get<Fader>()?.DestroyNow();
        image.Object.Add<Fader>().StartFade(fadeTime);
    }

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
