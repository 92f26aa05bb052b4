/*
 * Loads one template of a fixed list per call and keeps the place of the next in the DataSaver.
 */
using Ostrel.Engine.Templates;
using Ostrel.Game.Battle;

namespace Ostrel.Tools;

/// <summary>Reads one figure at a time, each time another, also after a new start.</summary>
public static class LoadTest
{
    private const string UnitIndex = "unitIndex";

    private static readonly string[] Units =
    [
        Paths.UnitPrototypeDir + "Peasant1",
        Paths.UnitPrototypeDir + "Warrior1",
        Paths.CharacterPrototypeDir + "PatchworkMiniBoss",
        Paths.UnitPrototypeDir + "Assassin1",
        Paths.UnitPrototypeDir + "Archer1",
        Paths.UnitPrototypeDir + "Kid1",
    ];

    public static Template? LoadUnits(Root root)
    {
        // The remainder keeps a saved number within the list even if the list has become shorter.
        var unitIndex = root.DataSaver.GetInt(UnitIndex) % Units.Length;
        var loaded = root.Res.LoadTemplate(Units[unitIndex]);
        // Saved only after loading, so a figure whose loading throws is tried again; after index 5
        // comes 0.
        root.DataSaver.Save(UnitIndex, (unitIndex + 1) % Units.Length);
        return loaded;
    }
}
