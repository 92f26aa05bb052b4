using Ostrel.Game.Ui.Cards;

namespace Ostrel.Game.Ui.Rewards;

/// <summary>
/// Gives a card depth: its picture lies behind the frame, and its numbers stand in front. They shift against each other
/// while the card turns over, and as it leans towards the pointer.
/// </summary>
public sealed class CardZCoordModifier : UiComponent
{
    /// <summary>What is deeper is seen smaller, but must still fill the frame.</summary>
    private const float GrowthBehind = 0.008f;

    /// <summary>How much of the way to the pointer the card leans in a second.</summary>
    private const float Following = 7;

    private readonly List<(RectTransform Part, float Z, Vector2 Place, Vector3 Size)> parts = [];
    private Vector2 lean;

    /// <summary>Turns with the card.</summary>
    public RectTransform flight = null!;

    /// <summary>In units of the card; what is in front of the frame has more than 0.</summary>
    public float PictureZ { get; set; } = -5;

    public float NumberZ { get; set; } = 4;

    public float CostZ { get; set; } = 9;

    public void Apply(CardController card)
    {
        UnApply();
        Lift(card.View.BackgroundImg.Object, PictureZ);
        Lift(card.View.UnitPortraitImg.Object, PictureZ / 2);
        Lift(card.View.cardLevelGo, NumberZ);
        Lift(card.Object.Children[0].Child(ObjectNames.Cards.PlusCount), NumberZ);
        Lift(card.View.EnergyGo, CostZ);
    }

    /// <summary>The card lies flat again, as everywhere else.</summary>
    public void UnApply()
    {
        foreach (var (part, _, place, size) in parts)
        {
            if (part.Object.IsDestroyed) continue;
            (part.AnchoredPosition, part.LocalScale, part.Depth) = (place, size, 0);
        }

        parts.Clear();
        lean = default;
    }

    protected override void OnLateUpdate()
    {
        if (parts.Count == 0) return;
        var screen = Stage.ScreenSize;
        var middle = Stage.Pointers.PlaceOf(Object) ?? screen / 2;
        var wanted = Vector2.Clamp((Stage.Controls.Pointer - middle) / (screen.Y / 2), -Vector2.One, Vector2.One);
        lean += (wanted - lean) * MathF.Min(1, Following * Clock.Delta);

        // Seen from the side it is narrow, and its depth lies open.
        var width = Math.Clamp(flight.LocalScale.X / MathF.Max(0.01f, flight.LocalScale.Y), 0.1f, 1);
        var turn = new Vector2(MathF.Sqrt(1 - width * width) / width, 0);
        foreach (var (part, z, place, _) in parts) part.AnchoredPosition = place + (lean + turn) * z;
    }

    private void Lift(SceneObject? thing, float z)
    {
        if (thing is null) return;
        var (part, size) = (thing.Rect, thing.Transform.LocalScale);
        parts.Add((part, z, part.AnchoredPosition, size));
        part.Depth = -z;
        if (z < 0) part.LocalScale = size * (1 - z * GrowthBehind);
    }
}
