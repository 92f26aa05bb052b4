/*
 * Fills the versus window from a mission (LoadPVE) or from another player (LoadPVP). Both place
 * the enemy's cards, work out two enemy powers, then write the enemy's texts and faces, the
 * player's side and the title. The difficulty meter weighs enemyTeamPower against the player's
 * team, while enemyShownPower is only written on the label, so neither can stand in for the other.
 * After LoadPVP the player may be offered another opponent, whom ChangeOpponent requests and hands
 * to the controller's Refresh. The loads do not turn the meter: a caller has to use
 * UpdateDifficultyMeter once the powers are set.
 */
using Ostrel.Frame.Ui.Shop;
using Ostrel.Game.Battle.Avatars;
using Ostrel.Game.Services.Ads;
using Ostrel.Game.Ui.Cards;

namespace Ostrel.Game.Ui.Versus;

/// <summary>Fills the window before a battle with teams, names and powers, and finds another opponent for a price.</summary>
public sealed class VersusWindowDataLoader(VersusWindowController versusController) : BaseCardContentLoader
{
    /// <summary>
    /// Degrees for a lead of 100%; AngleOf stops at a lead of 75%, hence 0.75 * 33 = 24.75.
    /// </summary>
    private const float FullTurn = 33;

    private int enemyTeamPower;
    private int enemyShownPower;

    private VersusWindowView View => versusController.View;

    private static IData Data => Root.User.Data;

    /// <summary>Gives all cards back to their pool.</summary>
    public void ReleaseCards()
    {
        foreach (var slot in View.PlayerSlots.Concat(View.EnemySlots)) Empty(slot);
    }

    public void LoadPVE(Mission mission)
    {
        var team = mission.EnemyTeam!;
        // The cards are made in a lambda because Fill empties the slots first, and only then are
        // the old cards back for reuse. Units that are null count as an empty team.
        Fill(View.EnemySlots, () => GetInitializedEnemyCards(LoadCardTemplate(), team.Units ?? []));
        foreach (var slot in View.EnemySlots) slot.Card?.View.ShowEnergyEgg(false);
        enemyTeamPower = Data.Utils.GetOpponentPower(mission);
        // Both powers must be set before ShowEnemy, which reads enemyShownPower from the field and
        // not from a parameter.
        enemyShownPower = DBUtils.GetShownPower(enemyTeamPower);
        ShowEnemy(TextUtils.GetOstrelName(team.Name), team.Level, new CustomizationConfig { BodyId = team.SkinId }, isVip: false);
        LoadPlayerProfile();
        ShowMission(mission);
        OfferAnotherOpponent();
    }

    /// <param name="opponent">The other player.</param>
    /// <param name="translateName">Opponents of the game's own have a key for a name.</param>
    public void LoadPVP(UserInfo opponent, bool translateName)
    {
        Fill(View.EnemySlots, () => GetInitializedTeamCards(LoadCardTemplate(), opponent.Units));
        enemyTeamPower = Data.Utils.CalculateTeamPowerOrsk(opponent.Units);
        // Worked out from ids and levels, and only for units that are a PublicUnit, whereas the
        // power for the meter is given the whole list.
        enemyShownPower = Data.Utils.GetShownPower(opponent.Units.OfType<PublicUnit>().Select(static card => (card.Id, card.Level)));
        var name = TextUtils.GetPlayerName(opponent);
        ShowEnemy(
            translateName ? TextUtils.GetOstrelName(name) : name,
            opponent.LastKnownLevel,
            opponent.Customization,
            Root.Instance.Experimentation.Passes(Experimentation.VipSubscription) && opponent.Vip);
        LoadPlayerProfile();
        // An id that is not among the missions gives null, and ShowMission then hides the banner.
        ShowMission(Data.Missions.GetValueOrDefault(versusController.PvpParams.MissionId));
        LoadChangeOpponent();
    }

    /// <summary>The chosen team with its power.</summary>
    public void ShowPlayerTeam()
    {
        Fill(View.PlayerSlots, () => GetInitializedPlayerTeamCards(LoadCardTemplate(), versusController.CurrentTeam));
        View.SetTeamTitle(versusController.CurrentTeam);
        var team = Root.User.GetTeam(versusController.CurrentTeam).OfType<CardInfo>();
        RollingPower.Show(View.PlayerTeamPowerTxt, Data.Utils.GetShownPower(team.Select(static card => (card.Id, card.Level))), versusController.CurrentTeam);
    }

    /// <summary>
    /// Uses the same calculation as LoadPVP does for the opponent, so that AngleOf compares like
    /// with like. The label in ShowPlayerTeam shows GetShownPower instead.
    /// </summary>
    public int GetCurrentPlayerTeamPower() => Data.Utils.CalculateTeamPowerOrsk(Root.User.GetTeam(versusController.CurrentTeam));

    /// <summary>Leans to the stronger side, by 24.75 degrees at most.</summary>
    public void UpdateDifficultyMeter() => View.DifficultyMeter.AnimateRotation(AngleOf(GetCurrentPlayerTeamPower(), enemyTeamPower));

    /// <summary>
    /// Positive when own is larger, negative when other is. For 1200 against 1000 the ratio is 1.2
    /// and the angle 0.2 * 33 = 6.6, which DifficultyMeterWidget triples to 19.8 on the dial.
    /// </summary>
    public static float AngleOf(float own, float other)
    {
        // Also catches 0 against 0, which would divide to NaN. A single 0 makes the ratio
        // infinite, and the cap below turns that into the full 24.75.
        if (own == other) return 0;
        var ratio = MathF.Max(own, other) / MathF.Min(own, other);
        return MathF.Min(ratio - 1, 0.75f) * FullTurn * MathF.Sign(own - other);
    }

    /// <summary>
    /// Sets visibility alone; the price and the click handlers come from LoadChangeOpponent.
    /// LoadPVE calls it too, since a battle without IsPvp has to hide a panel that may still be
    /// visible.
    /// </summary>
    public void OfferAnotherOpponent() => View.ChangeOpponentPanel.ActiveSelf =
        versusController.PvpParams is { IsPvp: true, SyncPvp: false, EventId.Length: 0 } screen && screen.Arena != Root.User.MainArena;

    public void SetPlayerLevel() => WriteLevel(View.PlayerLevelTxt, Root.User.Level);

    private static void WriteLevel(Label label, int level) => TextExt.Write(label, "STR_LEVEL", "value", $"{level}");

    private static void Empty(SlotController slot)
    {
        if (slot.PopCard() is { } card) Root.Instance.Res.DestroySceneObject(card.Object);
    }

    /// <summary>Cards fill the first slots; those left over are hidden. A card that was there before comes again with its portrait.</summary>
    private void Fill(List<SlotController> slots, Func<IEnumerable<CardController?>> makeCards)
    {
        foreach (var slot in slots) Empty(slot);
        // OfType drops null cards so that they leave no gap, and ToList runs the sequence just
        // once, as a second pass could make the cards again. With 5 slots and 3 cards, slots 0 to
        // 2 are shown and 3 and 4 hidden.
        var present = makeCards().OfType<CardController>().ToList();
        for (var i = 0; i < slots.Count; i++)
        {
            slots[i].Object.ActiveSelf = i < present.Count;
            if (i >= present.Count) continue;
            present[i].SetDraggable(false);
            // Assigned and not added, so a reused card does not keep the handler of its last use.
            present[i].SelectAction = versusController.OnCardSelect;
            slots[i].AddCard(present[i]);
        }
    }

    private void LoadPlayerProfile()
    {
        View.PlayerNameTxt.Text = TextUtils.OwnName;
        View.PlayerVipBadge.ActiveSelf = Root.Instance.Experimentation.Passes(Experimentation.VipSubscription) && Root.User.Vip;
        ShowFaces(View.PlayerIcon, View.PlayerShade, Root.User.Customization, isPlayer: true);
        SetPlayerLevel();
        ShowPlayerTeam();
    }

    private void ShowEnemy(string name, int level, CustomizationConfig look, bool isVip)
    {
        View.EnemyNameTxt.Text = name;
        WriteLevel(View.EnemyLevelTxt, level);
        TextExt.Write(View.EnemyTeamPowerTxt, "STR_TEAM_POWER", "value", $"{enemyShownPower}");
        View.EnemyVipBadge.ActiveSelf = isVip;
        ShowFaces(View.EnemyIcon, View.EnemyShade, look, isPlayer: false);
    }

    /// <summary>Only faces cast a shade, and no photos.</summary>
    private static void ShowFaces(Image icon, Image shade, CustomizationConfig look, bool isPlayer)
    {
        CustomOstrelIcon.ShowFace(icon, look, isPlayer);
        CustomOstrelIcon.ShowFace(shade, look, isPlayer, mayBePhoto: false);
    }

    /// <summary>The chapter and the mission's number on the map. Camps have no number, and events and lessons lie in no chapter.</summary>
    private void ShowMission(Mission? mission)
    {
        View.TitleBanner.ActiveSelf = mission is { League: > 0 };
        if (mission is not { League: > 0 }) return;
        // The order counts from 0, so the first mission becomes 1. An order of -1 becomes 0, which
        // leaves the subtitle blank.
        var number = Root.User.Campaign.GetMainMissionAbsoluteOrder(mission.Id) + 1;
        View.MainTitle.Text = Root.Instance.Text.GetText("STR_MAP_CHAPTER", "value", $"{mission.League}");
        View.SubTitle.Text = number > 0 ? Root.Instance.Text.GetText("STR_MISSION", "value", $"{number}") : "";
    }

    /// <summary>On the map a player who does not like the opponent may pay for another one, or watch a video.</summary>
    private void LoadChangeOpponent()
    {
        var screen = versusController.PvpParams;
        OfferAnotherOpponent();
        if (!View.ChangeOpponentPanel.ActiveSelf) return;
        var price = Data.Utils.GetDirectCumulativeCost(Root.User, DBUtils.GetReplacePurchase(screen.IsFromSnake));
        View.changeOpponentPrice.Show(new Price(price));
        // Handlers add up on a button, so without this a second load of the same view would make
        // one click pay twice.
        View.ChangeOpponentBtn.RemoveAllListeners();
        View.ChangeOpponentBtn.Clicked += () => Purse.Pay(price, () => ChangeOpponent(adWatched: false));
        View.WatchAdBtn.Initialize(greyWhenOff: true);
        View.WatchAdBtn.button.RemoveAllListeners();
        View.WatchAdBtn.button.Clicked += () => AdHelper.Watch(AdPlaces.RV_ChangeOpponent, result =>
        {
            if (result == ShowResult.Finished) ChangeOpponent(adWatched: true);
        });
    }

    private void ChangeOpponent(bool adWatched)
    {
        var screen = versusController.PvpParams;
        // The mission goes along only for the map's arena; for others the request carries an empty
        // id.
        var mission = screen.Arena == Data.Globals.MapArena ? screen.MissionId : "";
        Root.User.Actions.GetPvpCandidate(screen.Arena, refresh: true, mission, screen.IsFromSnake, adWatched, reply =>
        {
            // The reply comes later, when the window may be gone; then, or without a candidate,
            // the old opponent stays.
            if (reply.Candidate is not { } opponent || !versusController.Alive()) return;
            Event.Send(Types.VersusWindowRefresh, "");
            // Reads the controller's parameters afresh instead of the captured screen, and changes
            // nothing in them but the opponent.
            versusController.Refresh(versusController.PvpParams with { Opponent = opponent });
            View.GreetOpponent();
        }).Covered();
    }
}
