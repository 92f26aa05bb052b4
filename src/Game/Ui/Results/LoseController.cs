/*
 * Fills the window that follows a battle that was not won. Show first decides from LoseHints and
 * the kind of battle which buttons are there, then chooses one hint, whose SetHint hides the
 * ordinary button to the same section. That order must stay, or the hidden button would come back.
 * The clicks that change the scene go through Leave, which takes the buttons away and loads under
 * this window; a retry prepares the battle before it leaves.
 */
using System.Globalization;
using Ostrel.Game.Battle;
using Ostrel.Game.Battle.Avatars;
using Ostrel.Game.Battle.Ending;
using Ostrel.Game.Ui.Cards.Details;
using Ostrel.Game.Ui.Versus;
using Names = Ostrel.Frame.Ui.ObjectNames.MainFrame;

namespace Ostrel.Game.Ui.Results;

/// <summary>After a defeat: what it has cost, what would help, another try, and the way back.</summary>
[WindowName(KXUiConfig.Window.LoseWindow)]
public sealed class LoseController : GameWindow<LoseController, BattleResult, LoseView>
{
    private PreBattleModel Battle => Param.PostBattleModel.InputBattleParams;

    /// <summary>
    /// Hides the retry and arena buttons, keeps the arena out of the hints and decides whether a
    /// retry cost is looked up.
    /// </summary>
    private bool IsArenaFight => Battle.IsForTrophies(Context.User);

    protected override void Show()
    {
        DestroyOnSceneLoad = false;
        var hints = new LoseHints(Context.User);
        View.BtnRetry.Object.ActiveSelf = !IsArenaFight;
        View.BtnArena.Object.ActiveSelf = hints.IsArenaOpen && !IsArenaFight;
        View.BtnCards.Object.ActiveSelf = hints.HasCardToLevelUp;
        View.Init(Param.Status, Param.PostBattleModel.Reply.Chest.Trophies, IsArenaFight ? Context.User.Data.Utils.GetDirectCumulativeCost(Context.User, "Retry") : new Cost());
        // Chance decides only when the shop has no free item and no card of the team is ready.
        var hint = hints.Choose(UiHelper.IsShopFreeItemReady(), IsArenaFight, Random.Shared);
        // The hint and the card are found by separate checks, and ReadyCard also counts the price.
        // When it is null, the general hint about levelling up is shown instead.
        if (hint == LoseHint.PartyLvlUp && hints.ReadyCard is { } card) SetHint(card);
        else SetHint(hint);
        View.hero.Show(Context.User.Customization, Get<Canvas>()!.SortingOrder);
        View.BtnRetry.Clicked += OnRetryClick;
        View.BtnCards.Clicked += () => Leave(Names.Cards);
        View.BtnShop.Clicked += () => Leave(Names.Shop);
        View.BtnArena.Clicked += () => Leave(Names.YVArena);
        // Back to where the battle was started: the map for a Pve mission or the map's arena,
        // otherwise the arena.
        View.BtnContinue.Clicked += () => Leave(Battle.Mode == BattleModes.Pve || Battle.Arena == Context.User.Data.Globals.MapArena ? Names.Battle : Names.YVArena);
    }

    /// <summary>The card that can rise at once is named, and opens.</summary>
    private void SetHint(CardInfo card)
    {
        // The hint's button leads to the cards as well, so the ordinary one would be a double.
        View.BtnCards.Object.ActiveSelf = false;
        // Names the level that the card would reach: a card at level 4 gives "5".
        View.lblHint.Text = Text("STR_LOSE_HINT_CARD", "card", TextUtils.GetUnitName(card.Definition.Name, card.Stars), "level", $"{card.Level + 1}");
        View.lblHintButton.Text = Text("STR_LEVELUP_HEROES");
        // The portrait arrives later through the callback, so the rest of the hint is readable
        // before its picture.
        StartTask(Root.Instance.AsyncFactory.Ui.GetCardPortrait(card.DefinitionId, card.Stars, picture => View.imgHintIcon.Sprite = picture, View.imgHintIcon, squared: true));
        View.BtnHint.Clicked += () => Leave(Names.Cards, new LoadSceneParam.WindowToOpen(KXUiConfig.Window.CardInfoWindow, CardInfoController.Params.Of(card)));
    }

    /// <summary>The hint's button takes the place of the one that leads to the same section.</summary>
    private void SetHint(LoseHint hint)
    {
        // FreeStuff and Grind both fall to the last case, as the shop answers either.
        var (button, text, section) = hint switch
        {
            LoseHint.Arena => (View.BtnArena, "STR_FIGHT_IN_ARENA", Names.YVArena),
            LoseHint.PartyLvlUp or LoseHint.InventoryLvlUp => (View.BtnCards, "STR_LEVELUP_HEROES", Names.Cards),
            _ => (View.BtnShop, "STR_VISIT_SHOP", Names.Shop),
        };
        button.Object.ActiveSelf = false;
        View.lblHint.Text = Text(LoseHints.TextOf(hint));
        View.lblHintButton.Text = Text(text);
        // The icon follows the section, so both level-up hints share one. Only the shop's two
        // hints differ: a chest for Grind, the shop's own icon for FreeStuff.
        View.imgHintIcon.Sprite = Root.Instance.Res.Load<Sprite>(section switch
        {
            Names.YVArena => "Sprites/Ui/i-sword",
            Names.Cards => "Sprites/Ui/i-cards",
            _ => hint == LoseHint.Grind ? "Sprites/Ui/i-chest" : "Sprites/Ui/i-shop",
        });
        View.BtnHint.Clicked += () => Leave(section);
    }

    private void Leave(string section, LoadSceneParam.WindowToOpen? window = null)
    {
        // The whole panel goes at once, so no second destination can be chosen while the scene
        // loads.
        View.pnlContinueButtons.ActiveSelf = false;
        // This window's name is passed to cover the loading. The fade is skipped for the map and
        // the arena, and kept for the cards and the shop.
        SceneUtils.LoadSceneTransparent(section, Name, skipFade: section is Names.Battle or Names.YVArena, window);
    }

    /// <summary>The battle is prepared over the map. Without an opponent the player stays here.</summary>
    private void OnRetryClick()
    {
        var mission = Battle.MissionId;
        // Such a battle needs no opponent from the server, so the launch and the way out follow at
        // once.
        if (Battle.Mode != BattleModes.Pvp)
        {
            VersusWindowLauncher.LaunchForPveBattle(mission);
            Leave(Names.Battle);
            return;
        }

        Context.User.Actions
            .GetPvpCandidate(Context.User.Data.Globals.MapArena, refresh: false, mission, map: true, adWatched: false, reply =>
            {
                VersusWindowLauncher.LaunchForMapPvpBattle(mission, reply.Candidate);
                // Leave hides the buttons, so it must not run without an opponent: the player can
                // then still try again or choose another way.
                if (reply.Candidate is not null) Leave(Names.Battle);
            })
            .Covered();
    }
}

public sealed class LoseView : Window
{
    public AvatarFigure hero = null!;
    public Label lblTitle = null!;
    public Label lblHint = null!;
    public Image imgHintIcon = null!;
    public CButton BtnHint = null!;
    public Label lblHintButton = null!;
    public CButton BtnRetry = null!;
    public CButton BtnArena = null!;
    public CButton BtnCards = null!;
    public CButton BtnShop = null!;
    public CButton BtnContinue = null!;
    public Label lblTrophies = null!;
    public SceneObject pnlCost = null!;
    public Image imgCost = null!;
    public Label lblCost = null!;

    /// <summary>The panel with the buttons, gone as soon as the player has chosen where to go.</summary>
    public SceneObject pnlContinueButtons = null!;

    public void Init(ResultStatus status, int trophies, Cost retryCost)
    {
        // For another status the title keeps the text of its template.
        if (status == ResultStatus.Draw) lblTitle.Text = Root.Instance.Text.GetText("STR_DRAW");
        lblTrophies.Text = trophies.ToString(CultureInfo.InvariantCulture);
        // Only zero hides the trophies together with their parent; a loss such as -12 is shown
        // with its sign.
        lblTrophies.Object.Parent!.ActiveSelf = trophies != 0;
        // Gems go before coins, and only one of them is shown. Hard 5 with Soft 300 shows a gem
        // and 5; Hard 0 with Soft 300 shows a coin and 300. With both below 1 the panel is hidden,
        // though its icon and label are still written.
        var isHard = retryCost.Hard >= 1;
        pnlCost.ActiveSelf = isHard || retryCost.Soft >= 1;
        imgCost.Sprite = Root.Instance.Res.Load<Sprite>(isHard ? "Sprites/Ui/i-gem" : "Sprites/Ui/i-coin");
        lblCost.Text = (isHard ? retryCost.Hard : retryCost.Soft).ToString(CultureInfo.InvariantCulture);
    }
}
