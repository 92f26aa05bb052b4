namespace Ostrel.Game.Ui.Cards;

/// <summary>The picture of an arena that can be pressed.</summary>
public sealed class ArenaCardController : UiComponent
{
    public Action<ArenaCardController>? SelectAction { get; set; }

    public ArenaCardView View => Get<ArenaCardView>()!;

    public void OnClick() => SelectAction?.Invoke(this);
}

public sealed class ArenaCardView : UiComponent
{
    public Image ArenaImg = null!;
}
