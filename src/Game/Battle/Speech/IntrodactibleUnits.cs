using System.Text.Json;
using Ostrel.Logic.Core;

namespace Ostrel.Game.Battle.Speech;

/// <summary>The units and boss missions that this player has been introduced to: each introduction plays once.</summary>
public sealed class IntrodactibleUnits(IDataSaver saver) : Serializable
{
    private const string Key = "unit_intros";

    public List<string> Units { get; private set; } = [];

    public static IntrodactibleUnits Load(IDataSaver saver)
    {
        var units = new IntrodactibleUnits(saver);
        return saver.HasKey(Key) ? saver.GetSerializable(Key, units) : units;
    }

    public string Serialize() => JsonSerializer.Serialize(Units);

    /// <summary>Whoever cannot be read is introduced again.</summary>
    public void Init(string text)
    {
        try
        {
            Units = JsonSerializer.Deserialize<List<string>>(text) ?? [];
        }
        catch (JsonException)
        {
            Units = [];
        }
    }

    public bool Knows(string id) => Units.Contains(id);

    /// <summary>Remembered on this device.</summary>
    public void Add(string id)
    {
        if (Knows(id)) return;
        Units.Add(id);
        saver.Save(Key, this);
    }
}
