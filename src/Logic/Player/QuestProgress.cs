namespace Ostrel.Logic.Player;

/// <summary>How far the player's quests are. Times are milliseconds.</summary>
public sealed class QuestProgress
{
    public List<ProgressData> Progress { get; set; } = [];

    /// <summary>Ids of the quests whose reward was taken.</summary>
    public List<string> Claimed { get; set; } = [];

    public long DailyRegenerationTimestamp { get; set; }
    public long WeeklyRegenerationTimestamp { get; set; }

    public sealed class ProgressData
    {
        public string Id { get; set; } = "";

        /// <summary>One count per task of the quest.</summary>
        public List<int> TaskProgress { get; set; } = [];
    }
}
