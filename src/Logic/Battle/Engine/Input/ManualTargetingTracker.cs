namespace Ostrel.Logic.Battle.Engine.Input;

/// <summary>
/// The cards that wait for the player to pick a position. Picked positions and cancels are resolved after the next logic step,
/// positions against the card that has waited longest.
/// </summary>
public sealed class ManualTargetingTracker(ComponentLookup lookup)
{
    private readonly Queue<DelayedEffect> activeEffects = new();
    private readonly Queue<float> effectsToAim = new();
    private bool cancelling;

    /// <summary>Raised with the button of the first card that waits.</summary>
    public event Action<int>? OnManualTargettingEffectStarted;

    /// <summary>Nothing waits any more.</summary>
    public event Action? OnManualTargettingEffectStopped;

    /// <param name="playerEntity">The character whose side holds the button.</param>
    public void RegisterTargetingEventForEntity(int buttonEntity, int playerEntity)
    {
        var effect = new DelayedEffect(buttonEntity, playerEntity);
        if (activeEffects.Contains(effect))
            return;
        activeEffects.Enqueue(effect);
        if (activeEffects.Count == 1)
            OnManualTargettingEffectStarted?.Invoke(buttonEntity);
    }

    /// <summary>The player picked a lane position.</summary>
    public void SelectedPos(float position) => effectsToAim.Enqueue(position);

    public void Cancel() => cancelling = true;

    /// <summary>Forgets everything, silently.</summary>
    public void ClearQueue()
    {
        activeEffects.Clear();
        effectsToAim.Clear();
    }

    /// <summary>Called after every logic step.</summary>
    public void Update()
    {
        if (cancelling && activeEffects.Count > 0)
        {
            ClearQueue();
            OnManualTargettingEffectStopped?.Invoke();
        }
        cancelling = false;
        while (effectsToAim.TryDequeue(out var position))
            Trigger(position);
    }

    private void Trigger(float position)
    {
        if (!activeEffects.TryDequeue(out var effect))
            return;
        if (activeEffects.Count == 0)
            OnManualTargettingEffectStopped?.Invoke();
        lookup.Logic.GetBattleModel(effect.PlayerEntity)?.GetButton(effect.ButtonEntity)?.InternalUse(position);
    }

    private readonly record struct DelayedEffect(int ButtonEntity, int PlayerEntity);
}
