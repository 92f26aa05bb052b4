using System.Numerics;
using Ostrel.Engine.Scenes;

namespace Ostrel.Game.Battle.Field;

/// <summary>Tells when the window has another size. There is one at most, and it survives all scenes; the newest replaces the older.</summary>
public sealed class ResolutionTracker : Component
{
    public static ResolutionTracker? Instance { get; private set; }

    /// <summary>Gets the new width and height in pixels.</summary>
    public event Action<Vector2>? ResolutionChanged;

    public Vector2 LastResolution { get; private set; }

    protected override void OnCreated()
    {
        Instance?.Object.Destroy();
        Instance = this;
        Object.KeepAcrossScenes = true;
        LastResolution = Stage.ScreenSize;
    }

    protected override void OnUpdate()
    {
        if (Stage.ScreenSize == LastResolution) return;
        LastResolution = Stage.ScreenSize;
        ResolutionChanged?.Invoke(LastResolution);
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
    }
}
