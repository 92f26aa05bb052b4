/*
 * Fills a window about one chapter when it is shown: name, picture and chest come from the
 * player's data, the cards from ChapterCards. That builds a slot and a card for each unit the
 * chapter unlocks, hands the card to a callback in which the window adds mission number, state and
 * click, and keeps it in a list. When the window is destroyed, Release gives the listed cards
 * back.
 */
using Ostrel.Game.Ui.Arena.Leagues;
using Ostrel.Game.Ui.Cards;
using Ostrel.Game.Ui.Home.Landing;
using Ostrel.Game.Ui.Rewards;

namespace Ostrel.Game.Ui.Home.Chapters;

/// <summary>Tells of a chapter, whose number it gets: the chest at its end and the cards on its way.</summary>
[WindowName(KXUiConfig.Window.ChapterInfoWindow)]
public sealed class ChapterInfoController : GameWindow<ChapterInfoController, int, ChapterInfoView>
{
    private readonly ChapterCards cards = new();

    protected override void Show()
    {
        var chapter = Param;
        var data = Context.User.Data;
        var campaign = Context.User.Campaign;
        // Chapters count from 1 and this list from 0, so chapter 3 reads entry 2; IsLeagueFinished
        // and Fill take the chapter number as it is.
        var reward = data.MapLeagueRewards[chapter - 1];
        var chest = data.SlotChests[reward.Reward ?? ""];
        View.chapterName.Text = LandingModel.GetNameForTheLeague(chapter - 1);
        View.picture.Sprite = Root.Instance.UiManager.Resources.GetSprite("landing", reward.Icon ?? "");
        // When no prefab is found for the chest's type, the window opens without a chest model.
        Root.Instance.UiManager.Resources.GetSceneObjectRes("RewardChest_" + chest.ChestType)?.Make(View.chestIcon).Get<Chest>()!.SetCardsLeft(0);
        View.lblChestClaimed.ActiveSelf = campaign.IsLeagueFinished(chapter);
        View.chestContents.Show(chest, data.Utils);
        // A chapter that unlocks no cards makes Fill return false, which hides the title too.
        View.pnlCards.ActiveSelf = cards.Fill(View.pnlCardsContent, chapter, card =>
        {
            var mission = card.Definition!.UnlockedInGame!;
            card.View.ShowEnergyEgg(true);
            // An order of 0 is shown as mission 1.
            card.View.SetLevel("STR_MISSION", campaign.GetMainMissionAbsoluteOrder(mission) + 1);
            card.View.ShowUnlocked(Context.User.IsMissionFinished(mission));
            card.SelectAction = static card => card.ShowDetail(enemyUnit: true, UiHelper.GetHeroMissionUnlockTxt(card.Definition!));
        });
        View.BtnBack.Clicked += Close;
    }

    protected override void OnDestroyed() => cards.Release();
}

public sealed class ChapterInfoView : Window
{
    public CButton BtnBack = null!;

    public Label chapterName = null!;

    /// <summary>The chapter's own, behind its chest.</summary>
    public Image picture = null!;

    public SceneObject chestIcon = null!;

    public SceneObject lblChestClaimed = null!;

    public ChestRewardInfo chestContents = null!;

    /// <summary>The cards with their title.</summary>
    public SceneObject pnlCards = null!;

    public SceneObject pnlCardsContent = null!;
}

/// <summary>The cards that a chapter unlocks, in the order of its stages, shown in a window and given back with it.</summary>
internal sealed class ChapterCards
{
    private static readonly Vector2 CardSize = new(132, 171);

    private readonly List<CardController> unlockedCards = [];

    /// <summary>Whether there are any.</summary>
    public bool Fill(SceneObject panel, int chapter, Action<CardController> finish)
    {
        // Each unit here needs its UnlockedInGame mission, as both the sorting and the window's
        // callback rely on it.
        foreach (var unit in Root.User.Data.GetHeroUnlocksInChapter(chapter).OrderBy(static unit => Root.User.Campaign.GetMainMissionAbsoluteOrder(unit.UnlockedInGame!)))
        {
            var slot = new SceneObject(panel.Stage, unit.Id, panel, isRect: true);
            slot.Rect.Size = CardSize;
            var card = LeagueCard.Make(unit, locked: false, slot.Rect);
            finish(card);
            unlockedCards.Add(card);
        }

        return unlockedCards.Count > 0;
    }

    public void Release()
    {
        // While the program quits, nothing is given back and the list stays as it is.
        if (Root.IsQuitting) return;
        foreach (var card in unlockedCards) Root.Instance.Res.DestroySceneObject(card.Object);
        // Emptied so that a second call destroys no card twice.
        unlockedCards.Clear();
    }
}
