namespace Ostrel.Game.Map.Missions;

/// <summary>A place for a mission in the template of a region.</summary>
public sealed class MapSlot : Component
{
    /// <summary>Lies on the main path.</summary>
    public bool Pvp { get; set; }

    /// <summary>The mission that stands here; empty when the region has fewer missions than places.</summary>
    public string Id { get; set; } = "";

    public void InsertMission(BaseMission mission)
    {
        mission.Object.SetParent(Object, keepWorldPlace: false);
        mission.Transform.LocalPosition = Vector3.Zero;
    }
}
