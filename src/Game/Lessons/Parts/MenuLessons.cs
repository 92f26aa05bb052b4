using System.Globalization;
using Ostrel.Game.Lessons.Staging;
using Ostrel.Logic.Definitions.Campaign;
using static Ostrel.Frame.Ui.ObjectNames;

namespace Ostrel.Game.Lessons.Parts;

/// <summary>What the lessons in the menus share.</summary>
internal static class MenuLessons
{
    private static readonly string[] All = [Sections.Home, Sections.Map, Sections.OnlyMap, Sections.Cards, Sections.Shop, Sections.Arena, Sections.Clans, Sections.Options, "ProfileContent", "LiveOpsEventsContent"];

    /// <summary>Seconds after which the last screen before a battle has opened, if it had not been there already.</summary>
    private const float LongestOpening = 4;

    /// <summary>Whoever goes to another section has something else in mind.</summary>
    public static List<Trigger> Elsewhere(params ReadOnlySpan<string> expected)
    {
        var others = new List<Trigger>();
        foreach (var section in All)
        {
            if (!expected.Contains(section)) others.Add(new(Types.MainFrameSectionLoaded, section));
        }

        return others;
    }

    /// <summary>In the section that the table names, and on the map.</summary>
    public static List<Trigger> OnMap(TutorialStep step) => step.Trigger == Sections.Map
        ? [new(Types.MainFrameSectionLoaded, Sections.Map)]
        : [new(Types.MainFrameSectionLoaded, step.Trigger), new(Types.MainFrameSectionLoaded, Sections.Map)];

    public static FinishedMissionCondition After(LessonContext context, TutorialStep step) => new(context.User, step.Condition1);

    /// <summary>The number that the table gives as a condition; without one the lesson never begins.</summary>
    public static int Number(string? condition) =>
        decimal.TryParse(condition, NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out var number) && number == decimal.Truncate(number)
            ? (int)number
            : int.MaxValue;

    /// <summary>Until the last screen before a battle can be used.</summary>
    public static Step OpeningBattle(ILessonStage stage) =>
        stage.Lock().During(Steps.Either(stage.On(Types.WindowOpenFinished, Versus.Ready), stage.Seconds(LongestOpening)));

    /// <summary>A player without a name is asked for it, once on this device.</summary>
    public static IEnumerable<Step> AskName(LessonContext context)
    {
        if (!NeedsName(context)) yield break;
        context.Saver.Save(KXUiConfig.DataKey.SeenChangeName, 1);
        context.Stage.OpenWindow(KXUiConfig.Window.PlayerNameWindow);
        yield return context.Stage.On(Types.WindowCloseFinisihed, KXUiConfig.Window.PlayerNameWindow);
    }

    public static bool NeedsName(LessonContext context) => context.User.Name.Length == 0 && !context.Saver.HasKey(KXUiConfig.DataKey.SeenChangeName);
}
