namespace Ostrel.Game.Battle.Field;

/// <summary>How the battles of single missions look; the record "default" is for all others.</summary>
public sealed class MissionEnvParam : BehaviourBase
{
    private const string Default = "default";

    public List<Param> Params { get; set; } = [];

    /// <summary>Missions that open with their boss.</summary>
    public List<string> BossIntroMissions { get; set; } = [];

    public bool UsesBossCutScene(string? missionId) => missionId is not null && BossIntroMissions.Contains(missionId);

    public Param Find(string? missionId) =>
        Params.Find(param => param.Mission == missionId) ?? Params.Find(static param => param.Mission == Default) ?? new Param();

    /// <summary>How fast battles of the mission go.</summary>
    public float SlowdownOf(string missionId) => Params.Find(param => param.Mission == missionId)?.SlowdownCoef ?? 1;

    public sealed class Param
    {
        public string Mission { get; set; } = "";

        /// <summary>How far the scenery is moved aside at the start.</summary>
        public float CameraX { get; set; }

        /// <summary>The widest view shows <see cref="CameraRange"/> units instead of the whole lane.</summary>
        public bool UseCustomCameraRange { get; set; }

        public float CameraRange { get; set; }

        public CameraStartPosition CameraStartPosition { get; set; }

        public float SlowdownCoef { get; set; } = 1;
    }
}
