namespace Ostrel.Game.Battle.Speech;

/// <summary>The units and boss missions that this player has been introduced to: each introduction plays once.</summary>
public sealed class IntrodactibleUnits(IDataSaver saver) : SavedList<string>
{
    public static IntrodactibleUnits Load(IDataSaver saver) => saver.GetSerializable(KXUiConfig.DataKey.UnitIntros, new IntrodactibleUnits(saver));

    public bool Knows(string id) => Items.Contains(id);

    /// <summary>Remembered on this device.</summary>
    public void Add(string id)
    {
        if (Knows(id)) return;
        Items.Add(id);
        saver.Save(KXUiConfig.DataKey.UnitIntros, this);
    }
}
