using Ostrel.Game.Ui.Cards;

namespace Ostrel.Game.Ui.Home.Profile;

/// <summary>A deck hung up to dry: it can only be looked at.</summary>
public sealed class DeckLine : UiComponent
{
    private const float Swing = 3;

    private readonly List<CardController> hanging = [];

    /// <param name="deck">As many as there is room for.</param>
    public void Show(IEnumerable<CardInfo> deck)
    {
        Clear();
        var place = Root.Instance.Res.LoadTemplate("Prefabs/Ui/Components/Home/DeckCard")!;
        foreach (var info in deck)
        {
            var card = BaseCardContentLoader.CreateCard(BaseCardContentLoader.LoadCardTemplate(), info.Id);
            card.NotUpgradable = true;
            BaseCardContentLoader.FillCard(info, card);
            card.ShowCardCounter(false);
            card.SetDraggable(false);
            card.View.ShowEnergyEgg(false);
            card.View.CardButton.Enabled = false;
            card.View.ShowLevel(false);
            var pegged = place.Make(Object);
            pegged.Child("lblLevel")!.Get<Label>()!.Text = $"{info.Level}";
            var holder = pegged.Child("card")!;
            holder.Transform.Rotation = hanging.Count % 2 == 0 ? Swing : -Swing;
            card.View.SetParent(holder.Rect);
            hanging.Add(card);
        }
    }

    protected override void OnDestroyed()
    {
        if (!Root.IsQuitting) Clear();
    }

    /// <summary>Gives the cards back, so that other screens can use them.</summary>
    private void Clear()
    {
        foreach (var card in hanging) Root.Instance.Res.DestroySceneObject(card.Object);
        hanging.Clear();
        Transform.Clear();
    }
}
