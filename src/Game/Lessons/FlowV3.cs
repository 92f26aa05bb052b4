using Ostrel.Frame.Resources;
using Ostrel.Game.Battle;
using Ostrel.Game.Ui.Home;

namespace Ostrel.Game.Lessons;

/// <summary>Leads a new player right into his first battle, before he sees any menu.</summary>
public sealed class FlowV3(IUser user)
{
    /// <summary>Kept with the lessons: whoever comes back before his first victory has said who he is.</summary>
    private const string AvatarChosen = "ChooseAvatar";

    /// <summary>The battles in which the player learns to fight, in order.</summary>
    public static IReadOnlyList<string> FlowMissions { get; } = [Globals.LessonMissionId];

    /// <summary>One of these battles comes next. Nobody is sent there who has begun without lessons.</summary>
    public bool CanStartNextTutMission => !IsTutV3Finished && !user.Tutorial.GetValueOrDefault(KXTutorial.TutOneMission);

    /// <summary>The player knows how to fight.</summary>
    public bool IsTutV3Finished => user.IsMissionFinished(Globals.FirstMissionId) || MissionIndex >= FlowMissions.Count;

    /// <summary>The first portal has opened, and the player has not been told of it.</summary>
    public bool CanStartPortalTutorial =>
        user.Progress.MapLeague == 1
        && user.Data.MapLeagueRewards is [{ LastMission: { } last }, ..] && user.IsMissionFinished(last)
        && user.Tutorial.TryGetValue(KXTutorial.PortalIntroduction, out var isDone) && !isDone;

    private int MissionIndex => FlowMissions.Count(user.IsMissionFinished);

    private bool HasChosenAvatar => user.Tutorial.GetValueOrDefault(AvatarChosen);

    /// <summary>Loads the battle behind the loading screen; before the first one the player chooses who he is.</summary>
    /// <param name="firstLoad">The game has just started.</param>
    public void StartFlow(bool firstLoad)
    {
        if (!firstLoad || HasChosenAvatar || !Root.Instance.Experimentation.Passes(Experimentation.ChooseAvatar))
        {
            StartMission();
            return;
        }

        ChooseAvatarController.Open(new(OnChosen), toFrontLayer: true);

        // While he chooses, the battle's music is rendered.
        if (Root.Instance.Res.LoadTemplate(SoundHandler.SoundTable)?.Get<SoundDef>() is { } sounds) SoundHandler.PrepareMusic(sounds, FlowMissions[MissionIndex]);

        void OnChosen()
        {
            user.Actions.UpdateTutorial(new Dictionary<string, bool> { [AvatarChosen] = true });
            StartMission();
        }
    }

    private void StartMission()
    {
        var mission = user.Data.Missions[FlowMissions[MissionIndex]];
        var battle = PreBattleModel.CreateForPve(mission.Id);
        user.Actions.StartMission(mission.Id, mission.MissionType != MissionTypes.MapPvp, 0, reply =>
        {
            battle.Environment = reply.EnvSetup;
            LevelLoadingVisual.Show(showPrivacyPolicy: true);
            BattleSession.Open(battle, static step => LevelLoadingVisual.SetProgress(50 + step * 0.5f), PrepareHome);
        });
    }

    /// <summary>The first battle is time enough to render what is heard after it.</summary>
    private static void PrepareHome()
    {
        foreach (var music in (ReadOnlySpan<string>)["MenuMusic", "LessonMusic", "MapMusic"]) Root.Instance.Sound.PrepareMusic(music);
    }
}
