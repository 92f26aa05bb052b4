namespace Ostrel.Game.Ui.Cards;

/// <summary>
/// The team that the player puts together: which card stands in which slot. Screens follow it. The server gets it with
/// <see cref="Save"/>, and only its reply changes the player's teams; until then the edit is kept, even by the device.
/// </summary>
public sealed class DeckEdit
{
    /// <summary>Device key of an edit that the server did not take.</summary>
    public const string UnsavedKey = "UnsavedTeam";

    private readonly IUser user;
    private readonly IDataSaver saver;
    private readonly PublicHandler handler;
    private string?[] slots = [];
    private bool isEdited;
    private string? underway;

    public DeckEdit(IUser user, IDataSaver saver, PublicHandler handler)
    {
        (this.user, this.saver, this.handler) = (user, saver, handler);
        SwitchTo(user.Teams.CurrentTeam);
        Restore();
    }

    /// <summary>Another card in a slot, or another team.</summary>
    public event Action? Changed;

    /// <summary>The server did not take it. It is still there, and the next <see cref="Save"/> sends it again.</summary>
    public event Action? NotSaved;

    /// <summary>Which of the player's teams it is, from 0.</summary>
    public int Team { get; private set; }

    /// <summary>The card of each slot; null in an empty one.</summary>
    public IReadOnlyList<string?> Slots => slots;

    public List<CardInfo?> Cards => [.. slots.Select(id => id is null ? null : user.Cards[id])];

    /// <summary>Whether the player's teams on the server are others. An empty team was only looked at: nobody can fight with it.</summary>
    public bool HasChanged => isEdited && Array.Exists(slots, static card => card is not null) && (HasOtherCards || Team != user.Teams.CurrentTeam);

    /// <summary>Whether the cards of this team are others than on the server.</summary>
    public bool HasOtherCards => !CardUtils.IsTeamEqual(user.GetTeam(Team), Cards);

    /// <summary>Takes the player's team as it is now, unless an edit waits to be saved.</summary>
    public void Refresh()
    {
        if (!HasChanged) SwitchTo(user.Teams.CurrentTeam);
    }

    /// <summary>Shows another team as the server has it.</summary>
    public void SwitchTo(int team)
    {
        Team = team;
        slots = [.. CardUtils.GetUnitsId(user.GetTeam(team))];
        isEdited = team != user.Teams.CurrentTeam;
        Changed.Raise();
    }

    /// <summary>Puts a card into a slot. A card of the team changes places with the one that stands there.</summary>
    public void Place(string card, int slot)
    {
        var before = Array.IndexOf(slots, card);
        if (before == slot) return;
        if (before >= 0) slots[before] = slots[slot];
        slots[slot] = card;
        OnEdited();
    }

    /// <summary>The slot for a new card: an empty one, else that of the weakest card of its kind.</summary>
    public int FindSlotFor(string card)
    {
        if (Array.IndexOf(slots, card) is >= 0 and var own) return own;
        var isSpell = user.Cards[card].Definition.IsSpell;
        return Enumerable.Range(0, slots.Length).MinBy(slot => slots[slot] is not { } id ? (false, 0) : (user.Cards[id].Definition.IsSpell != isSpell, user.Data.Utils.GetShownPower([(id, user.Cards[id].Level)])));
    }

    /// <summary>False for the last card: a team never stands empty.</summary>
    public bool TakeOut(string card)
    {
        if (slots.Count(static id => id is not null) < 2) return false;
        slots[Array.IndexOf(slots, card)] = null;
        OnEdited();
        return true;
    }

    /// <summary>Sends the team when it has changed and is not on its way already; null when there is nothing to send.</summary>
    public SentRequest? Save()
    {
        var sent = AsText();
        if (!HasChanged || sent == underway) return null;
        underway = sent;
        handler.IsWaitingForTeamUpdate = true;
        return user.Actions.UpdateTeam(GetTeamsForSave(), Team).Finally(end => OnSaved(sent, end));
    }

    /// <summary>All teams with this one as it is here; one that the player does not have is empty.</summary>
    public List<List<string?>> GetTeamsForSave() =>
    [
        .. Enumerable.Range(0, CardTeams.MaxTeams).Select(team =>
            team == Team ? [.. slots] : team < user.TeamCount ? CardUtils.GetUnitsId(user.GetTeam(team)) : []),
    ];

    private void OnEdited()
    {
        isEdited = true;
        Changed.Raise();
    }

    /// <summary>Whoever waits for the team goes on, whatever became of it.</summary>
    private void OnSaved(string sent, RequestEnd end)
    {
        var isLatest = underway == sent;
        if (isLatest) underway = null;
        if (end == RequestEnd.Answered)
        {
            saver.DeleteKey(UnsavedKey);
            isEdited &= HasChanged;
        }
        else
        {
            saver.Save(UnsavedKey, sent);
            NotSaved.Raise();
        }

        if (isLatest) handler.OnTeamUpdate();
    }

    private string AsText() => $"{user.Id}|{Team}|{string.Join(',', slots)}";

    /// <summary>Takes up what an earlier run could not save. The device forgets what has arrived after all, or cannot be any more.</summary>
    private void Restore()
    {
        Take(saver.GetString(UnsavedKey));
        if (!HasChanged) saver.DeleteKey(UnsavedKey);
    }

    private void Take(string unsaved)
    {
        if (unsaved.Split('|') is not [var owner, var number, var cards] || owner != user.Id) return;
        string?[] kept = [.. cards.Split(',').Select(static id => id.Length == 0 ? null : id)];
        var ids = kept.OfType<string>().ToList();
        if (!int.TryParse(number, out var team) || team < 0 || team >= user.TeamCount || kept.Length != slots.Length) return;
        if (ids.Count == 0 || ids.Distinct().Count() < ids.Count || !ids.TrueForAll(user.Cards.ContainsKey)) return;
        (Team, slots, isEdited) = (team, kept, true);
    }
}
