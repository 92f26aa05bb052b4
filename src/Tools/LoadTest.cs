using Ostrel.Engine.Templates;
using Ostrel.Game.Battle;

namespace Ostrel.Tools;

/// <summary>Reads one figure at a time, each time another, also after a new start.</summary>
public static class LoadTest
{
    private const string UnitIndex = "unitIndex";

    private static readonly string[] Units =
    [
        BattleFactory.UnitPath + "Peasant1",
        BattleFactory.UnitPath + "Warrior1",
        BattleFactory.CharPath + "PatchworkMiniBoss",
        BattleFactory.UnitPath + "Assassin1",
        BattleFactory.UnitPath + "Archer1",
        BattleFactory.UnitPath + "Kid1",
    ];

    public static Template? LoadUnits(Root root)
    {
        var unitIndex = root.DataSaver.GetInt(UnitIndex) % Units.Length;
        var loaded = root.Res.LoadTemplate(Units[unitIndex]);
        root.DataSaver.Save(UnitIndex, (unitIndex + 1) % Units.Length);
        return loaded;
    }
}
