namespace Ostrel.Logic.Player;

/// <summary>A list of card ids that the device remembers.</summary>
public sealed class NewUnits : SavedList<string>;

/// <summary>Remembers which cards the player has not looked at yet, and whose descriptions were opened.</summary>
public sealed class NewUnitsHelper(IDataSaver saver, IUser user)
{
    /// <summary>Device key of the cards not looked at yet.</summary>
    public const string NewUnitsKey = "NewUnits";

    /// <summary>Device key of the cards whose description was opened.</summary>
    public const string SeenHeroDescriptionKey = "SeenHeroDescription";

    public void Save(string key, Serializable record) => saver.Save(key, record);

    public NewUnits Load(string key) => saver.GetSerializable(key, new NewUnits());

    public void AddNewUnits(IEnumerable<string> ids)
    {
        var units = GetNewUnits();
        units.Items = [.. units.Items.Union(ids)];
        Save(NewUnitsKey, units);
    }

    /// <summary>The player has seen these.</summary>
    public void RemoveNewUnits(IEnumerable<string> ids)
    {
        var units = GetNewUnits();
        units.Items = [.. units.Items.Except(ids)];
        Save(NewUnitsKey, units);
    }

    /// <summary>Marks the received cards that were not owned before and are not in the current team already.</summary>
    public void CheckForNewUnits(IEnumerable<string> received, ICollection<string> ownedBefore) =>
        AddNewUnits(received.Where(id => !ownedBefore.Contains(id) && !user.Teams.IsCardInParty(id, user.Teams.CurrentTeam)));

    public bool IsNewUnit(string id) => GetNewUnits().Items.Contains(id);

    public NewUnits GetNewUnits() => Load(NewUnitsKey);

    public NewUnits GetSeenHeroesDesc() => Load(SeenHeroDescriptionKey);
}
