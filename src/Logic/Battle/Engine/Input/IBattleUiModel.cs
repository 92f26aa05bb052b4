namespace Ostrel.Logic.Battle.Engine.Input;

/// <summary>How one side plays: its cards, hand and energy. Screens, devices and computer opponents all play through it.</summary>
public interface IBattleUiModel
{
    /// <summary>Raised with the button's entity when its play has taken effect.</summary>
    event Action<int>? OnButtonUsed;

    /// <summary>Raised with the picture name of the card when an effect is being cast.</summary>
    event Action<string>? OnSpellCasted;

    /// <summary>One button per card of the deck, in order.</summary>
    IReadOnlyList<IBattleUiButtonModel> UnitButtons { get; }

    IRechargeableValue Energy { get; }

    CardButtonSwitcher CardButtonSwitcher { get; }

    /// <summary>The button of the entity among the cards and their skills.</summary>
    IBattleUiButtonModel? GetButton(int entity);

    /// <summary>Whether a play that takes effect now can be paid. All who run a real-time battle find the same.</summary>
    bool CanTakeEffect(int entity);

    /// <summary>A play has taken effect: the energy is paid, the card recharges and the hand moves on.</summary>
    void UseUp(int entity);
}

/// <summary>The button of a card or of a unit's manual skill.</summary>
public interface IBattleUiButtonModel
{
    /// <summary>Raised after the button was pressed by something other than the screen.</summary>
    event Action? OnChange;

    int Entity { get; }

    int Cost { get; }

    /// <summary>The card's id, by which its picture is found.</summary>
    string ImageName { get; }

    int Stars { get; }

    /// <summary>The card can be played now. Ask before every press.</summary>
    bool Available { get; }

    /// <summary>How far the card has recharged, from 0 to 1.</summary>
    float ChargeState { get; }

    /// <summary>Uses left, -1 for unlimited.</summary>
    int RemainingUses { get; }

    /// <summary>Set from the press until the play takes effect.</summary>
    bool Lock { get; set; }

    /// <summary>The button of the skill that the player fires by hand from the card's units.</summary>
    IBattleUiButtonModel? SkillButtonModel { get; }

    /// <summary>Plays the card, or begins to wait for a position when it needs one.</summary>
    void Use();

    /// <summary>Plays the card for something other than the screen, which learns of it by <see cref="OnChange"/>.</summary>
    void InternalUse();

    /// <summary>Plays the card at a lane position.</summary>
    void InternalUse(float position);
}

/// <summary>A value that fills up by itself.</summary>
public interface IRechargeableValue
{
    float Value { get; }

    int MaxValue { get; }
}
