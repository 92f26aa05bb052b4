/*
 * Bundles a battle's result with its settings and the opponent, plus two optional callbacks.
 */
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;

namespace Ostrel.Game.Battle.Ending;

/// <summary>Both players with their crowns.</summary>
public sealed record PostBattleParams(BattleResult BattleResult, CustomSettings BattleExtraSettings, PostBattleOpponent Enemy)
{
    /// <summary>
    /// Stays null unless set in the initializer, so check it before calling.
    /// </summary>
    public Action? ContinueAction { get; init; }

    public Action? RematchAction { get; init; }
}

public sealed record PostBattleOpponent(string Name, CustomizationConfig? Customization, string BodyId);
