using Ostrel.Frame.Resources;
using Ostrel.Game.Battle.Cameras;
using Ostrel.Game.Battle.Effects;
using Ostrel.Game.Battle.Field;
using Ostrel.Logic.Battle.Engine;

namespace Ostrel.Game.Battle;

/// <summary>What every figure, effect and cut-scene of a battle may need. There is one for each battle.</summary>
public sealed class Context
{
    public required IResourceManager ResourceManager { get; init; }

    public required ITextManager TextManager { get; init; }

    public required IPersistentData PersistentData { get; init; }

    public required BaseLog Log { get; init; }

    public required IBattleSession BattleSession { get; init; }

    public required BattleVisual BattleVis { get; init; }

    public IEffectManager Effects { get; set; } = null!;

    public BattleEnv BattleEnv { get; set; } = null!;

    public BattleLogic BattleLogic { get; set; } = null!;
}

/// <summary>What cut-scenes work with.</summary>
public sealed record CutSceneContext(
    CameraController CameraController, ICamera BattleCamera, IBattleSession BattleSession, BattleVisual BattleVisual, TouchManager TouchManager);
