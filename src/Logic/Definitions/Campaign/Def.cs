/*
 * Carries one mission's id, type, state and path as plain settable values; nothing here checks a
 * change of state.
 */
namespace Ostrel.Logic.Definitions.Campaign;

/// <summary>The state of the map's missions for one player.</summary>
public static class Def
{
    public sealed class MissionParam
    {
        public string Id { get; set; } = "";
        /// <summary>
        /// Unset, it is Locked, the zero value.
        /// </summary>
        public MissionState State { get; set; }
        public MissionTypes Type { get; set; }
        public MissionPath Path { get; set; }
    }

    public enum MissionState
    {
        Locked = 0,
        Unlocked = 1,
        Finished = 2,
    }

    public enum MissionPath
    {
        Main = 0,
        Special = 1,
    }
}
