using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Logic.Player;

/// <summary>The missions of one region of the map, as they stand for the player.</summary>
public sealed class MapProgress(int league, int tier, Dictionary<string, Def.MissionParam> missions)
{
    public int League { get; set; } = league;
    public int Tier { get; set; } = tier;
    public Dictionary<string, Def.MissionParam> Missions { get; set; } = missions;
}
