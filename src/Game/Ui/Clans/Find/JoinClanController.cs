/*
 * Fills the clans section for a player without a clan. Refresh asks the server for suggested
 * clans, while SearchClanWindow hands over those it found; both end in CreateClansItems, which
 * fills the same list. The player's figure is redrawn on each Refresh and whenever his looks
 * change.
 */
using Ostrel.Engine.Ui;
using Ostrel.Game.Battle.Avatars;

namespace Ostrel.Game.Ui.Clans.Find;

/// <summary>Without a clan: those that the player could join, or has found.</summary>
public sealed class JoinClanController : ClanContentBase
{
    /// <summary>
    /// Kept from OnCreated so that OnDestroyed unsubscribes from the very object it subscribed to,
    /// whatever Root.User is by then.
    /// </summary>
    private IUser? user;

    public PooledList pnlClans = null!;

    /// <summary>Seen when there are none.</summary>
    public SceneObject NoClans = null!;

    public CButton BtnSearchClan = null!;

    /// <summary>Leads from what was found back to all clans.</summary>
    public CButton BtnAllClans = null!;

    public CButton BtnCreateClan = null!;

    /// <summary>The player himself.</summary>
    public AvatarFigure wanderer = null!;

    public override void Refresh()
    {
        ShowPlayer();
        Root.User.Actions.GetSuggestedClans(reply => CreateClansItems(reply.Clans, areFound: false)).Covered();
    }

    public override void ShowTexts()
    {
        // Rewrites the countries in the rows already there, without asking the server again.
        foreach (var clan in pnlClans.Object.AllInChildren<ClanDetail>()) clan.ShowCountry();
    }

    protected override void OnCreated()
    {
        user = Root.User;
        if (user is not null) user.Events.OnVisualChanged += ShowPlayer;
        BtnSearchClan.Clicked += () => SearchClanWindow.Open(found => CreateClansItems(found, areFound: true));
        BtnAllClans.Clicked += Refresh;
        BtnCreateClan.Clicked += static () => CreateClanWindow.Open(null);
    }

    protected override void OnDestroyed()
    {
        if (!Root.IsQuitting && user is not null) user.Events.OnVisualChanged -= ShowPlayer;
    }

    private void ShowPlayer() => wanderer.Show(Root.User.Customization);

    private void CreateClansItems(IReadOnlyList<ClanOverview> clans, bool areFound)
    {
        // The server may answer after the player has joined a clan and this content was destroyed.
        if (!this.Alive()) return;
        BtnAllClans.Object.ActiveSelf = areFound;
        var position = 0;
        // Positions start at 1, so the first row shows its lighter board, the second does not, and
        // the third does again.
        pnlClans.Show(clans, (row, clan) => row.Get<ClanDetail>()!.Show(clan, ++position));
        pnlClans.Object.InParents<ScrollComponent>()!.VerticalPosition = 1;
        NoClans.ActiveSelf = clans.Count == 0;
        Event.Send(Types.ActionFinished, "SuggestedClans");
    }
}
