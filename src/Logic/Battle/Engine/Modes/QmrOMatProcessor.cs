using Ostrel.Logic.Battle.Engine.Input;

namespace Ostrel.Logic.Battle.Engine.Modes;

/// <summary>The device of one of two players at one machine: card buttons with lights and an energy display.</summary>
public interface IQmrOMatController
{
    /// <summary>Raised with the card's place in the deck, on any thread.</summary>
    event Action<int>? OnButtonPressed;

    void SetButtonsStates(IReadOnlyList<bool> lights);

    void SetEnergy(int energy);

    /// <summary>Forgets everyone who listens to presses.</summary>
    void ClearListeners();
}

/// <summary>Lets a device play one side.</summary>
public sealed class QmrOMatProcessor : GameProcessor
{
    private const int DeviceButtons = 6;

    private readonly IQmrOMatController controller;
    private readonly IBattleUiModel model;
    private readonly bool[] buttonStates = new bool[DeviceButtons];
    private readonly Lock pressLock = new();
    private List<int> buttonsPressed = [];
    private List<int> buttonsTaken = [];
    private int energy;
    private volatile bool gameOver;

    /// <summary>A device may miss the first messages, so the first steps send everything.</summary>
    private int initializer = 5;

    public QmrOMatProcessor(ComponentLookup lookup, IBattleUiModel model, IQmrOMatController controller)
        : base(lookup, Filter.CreateFilter(lookup.Projectile))
    {
        this.model = model;
        this.controller = controller;
        controller.OnButtonPressed += OnButtonPress;
        lookup.Logic.Events.OnLoss += OnGameOver;
        lookup.Logic.Events.OnVictory += OnGameOver;
    }

    protected override void Run(IRunContext context)
    {
        if (gameOver)
            return;
        PressButtons();

        var sendAll = initializer > 0;
        if (sendAll)
            initializer--;
        if (UpdateButtonStates() || sendAll)
            controller.SetButtonsStates(buttonStates);
        var newEnergy = (int)model.Energy.Value;
        if (newEnergy != energy || sendAll)
            controller.SetEnergy(energy = newEnergy);
    }

    private void OnButtonPress(int index)
    {
        if (gameOver)
            return;
        lock (pressLock)
            buttonsPressed.Add(index);
    }

    /// <summary>Presses the cards that can be played now; one that must be aimed begins to wait for its position.</summary>
    private void PressButtons()
    {
        lock (pressLock)
            (buttonsPressed, buttonsTaken) = (buttonsTaken, buttonsPressed);
        foreach (var index in buttonsTaken)
        {
            if (index >= 0 && index < model.UnitButtons.Count && model.UnitButtons[index].Available)
                model.UnitButtons[index].InternalUse();
        }
        buttonsTaken.Clear();
    }

    private bool UpdateButtonStates()
    {
        var changed = false;
        for (var i = 0; i < Math.Min(DeviceButtons, model.UnitButtons.Count); i++)
        {
            var available = model.UnitButtons[i].Available;
            changed |= available != buttonStates[i];
            buttonStates[i] = available;
        }
        return changed;
    }

    private void OnGameOver(MissionRecord record)
    {
        gameOver = true;
        controller.SetEnergy(0);
        Array.Clear(buttonStates);
        controller.SetButtonsStates(buttonStates);
        controller.ClearListeners();
    }
}
