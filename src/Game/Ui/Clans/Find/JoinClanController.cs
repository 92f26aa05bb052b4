using Ostrel.Engine.Ui;

namespace Ostrel.Game.Ui.Clans.Find;

/// <summary>Without a clan: those that the player could join, or has found.</summary>
public sealed class JoinClanController : ClanContentBase
{
    public PooledList pnlClans = null!;

    /// <summary>Seen when there are none.</summary>
    public SceneObject NoClans = null!;

    public CButton BtnSearchClan = null!;
    public CButton BtnCreateClan = null!;

    public override void Refresh() =>
        Root.User.Actions.GetSuggestedClans(reply => CreateClansItems(reply.Clans)).Covered();

    public void CreateClansItems(IReadOnlyList<ClanOverview> clans)
    {
        if (!this.Alive()) return;
        var position = 0;
        pnlClans.Show(clans, (row, clan) => row.Get<ClanDetail>()!.Show(clan, ++position));
        pnlClans.Object.InParents<ScrollComponent>()!.VerticalPosition = 1;
        NoClans.ActiveSelf = clans.Count == 0;
        Event.Send(Types.ActionFinished, "SuggestedClans");
    }

    public override void ShowTexts()
    {
        foreach (var clan in pnlClans.Object.AllInChildren<ClanDetail>()) clan.ShowCountry();
    }

    protected override void OnCreated()
    {
        BtnSearchClan.Clicked += () => SearchClanWindow.Open(CreateClansItems);
        BtnCreateClan.Clicked += static () => CreateClanWindow.Open(null);
    }
}
