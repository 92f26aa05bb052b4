using Ostrel.Game.Lessons.Parts;
using Ostrel.Game.Lessons.Staging;

namespace Ostrel.Game.Lessons;

/// <summary>Hints that do not belong to the order of lessons: each comes once on a device, when no lesson runs.</summary>
public sealed class Reminders
{
    private const string ChangeUnitKey = "reminder_change_unit";
    private const string LastMission = "l01_t02_pvp12";

    private static readonly BaseLog Log = Logging.Get("default");

    private readonly LessonContext context;
    private Script? script;

    /// <param name="context">What they are made from.</param>
    /// <param name="events">Everything that happens on the screen; the lessons hear of it first.</param>
    public Reminders(LessonContext context, IEventDispatcher events)
    {
        this.context = context;
        if (IsMissing) events.Register(OnUiEvent);
    }

    /// <summary>The player has not found out by himself, and nobody has told him.</summary>
    private bool IsMissing => context.Flags.Passes(Experimentation.Reminders) && !context.User.IsMissionFinished(LastMission) && !context.Saver.HasKey(ChangeUnitKey);

    private bool IsLessonRunning => context.Tutorial.GetActualTutorialStep().Length > 0;

    /// <summary>What the player is to press is not there.</summary>
    public void BreakOff() => script?.Stop();

    private void OnUiEvent(Event happened)
    {
        if (happened.Type == Types.SceneLoaded || IsLessonRunning) BreakOff();
        else if (happened is { Type: Types.WindowOpen, Param: { } window } && window.Contains("VersusWindow 3x2", StringComparison.Ordinal) && context.User.Cards.Count > CardTeams.MaxInTeam && IsMissing) Remind();
    }

    private void Remind()
    {
        context.Saver.Save(ChangeUnitKey, 1);
        script = new Script(ChangeUnit(), static error => Log.Warning($"A reminder was broken off: {error.Message}"));
        script.Start();
    }

    private IEnumerable<Step> ChangeUnit()
    {
        var stage = context.Stage;
        yield return stage.Lock().During(stage.Seconds(1));
        yield return stage.Tell(NaratorEmotion.GOOD, "STR_TUT_V4_CHANGE_UNITa", NaratorType.DOWN_RIGHT)
            .During(stage.Highlight(ObjectNames.Versus.BtnTeamManagement).During(stage.On(Types.MainFrameSectionLoaded, ObjectNames.Sections.Cards)));
        foreach (var step in Part_ChangeUnit.Swap(stage)) yield return step;

        // The lesson would tell him the same.
        context.Tutorial.FinishTutorialPart(KXTutorial.ChangeUnit);
    }
}
