using Ostrel.Logic.Battle.Engine.Modes;
using KeyboardKey = Raylib_cs.KeyboardKey;

namespace Ostrel.Game.Ui.Arcade;

/// <summary>One player's part of the keyboard: six keys for six buttons. It has neither lights nor a display.</summary>
public sealed class QmrOMatKeyboardController : BehaviourBase, IQmrOMatController
{
    public const int Previous = 0;
    public const int Next = 1;
    public const int Ready = 5;

    private static readonly KeyboardKey[][] Keys =
    [
        [KeyboardKey.Q, KeyboardKey.W, KeyboardKey.E, KeyboardKey.R, KeyboardKey.T, KeyboardKey.Y],
        [KeyboardKey.Z, KeyboardKey.X, KeyboardKey.C, KeyboardKey.V, KeyboardKey.B, KeyboardKey.N],
    ];

    private KeyboardKey[] keyMapping = [];

    public event Action<int>? OnButtonPressed;

    /// <param name="player">0 or 1; nobody else has keys.</param>
    public void Init(int player) => keyMapping = player is 0 or 1 ? Keys[player] : [];

    /// <summary>What stands on the key of that button.</summary>
    public string NameOf(int button) => $"{keyMapping[button]}";

    public void SetButtonsStates(IReadOnlyList<bool> lights)
    {
    }

    public void SetEnergy(int energy)
    {
    }

    public void ClearListeners() => OnButtonPressed = null;

    protected override void OnUpdate()
    {
        for (var button = 0; button < keyMapping.Length; button++)
        {
            if (Stage.Controls.WasPressed(keyMapping[button])) OnButtonPressed?.Invoke(button);
        }
    }
}
