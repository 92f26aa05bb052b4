/*
 * Shows a chest as an icon with its number of guaranteed cards, and on a click a bubble with the
 * details. Init fetches the hints once and hands them to each bubble it makes, together with the
 * finished card text. The bubble places itself in Open and from then on watches the controls until
 * it destroys itself.
 */
using Ostrel.Engine.Templates;
using Ostrel.Logic.Definitions.Shop;

namespace Ostrel.Game.Ui.Arena.Chests;

/// <summary>A chest that a league gives. Touched, it tells what is in it.</summary>
public sealed class ChestDropItem : UiComponent
{
    public Template DetailTemplate { get; set; } = null!;

    /// <summary>Where the bubble hangs.</summary>
    public SceneObject detailContainer = null!;

    public Image chestImage = null!;
    public Label cardCounter = null!;
    public CButton actionButton = null!;

    public void Init(SlotChestDefinition chest)
    {
        var hints = Root.User.Data.Utils.GetChestHints(chest.ChestId, Root.User);
        cardCounter.Text = $"X {hints.Values.Sum(static hint => hint.Guaranteed)}";
        chestImage.Sprite = UiHelper.GetChestIcon(chest.ChestType);
        actionButton.Clicked += () =>
        {
            // The item may be shown small, but not what it tells.
            var window = Object.InParents<Window>()!.Object;
            // Made under the window and not under this item, whose scale it would inherit; the
            // place is therefore passed as a position of the container.
            DetailTemplate.Make(window).Get<ChestDropDetailItem>()!.Open(chest, cardCounter.Text, hints, detailContainer.Transform.Position);
        };
    }
}

/// <summary>A bubble with what a chest holds; the next press anywhere closes it.</summary>
public sealed class ChestDropDetailItem : UiComponent
{
    private const float HeightWithoutRareCards = 102;

    /// <summary>The point by which it hangs.</summary>
    public SceneObject pivot = null!;

    public Label coinsCounter = null!;
    public Label cardCounter = null!;
    public SceneObject atLeastContainer = null!;
    public SceneObject rareGo = null!;
    public Label rareCounter = null!;
    public SceneObject epicGo = null!;
    public Label epicCounter = null!;

    public void Open(SlotChestDefinition chest, string cards, IReadOnlyDictionary<string, ChestHint> hints, Vector3 place)
    {
        coinsCounter.Text = $"{chest.MinSC}-{chest.MaxSC}";
        cardCounter.Text = cards;
        var (rare, epic) = (hints[Rarities.Rare].Guaranteed, hints[Rarities.Epic].Guaranteed);
        (rareGo.ActiveSelf, rareCounter.Text) = (rare > 0, $"x{rare}");
        (epicGo.ActiveSelf, epicCounter.Text) = (epic > 0, $"x{epic}");
        atLeastContainer.ActiveSelf = rare + epic > 0;
        // Without guaranteed rare or epic cards their container is hidden, and the bubble shrinks
        // to close the gap. This comes before the placing below, which reads where the pivot is.
        if (rare + epic == 0) Rect.Size = Rect.Size with { Y = HeightWithoutRareCards };

        // Moves the whole bubble by the distance from pivot to place: a pivot at 40 and a place at
        // 100 give a shift of 60, which puts the pivot on the place.
        Transform.Position += place - pivot.Transform.Position;
        // Read from the parent's canvas, which must exist, so that the bubble's own canvas can be
        // sorted 50 above it.
        var above = Object.Parent!.Get<Canvas>()!.SortingOrder;
        UiManager.InsertCanvas(Object).SortingOrder = above + 50;
    }

    protected override void OnUpdate()
    {
        if (Stage.Controls.PointerWentDown || Stage.Controls.BackWasPressed) Object.Destroy();
    }
}
