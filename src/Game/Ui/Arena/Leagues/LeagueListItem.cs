/*
 * Fills one league's cabin: its emblem and texts, a row of cards or chests, and the quests below.
 * Init is meant to run once, as it adds children and click handlers, while ShowQuests can be
 * repeated with each change of progress. The row holds the units unlocked in the league, or small
 * ChestDropItems when there are none. The owner must call ReleaseCards before it lets the item go.
 */
using Ostrel.Engine.Templates;
using Ostrel.Game.Ui.Arena.Chests;
using Ostrel.Game.Ui.Cards;
using Ostrel.Game.Ui.Home.Quests;
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Ui.Arena.Leagues;

/// <summary>One league: the cards that join there, or the chests that it gives when none do; and its quests, once the player has been there.</summary>
public sealed class LeagueListItem : QuestList<QuestItem>
{
    private const float ChestScale = 0.41f;
    private static readonly Vector2 CardSize = new(102, 139);
    private static readonly Vector2 ChestSize = new(78, 74);
    /// <summary>
    /// Taken in turns by league index: with eight names, index 9 gets the second, wood.
    /// </summary>
    private static readonly string[] Colours = ["steel", "wood", "blue", "green", "red", "yellow", "aqua", "pink"];

    /// <summary>
    /// The cards this item made and has to give back in ReleaseCards.
    /// </summary>
    private readonly List<CardController> cards = [];

    public Template ChestTemplate { get; set; } = null!;

    /// <summary>The window of a league that the player has not reached.</summary>
    public Sprite DarkWindow { get; set; } = null!;

    public Image cabin = null!;
    public Image window = null!;
    public Label leagueNumber = null!;
    public Label leagueName = null!;
    public Label trophies = null!;
    public SceneObject imageContainer = null!;

    /// <summary>For cards or chests.</summary>
    public SceneObject row = null!;

    public CButton infoButton = null!;

    /// <summary>Below the cabin.</summary>
    public SceneObject tickets = null!;

    /// <summary>A quest is done, and nobody has taken what it gives.</summary>
    public bool HasReward => Items.Exists(static quest => quest.QProgress.IsCompleted);

    /// <param name="league">The league.</param>
    /// <param name="index">From 0.</param>
    /// <param name="isReached">The player has been there.</param>
    public void Init(LeagueDefinition league, int index, bool isReached)
    {
        leagueNumber.Text = TextUtils.GetLeagueTitle(index);
        leagueName.Text = Root.Instance.Text.GetText(league.LeagueName);
        trophies.Text = $"{league.Start}+";
        // A league that starts at 0 has no threshold worth showing.
        trophies.Object.ActiveSelf = league.Start > 0;
        cabin.Ramp = Colours[index % Colours.Length];
        if (!isReached) window.Sprite = DarkWindow;
        var emblem = BaseCardContentLoader.CreateArenaCard(BaseCardContentLoader.LoadArenaCardTemplate());
        emblem.View.ArenaImg.Sprite = Root.Instance.UiManager.Resources.GetSprite("pvp_leagues", $"league_{league.League}");
        emblem.SelectAction = _ => ChestDropsWindow.Open(index);
        emblem.Object.SetParent(imageContainer, keepWorldPlace: false);
        var units = Root.User.Data.GetUnitsUnlockedInLeague(index);
        CardSorter.Sort(units, new CardSorter.RarityComparer(new CardSorter.FractionComparer(new CardSorter.NameComparer())));
        // Each card gets a place of its own in the row, named after the unit, and is locked while
        // the league is not reached.
        foreach (var unit in units) cards.Add(LeagueCard.Make(unit, !isReached, MakePlace(unit.Id, CardSize).Rect));
        // Only needed beside cards; without them the chests stand in the row themselves. The
        // emblem opens the same window in both cases.
        infoButton.Object.ActiveSelf = units.Count > 0;
        infoButton.Clicked += () => ChestDropsWindow.Open(index);
        if (units.Count > 0) return;
        foreach (var chest in ChestDropUtils.GetChestDrops(Root.User.Data, index))
        {
            var item = ChestTemplate.Make(MakePlace(chest.ChestId, ChestSize));
            // Scaled down to fit its place: at 0.41, a width of 78 has room for an item about 190
            // wide.
            item.Transform.LocalScale = new Vector3(ChestScale, ChestScale, 1);
            item.Get<ChestDropItem>()!.Init(chest);
        }
    }

    public void ShowQuests(IReadOnlyList<QuestsModel.QuestProgress> quests)
    {
        // Brings the number of items in line with the quests first, so that the loop can pair them
        // by position; an empty list leaves nothing to refresh.
        MakeItems(quests.Count, tickets);
        for (var i = 0; i < quests.Count; i++) Items[i].Refresh(quests[i], i);
    }

    public void ReleaseCards()
    {
        foreach (var card in cards) Root.Instance.Res.DestroySceneObject(card.Object);
        // Forgets the destroyed cards, so a second call does nothing.
        cards.Clear();
    }

    /// <summary>
    /// An empty rectangle of the given size in the row, which keeps the room for the card or chest
    /// put into it.
    /// </summary>
    private SceneObject MakePlace(string name, Vector2 size)
    {
        var place = new SceneObject(Stage, name, row, isRect: true);
        place.Rect.Size = size;
        return place;
    }
}
