namespace Ostrel.Logic.Battle.Engine.Components;

/// <summary>The animation that an entity's visual should show.</summary>
public sealed class AnimationComponentList(EntityManager manager)
    : ComponentList<AnimationComponentList.Animation>("Animation", manager)
{
    /// <param name="ChangedState">Still to be shown; None when there is nothing new.</param>
    /// <param name="CurrentState">The last one started.</param>
    public record struct Animation(AnimationStates ChangedState, AnimationStates CurrentState);

    public event Action<int, AnimationStates>? OnChanged;

    public void StartStateTransition(int entity, AnimationStates state)
    {
        this[entity] = new Animation(state, state);
        OnChanged?.Invoke(entity, state);
    }

    public void FinishStateTransition(int entity) => Components[entity].ChangedState = AnimationStates.None;
}
