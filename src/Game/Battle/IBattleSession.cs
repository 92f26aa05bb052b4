using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Setup;

namespace Ostrel.Game.Battle;

/// <summary>One battle from its loading to its end, as the battle's display, lessons and cut-scenes work it.</summary>
public interface IBattleSession
{
    /// <summary>Called when the session is gone.</summary>
    Action? QuitAction { get; set; }

    /// <summary>Called once the battle has been loaded.</summary>
    Action? LoadFinishAction { get; set; }

    /// <summary>Hears how much has been loaded, 2 to 100 percent.</summary>
    Action<int>? LoadStepAction { get; set; }

    /// <summary>Who plays.</summary>
    IUser User { get; }

    Mission CurrentMission { get; }

    BattleConfig BattleConfig { get; }

    CustomSettings BattleCustomSettings { get; }

    BattleLogic BattleLogic { get; }

    BattleModes BattleMode { get; }

    BattleVisual BattleVisual { get; }

    BattleSessionScheduler BattleScheduler { get; }

    PreBattleModel BattleParams { get; }

    /// <summary>How fast the battle goes when it goes; 1 is normal.</summary>
    float BattleSpeedCoef { get; }

    /// <summary>The rate of everything that moves on the battlefield: 0 while it is paused.</summary>
    float VisualSpeed { get; }

    bool IsPaused { get; }

    /// <summary>A real-time battle stands still until its server is heard again.</summary>
    bool IsHeldUp { get; }

    /// <summary>Begins to load the battle.</summary>
    void Init();

    /// <summary>Stops the battle until every owner that has paused it resumes it.</summary>
    /// <param name="owner">Who pauses; twice by the same counts once.</param>
    /// <param name="logicOnly">Figures and effects go on moving.</param>
    void Pause(string owner, bool logicOnly = false);

    void Resume(string owner);

    /// <summary>Ends the battle without a result. It stands still until its scene is left.</summary>
    void Quit();

    /// <summary>Gives up an event battle, which keeps what was scored.</summary>
    void QuitEventBattle();

    void SetAutoplay(bool enable);

    /// <summary>Holds until it is set again or a pause ends; null is the mission's own speed.</summary>
    void SetBattleSpeed(float? speed);
}
