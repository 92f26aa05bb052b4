/*
 * Turns templates and unit data into ready cards. A caller loads a template, takes a card from the
 * object pool with CreateCard and passes it to a FillCard overload; the GetInitialized methods do
 * this for a whole team or collection. Units load their picture through LoadPortrait, while
 * rewards and gear go through FillPlain; both name the picture that the card now waits for, so
 * that one arriving late for an earlier use is dropped. Owned and NotUpgradable are set between
 * CreateCard and the fill, because they decide about the copies bar.
 */
using Ostrel.Engine.Templates;
using Ostrel.Game.Battle.Avatars;

namespace Ostrel.Game.Ui.Cards;

/// <summary>Makes the cards of all screens and fills them. Every fill sets all that it shows, whatever the card showed before.</summary>
public class BaseCardContentLoader
{
    /// <summary>
    /// Begins each portrait key. Show has to build the same text as FillPlain, or the loaded
    /// picture is ignored.
    /// </summary>
    private const string Portrait = "Portrait_";

    public static Template LoadCardTemplate(string? alternatePath = null)
    {
        var path = alternatePath ?? Paths.CardTemplate;
        // A missing template stops here with its path in the message, instead of surfacing later
        // as a null in Instantiate.
        return Root.Instance.Res.LoadTemplate(path) ?? throw new FileNotFoundException($"There is no template \"{path}\".");
    }

    /// <summary>A card that is not filled yet; by preference the one that last showed this card.</summary>
    public static CardController CreateCard(Template cardTemplate, string? cardId)
    {
        var card = Root.Instance.Res.Instantiate(cardTemplate, useObjectPool: true, cardId).Get<CardController>()!;
        // Init clears the button's listeners before it adds its own, so a pooled card runs
        // SelectAction once for a click, not once more for each earlier use.
        card.Init();
        return card;
    }

    public static Template LoadArenaCardTemplate() => LoadCardTemplate(Paths.ArenaCardTemplate);

    public static ArenaCardController CreateArenaCard(Template template) => Root.Instance.Res.Instantiate(template, useObjectPool: true).Get<ArenaCardController>()!;

    /// <summary>A card with its level: the player's, an enemy's or one that is won.</summary>
    public static void FillCard(CardInfo unitInfo, CardController card)
    {
        var view = card.View;
        card.Object.Name = unitInfo.Id;
        card.SetId(unitInfo.Id, unitInfo);
        // Must be set before the fill: both counter calls make a missing copies bar, so an enemy's
        // card would get one even though Owned = false had removed it.
        if (!card.NotUpgradable)
        {
            // 5 copies of 10 fill half the bar in blue; 12 of 10 fill it in gold and start the
            // upgrade animation. At the highest level CopiesRequired is not read.
            if (unitInfo.Level < unitInfo.MaxLevel) card.SetCardCounter(unitInfo.Count, unitInfo.CopiesRequired);
            else card.SetCardCounterToMax();
        }

        view.EnergyTxt.Text = $"{unitInfo.Cost}";
        // With controlEgg this also shows the cost again and takes the grey off the pictures.
        view.ShowLock(false, controlEgg: true);
        view.ShowLevel(true);
        view.SetLevel("STR_LEVEL", unitInfo.Level);
        view.ShowNewRibon(false);
        view.ShowComingSoon(false);
        LoadPortrait(view, unitInfo.Definition, unitInfo.Stars);
        view.SetRarity(unitInfo.Definition.Rarity);
    }

    /// <summary>The player's card of that id, or a locked one.</summary>
    public static void FillCard(string cardId, CardController card)
    {
        if (Root.User.Cards.TryGetValue(cardId, out var owned)) FillCard(owned, card);
        else FillCard(Root.User.Data.Units[cardId], card, locked: true);
    }

    /// <summary>
    /// Works from the definition alone, so Info becomes null and no level is shown. The copies bar
    /// is not touched here; it follows Owned.
    /// </summary>
    public static void FillCard(UnitDefinition unitDef, CardController card, bool locked)
    {
        var view = card.View;
        card.Object.Name = unitDef.Id;
        card.SetId(unitDef.Id, null);
        view.ShowLevel(false);
        view.ShowNewRibon(false);
        view.SetRarity(unitDef.Rarity);
        view.EnergyTxt.Text = $"{unitDef.EnergyCost}";
        LoadPortrait(view, unitDef, stars: 1);
        if (locked) view.ShowLock(true, controlEgg: true);
    }

    /// <param name="card">The card.</param>
    /// <param name="resourceType">"coin", "gem" or "xp".</param>
    public static void FillCard(CardController card, string resourceType)
    {
        // The type doubles as the rarity, since the table in CardSettings has entries for such
        // names beside the real rarities.
        FillPlain(card, resourceType, rarity: resourceType);
        var picture = resourceType switch
        {
            "coin" => "Sprites/Shop/shop_coins_pile",
            "gem" => "Sprites/Shop/shop_gems_free",
            "xp" => "Sprites/Shop/shop_xp",
            _ => null,
        };
        // FillPlain has already renamed the awaited portrait, so a unit's picture that is still
        // loading cannot replace this sprite.
        if (picture is not null) card.View.UnitPortraitImg.Sprite = Root.Instance.Res.Load<Sprite>(picture);
    }

    /// <summary>A body, or something for it to wear.</summary>
    public static void FillCard(CardController card, OstrelGearDefinition gear)
    {
        FillPlain(card, gear.ID, rarity: "gear");
        var portrait = card.View.UnitPortraitImg;
        portrait.KeepAspect = true;
        if (gear.Type == OstrelGearDefinition.Body)
        {
            Root.Instance.AsyncFactory.Ui.GetProfileIcon(gear.ID, Show, portrait);
            return;
        }

        // Only things to wear are drawn at 80 percent. CardView.Reset puts the scale and
        // KeepAspect back.
        portrait.Transform.LocalScale = new Vector3(0.8f, 0.8f, 1);
        Wardrobe.Shared.ShowPicture(portrait, gear);

        void Show(Sprite? picture)
        {
            // The icon comes by callback, when the card may be gone or filled with something else;
            // only a card that still waits for this gear takes it. Without an icon it gets the
            // placeholder.
            if (card.View.Expects(Portrait + gear.ID)) portrait.Sprite = picture ?? Root.Instance.AsyncFactory.Ui.GetPlaceholderIcon();
        }
    }

    /// <summary>A card that is not the player's, with the level and the perks that the enemy gives it.</summary>
    public static CardInfo CreateUnitInfo(string unitId, EnemyDefinition.EnemyUnit enemyUnit)
    {
        var card = CreateUnitInfo(Root.User.Data.Units[unitId], enemyUnit.Level);
        // A new list, so later changes to the card's perks leave the enemy's definition alone;
        // null becomes an empty list.
        card.EquippedPerks = [.. enemyUnit.ExtraPerks ?? []];
        return card;
    }

    public static CardInfo CreateUnitInfo(UnitDefinition unitDef, int level)
    {
        var card = new CardInfo { Id = unitDef.Id, DefinitionId = unitDef.PrototypeId, Level = level };
        // FillCard reads Definition for the portrait and the rarity, so the card needs its data
        // before it is handed out.
        card.SetUnitDefinition(Root.User.Data);
        return card;
    }

    /// <summary>The cards of a team slot by slot, null where there is none; -1 is the current team.</summary>
    public List<CardController?> GetInitializedPlayerTeamCards(Template cardTemplate, int teamIndex = -1)
    {
        var user = Root.User;
        return [.. user.GetTeam(teamIndex < 0 ? user.Teams.CurrentTeam : teamIndex).Select(info =>
        {
            // The null is kept so that the index in the list stays the index of the slot.
            if (info is null) return null;
            var card = CreateCard(cardTemplate, info.Id);
            card.Owned = true;
            FillCard(info, card);
            return card;
        })];
    }

    /// <summary>The team of another player.</summary>
    public List<CardController> GetInitializedTeamCards(Template cardTemplate, IEnumerable<PublicUnit> team) => GetInitializedEnemyCards(
        cardTemplate, team.Select(static unit => new EnemyDefinition.EnemyUnit { UnitId = unit.Id, Level = unit.Level, ExtraPerks = unit.EquippedPerks }));

    public List<CardController> GetInitializedEnemyCards(Template cardTemplate, IEnumerable<EnemyDefinition.EnemyUnit> enemies) =>
    [
        .. enemies.Select(enemy =>
        {
            var card = CreateCard(cardTemplate, enemy.UnitId);
            card.NotUpgradable = true;
            card.Owned = false;
            FillCard(CreateUnitInfo(enemy.UnitId, enemy), card);
            return card;
        }),
    ];

    /// <summary>The whole collection in this order: the cards to choose from, and the ghosts of those in the team.</summary>
    public (List<CardController> Inventory, List<CardController> InUse) GetInitializedInventoryCards(Template cardTemplate, List<string> sortedCardIds)
    {
        var user = Root.User;
        var team = user.Teams.CurrentTeam;
        var newUnits = new NewUnitsHelper(Root.Instance.DataSaver, user);
        var (inventory, inUse) = (new List<CardController>(), new List<CardController>());
        // An id that is missing from sortedCardIds has index -1 and comes first. With the order b,
        // a the units a, b, c become c, b, a.
        foreach (var definition in Root.User.GetInventoryUnitDefs(inventoryOnly: false, team).OrderBy(unit => sortedCardIds.IndexOf(unit.Id)))
        {
            var card = CreateCard(cardTemplate, definition.Id);
            card.Owned = Root.User.IsCardOwned(definition.Id);
            FillCard(definition.Id, card);
            if (Root.User.IsCardInTeam(definition.Id, team))
            {
                inUse.Add(card);
                // Has to follow the fill, because it clears the lock, the ribbon and the copies
                // bar that the fill may have put up. The id and the portrait remain.
                card.SetToInUse();
                continue;
            }

            inventory.Add(card);
            card.View.ShowNewRibon(newUnits.IsNewUnit(definition.Id));
            // Also after the fill: it removes the lock set there, while the grey and the hidden
            // cost stay.
            if (definition.ComingSoon && !card.Owned) card.View.ShowComingSoon(true);
        }

        return (inventory, inUse);
    }

    /// <summary>
    /// Prototype "x" with 2 stars gives "Portrait_x_2". If the pooled card already shows that key,
    /// CardView loads nothing; another number of stars is another key and loads again.
    /// </summary>
    private static void LoadPortrait(CardView view, UnitDefinition unit, int stars) => view.LoadPortrait(
        $"{Portrait}{unit.PrototypeId}_{stars}",
        onFinished => Root.Instance.AsyncFactory.Ui.GetCardPortrait(unit.PrototypeId, stars, onFinished, view.UnitPortraitImg, squared: true));

    /// <summary>What is no unit has neither level nor cost.</summary>
    private static void FillPlain(CardController card, string name, string rarity)
    {
        // SetId is not called, as it looks up a unit definition; Id, Definition and Info keep
        // their values.
        card.Object.Name = name;
        card.View.ShowLevel(false);
        card.View.ShowNewRibon(false);
        card.View.ShowEnergyEgg(false);
        card.View.SetRarity(rarity);
        card.View.ExpectPortrait(Portrait + name);
        card.SetDraggable(false);
    }
}
