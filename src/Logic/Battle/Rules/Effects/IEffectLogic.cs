using Ostrel.Logic.Battle.Engine.Ecs;

namespace Ostrel.Logic.Battle.Rules.Effects;

/// <summary>What effects of one type do. One object serves them all, so what an effect must remember stands in its components.</summary>
public interface IEffectLogic
{
    void Update(IRunContext context, int entity);

    /// <summary>Asked right after the update; a finished effect is removed.</summary>
    bool IsFinished(IRunContext context, int entity);
}
