using Ostrel.Engine.Templates;

namespace Ostrel.Game.Ui.Cards;

/// <summary>The cards of one faction, or all spells, with a count of those that the player has and a badge for new ones.</summary>
public sealed class FactionPanel : UiComponent
{
    public const string SlotPrefix = "Slot_";

    private readonly List<InventorySlot> slots = [];
    private IReadOnlyList<string>? unitIds;

    public NotificationIconBase notifIcon = null!;

    public Label? cardsOwnedCounter;

    /// <summary>Holds the slots.</summary>
    public SceneObject cards = null!;

    /// <summary>A faction of the definitions, or <see cref="CardUtils.SpellsPanel"/>.</summary>
    public string FactionName { get; set; } = "";

    /// <summary>In the order on screen.</summary>
    public IReadOnlyList<InventorySlot> Slots => slots;

    /// <summary>Only the first call counts.</summary>
    public void InitSlots(IReadOnlyList<string> unitIds, Template slotTemplate)
    {
        if (this.unitIds is not null) return;
        this.unitIds = unitIds;
        foreach (var id in unitIds)
        {
            var slot = Root.Instance.Res.Instantiate(slotTemplate, useObjectPool: true).Get<InventorySlot>()!;
            slot.Object.SetParent(cards, keepWorldPlace: false);
            (slot.Object.Name, slot.Id) = (SlotPrefix + id, id);
            slots.Add(slot);
        }

        if (unitIds.Count == 0) Hide();
    }

    /// <summary>Hides what the filter leaves out, and the cards that the player lacks when asked to: then the strongest stand first. Counts those that he has.</summary>
    public void RefreshPanel(bool onlyOwned, CardFilter.BaseCardFilter filter)
    {
        Arrange(byLevel: onlyOwned);
        foreach (var slot in slots) slot.Object.ActiveSelf = (!onlyOwned || IsOwned(slot)) && filter.IsFullFilled(Root.User.Data.Units[slot.Id]);
        if (!slots.Exists(static slot => slot.Object.ActiveSelf)) Hide();
        cardsOwnedCounter?.Text = $"{slots.Count(IsOwned)}/{slots.Count}";

        // What stands in the team is the player's.
        static bool IsOwned(InventorySlot slot) => slot.Card is null or { Owned: true };
    }

    public InventorySlot? Find(string unitId) => slots.Find(slot => slot.Id == unitId);

    public void ShowNotif(int count) => notifIcon.Show(count);

    public void Hide() => Object.ActiveSelf = false;

    public void Show() => Object.ActiveSelf = true;

    public void Reset()
    {
        foreach (var slot in slots) slot.Reset();
        ShowNotif(0);
    }

    private void Arrange(bool byLevel)
    {
        List<CardInfo> strongest = byLevel ? [.. unitIds!.Select(static id => Root.User.Cards.GetValueOrDefault(id)).OfType<CardInfo>()] : [];
        CardSorter.Sort(strongest, new CardSorter.LevelComparer(new CardSorter.RarityComparer2(new CardSorter.NameComparer(), opposite: true)));
        foreach (var (place, id) in strongest.Select(static card => card.Id).Union(unitIds!).Index())
        {
            var slot = Find(id)!;
            if (slots[place] == slot) continue;
            slots.Remove(slot);
            slots.Insert(place, slot);
            slot.Object.SiblingIndex = place;
        }
    }

    protected override void OnDestroyed()
    {
        if (Root.IsQuitting) return;
        foreach (var slot in slots) Root.Instance.Res.DestroySceneObject(slot.Object);
    }
}
