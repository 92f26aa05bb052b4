using Ostrel.Engine.Graphics;
using Ostrel.Engine.Scenes;
using Ostrel.Logic.Core;

namespace Ostrel.Game.Ui.Framework;

/// <summary>Takes all touches while the game waits for the server, and shows that it does.</summary>
public sealed class NetActionLoading : Component
{
    private const float DelayBeforeSeen = 3;
    private const float Dimness = 150 / 255f;
    private const float TurnsPerSecond = 0.8f;

    private readonly List<string> owners = [];

    /// <summary>When it will be seen; null: it is as it was asked for.</summary>
    private double? seenFrom;

    public Image BgImage = null!;

    public Image LoadingWheelImg = null!;

    /// <summary>While set, nobody can hide it.</summary>
    public bool BlockedHiding { get; set; }

    public bool IsActive => Object.ActiveSelf;

    /// <summary>Whether the player sees that the screen is blocked.</summary>
    public bool IsInvisible { get; private set; }

    public void Show(bool invisible, string? owner, bool useDelay)
    {
        seenFrom = useDelay ? Clock.RealTime + DelayBeforeSeen : null;
        if (!IsActive) SetMode(invisible || useDelay);
        else if (!useDelay) SetMode(invisible);
        Object.ActiveSelf = true;
        if (!string.IsNullOrEmpty(owner)) owners.Add(owner);
    }

    public void Hide(string? owner)
    {
        if (BlockedHiding) return;
        if (!string.IsNullOrEmpty(owner)) owners.Remove(owner);
        if (owners.Count > 0)
        {
            Logging.Get("default").Info($"The screen stays covered for {string.Join(", ", owners)}");
            return;
        }

        Object.ActiveSelf = false;
        seenFrom = null;
    }

    protected override void OnCreated() => Object.ActiveSelf = false;

    protected override void OnUpdate()
    {
        LoadingWheelImg.Transform.LocalRotation -= 360 * TurnsPerSecond * Clock.UnscaledDelta;
        if (seenFrom is not { } time || Clock.RealTime <= time) return;
        seenFrom = null;
        SetMode(invisible: false);
    }

    private void SetMode(bool invisible)
    {
        IsInvisible = invisible;
        BgImage.Color = BgImage.Color.WithAlpha(invisible ? 0 : Dimness);
        LoadingWheelImg.Enabled = !invisible;
    }
}
