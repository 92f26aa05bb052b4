/*
 * Shows a player from the UserInfo in Param, which the caller has fetched before opening. Show
 * fills in the figures, then ShowDeck puts cards into the slots and ShowClan decides on the clan
 * buttons. The optional parameters say where the window was opened from, and so which buttons
 * appear. Cards made for the deck are given back in OnDestroyed.
 */
using Ostrel.Engine.Ui;
using Ostrel.Game.Battle.Avatars;
using Ostrel.Game.Ui.Cards;
using Ostrel.Game.Ui.Clans.Find;
using Ostrel.Game.Ui.Clans.Members;

namespace Ostrel.Game.Ui.Players;

/// <summary>Another player at home: look, figures and the deck on the washing line.</summary>
public sealed class UserDetailsWindow : GameWindow<UserDetailsWindow, UserDetailsWindow.Params>
{
    public AvatarFigure figure = null!;

    /// <summary>Seen when he has a photo.</summary>
    public SceneObject photo = null!;
    public Label PlayerNameTxt = null!;
    public Label PlayerLevelTxt = null!;
    public Label PlayerTrophiesTxt = null!;
    public Label PlayerTeamPowerTxt = null!;
    public SceneObject power = null!;
    public SceneObject VipBadge = null!;

    /// <summary>Its children are the slots for cards.</summary>
    public GridLayout cards = null!;

    public CButton BtnClanInfo = null!;
    public CButton BtnKickFromClan = null!;

    /// <summary>Ends a friendship.</summary>
    public CButton BtnPart = null!;
    public CButton BtnBack = null!;

    protected override void Show()
    {
        var (user, texts, info) = (Context.User, Context.TextManager, Param.Info);
        // The window can also show the player himself. Name, look and clan then come from the live
        // user instead of the fetched info.
        var isPlayer = info.Id == user.Id;
        BtnBack.Clicked += Close;
        PlayerNameTxt.Text = isPlayer && user.Name.Length > 0 ? user.Name : TextUtils.GetPlayerName(info);
        PlayerLevelTxt.Text = texts.GetText("STR_LEVEL", "value", $"{info.LastKnownLevel}");
        // Trophies are kept per arena. The one read is the viewer's main arena, and a player
        // without an entry there gets the default.
        PlayerTrophiesTxt.Text = TextUtils.GetNumberWithSpacing(info.LastKnownTrophies.GetValueOrDefault(user.MainArena));
        PlayerTeamPowerTxt.Text = texts.GetText("STR_TEAM_POWER", "value", $"{user.Data.Utils.GetShownPower(info.Units.OfType<PublicUnit>().Select(static card => (card.Id, card.Level)))}");
        power.ActiveSelf = Root.Instance.Experimentation.Passes(Experimentation.ShowTeamPower);
        VipBadge.ActiveSelf = info.Vip && Root.Instance.Experimentation.Passes(Experimentation.VipSubscription);
        var look = isPlayer ? user.Customization : info.Customization;
        figure.Show(look, Get<Canvas>()!.SortingOrder);
        // Null means that there is no photo, and then the frame is hidden and nothing is loaded
        // into it.
        var taken = PhotoAlbum.Of(look, isPlayer);
        photo.ActiveSelf = taken is not null;
        if (taken is not null) PhotoAlbum.Shared.Show(photo.Child("picture")!.Get<Image>()!, look, taken);
        ShowDeck();
        ShowClan(isPlayer ? user.ClanKey : info.ClanKey);
        // Only a caller that passes an action gets this button, as LeaderboardUtils does when it
        // is given one.
        BtnPart.Object.ActiveSelf = Param.Part is not null;
        BtnPart.Clicked += () => Param.Part?.Invoke();
    }

    protected override void OnDestroyed()
    {
        if (Root.IsQuitting) return;
        // Inactive objects are searched as well, so that cards in hidden slots are given back too.
        foreach (var card in Object.AllInChildren<CardController>(includeInactive: true)) Root.Instance.Res.DestroySceneObject(card.Object);
    }

    private void ShowDeck()
    {
        var shown = new BaseCardContentLoader().GetInitializedTeamCards(BaseCardContentLoader.LoadCardTemplate(), Param.Info.Units);
        var slots = cards.Object.AllInChildren<SlotController>(includeInactive: true);
        // The loop runs over the slots and not the cards: with 8 slots and 5 cards, indexes 0 to 4
        // are filled and 5 to 7 hidden. Cards beyond the last slot would not be shown.
        foreach (var (index, slot) in slots.Index())
        {
            slot.Object.ActiveSelf = index < shown.Count;
            if (index >= shown.Count) continue;
            var card = shown[index];
            card.Type = CardController.CardType.Team;
            card.SetDraggable(false);
            // A click opens the details as for an enemy's unit, since the card belongs to the
            // player looked at.
            card.SelectAction = static card => card.ShowDetail(enemyUnit: true);
            slot.AddCard(card);
        }

        // Eight cards need smaller ones.
        if (shown.Count > CardTeams.MaxInTeam) cards.Transform.LocalScale = new(0.8f, 0.8f, 1);
    }

    private void ShowClan(string? clan)
    {
        var hasClan = !string.IsNullOrEmpty(clan);
        // Whoever comes from the clan's member list gets no button back to that clan.
        BtnClanInfo.Object.ActiveSelf = hasClan && !Param.FromClan;
        // The clan may be null here, but the button is hidden in that case.
        BtnClanInfo.Clicked += () => ClanInfoWindow.Open(clan!);
        // Four things must hold: there is a clan, the window was opened from its member list, the
        // viewer leads it, and he is not looking at himself. That last check compares Id, while
        // the kick itself goes by Key.
        BtnKickFromClan.Object.ActiveSelf = hasClan && Param is { FromClan: true, AmIClanLeader: true } && Param.Info.Id != Context.User.Id;
        BtnKickFromClan.Clicked += () => KickMemberWindow.Open(Param.Info.Key);
    }

    /// <param name="Info">What everybody may know of the player.</param>
    /// <param name="FromClan">He is looked at in the list of his clan's members.</param>
    /// <param name="AmIClanLeader">That is the player's own clan, and he leads it.</param>
    /// <param name="Part">He is a friend, and this ends it.</param>
    public sealed record Params(UserInfo Info, bool FromClan = false, bool AmIClanLeader = false, Action? Part = null);
}
