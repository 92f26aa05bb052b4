using Ostrel.Game.Battle.Ending;
using Ostrel.Logic.Battle.Engine.Input;

namespace Ostrel.Game.Battle;

/// <summary>The battle's display: hands of cards, energy, health, time. The battlefield works with it and can do without.</summary>
public interface IBattleHud
{
    /// <summary>A unit card or the skill of a hero is used.</summary>
    event Action<IBattleUiButtonModel>? UnitUseAction;

    /// <summary>A spell waits for its place, and its button would take it back.</summary>
    bool ExistsSpellCancel { get; }

    void Init(IBattleSession session, IBattleUiModel player, IBattleUiModel enemy);

    /// <summary>The button of that entity waits for the player to pick a place, and takes the spell back when pressed.</summary>
    void ShowSpellCancel(int buttonEntity, Action cancel);

    /// <summary>A place is picked; the buttons stay, but dimmed.</summary>
    void SetSpellCancelInactive();

    void HideSpellCancel();

    /// <summary>Whether the cards sound when they are pressed.</summary>
    void ToggleSFX(bool on);

    /// <summary>The battle is over, and was seen to its end.</summary>
    void ShowResult(ResultStatus status, PostBattleModel battle);
}
