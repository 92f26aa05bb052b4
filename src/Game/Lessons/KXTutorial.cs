/*
 * Turns the world's table of lessons into the tutorial that runs for a player. Begin makes the
 * tutorial, its stage and the context that scripts draw on, then fills the tutorial with what
 * Create returns. Create picks and orders the table's steps and has TutorialFactory find the
 * script for each by its id. These ids therefore tie together the table, the scripts and the
 * player's saved progress.
 */
using Ostrel.Game.Lessons.Parts;
using Ostrel.Game.Lessons.Staging;
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Lessons;

/// <summary>The game's lessons: their ids, and how they are made from the table of the world.</summary>
public static class KXTutorial
{
    /// <summary>
    /// The texts, not the constants' names, are matched with the table's step ids, and FlowV3 looks
    /// some of them up in the player's saved lessons. A changed text no longer finds either.
    /// </summary>
    public const string TutOneMission = "TutOneMission";
    public const string FirstMission_V2 = "FirstMission_V2";
    public const string LandingFirstMission = "LandingFirstMission";
    public const string Lightning = "Lightning";
    public const string Swipe = "Swipe";
    public const string Zoom = "Zoom";
    public const string QuietRoad = "QuietRoad";
    public const string GoodPrice = "GoodPrice";
    public const string UpgradeUnit = "UpgradeUnit";
    public const string ManualSkill = "ManualSkill";
    public const string ShopFreeItems = "ShopFreeItems";
    public const string ShopFreeChest = "ShopFreeChest";
    public const string LandingArena = "LandingArena";
    public const string ArenaUnlocked = "ArenaUnlocked";
    public const string ChangeUnit = "ChangeUnit";
    public const string ChangeUnitReminder = "ChangeUnitReminder";
    public const string PvpMapIntroduction = "PvpMapIntroduction";
    public const string PortalIntroduction = "PortalIntroduction";
    public const string PlayerName = "PlayerName";
    public const string Customisation = "Customisation";
    public const string ClanUnlocked = "ClanUnlocked";
    public const string NewQuests = "NewQuests";
    public const string NewQuestsCompleted = "NewQuestsCompleted";
    public const string PushNotifications = "PushNotifications";
    public const string RateApp = "RateApp";

    /// <summary>
    /// Rows of the table with another FlowID are passed over.
    /// </summary>
    private const string Flow = "FlowV3";

    /// <summary>Waits for the moments of all lessons that the player has not had.</summary>
    public static Tutorial Begin(Root root)
    {
        // Needs a user in the session; it is read once, so these lessons stay with that player.
        var (ui, user) = (root.UiManager, root.Session.User!);
        // Made empty and filled by Init below, because the context must carry the tutorial before
        // the scripts are created: their conditions may ask it which parts are finished.
        var tutorial = new Tutorial(user, root.DataSaver, ui.EventDispatcher, root.FrameUpdater.Schedule);
        var stage = new LessonStage(ui);
        stage.Lost += tutorial.BreakOff;
        var context = new LessonContext(stage, user, root.Experimentation, root.DataSaver, tutorial);
        tutorial.Init(Create(context));
        if (Root.Setup.SkipLessons)
        {
            // Comes after Init, so that the lessons to be finished are known. Reminders are not
            // made in this case.
            tutorial.FinishTutorial();
        }
        else
        {
            var reminders = new Reminders(context, ui.EventDispatcher);
            // Reminders break off on the same event as the tutorial, whatever was lost.
            stage.Lost += _ => reminders.BreakOff();
        }

        // Set last, so whoever reads it from the UI manager finds the lessons already in place.
        ui.Tutorial = tutorial;
        return tutorial;
    }

    /// <summary>Some lessons are only for players without a home screen. Nobody else has them left to learn.</summary>
    private static bool FitsHome(LessonContext context, string lesson) =>
        lesson is not (FirstMission_V2 or ArenaUnlocked) || !context.Flags.Passes(Experimentation.LandingScreen);

    /// <summary>The lessons that are switched on, group by group.</summary>
    public static Tutorial.TutorialDef Create(LessonContext context)
    {
        // Keyed by step id: if the table names an id twice, the later part replaces the earlier
        // one.
        var parts = new Dictionary<string, Part>();
        var joined = new List<IReadOnlyList<string>>();
        var hasFreeItems = context.Flags.Passes(Experimentation.TutorialFreeItems);
        // A step needs the right flow, a place on this player's home, and to be enabled.
        // ShopFreeItems is the exception to the last: switched off in the table, it is still taken
        // when the free items experiment passes.
        var steps = context.User.Data.TutorialFlow.Where(step => step.FlowID == Flow && (step.Enabled || (step.Id == ShopFreeItems && hasFreeItems)) && FitsHome(context, step.Id));
        foreach (var group in steps.GroupBy(static step => step.Group).OrderBy(static group => group.Key))
        {
            // Steps with equal Order keep the table's sequence, as OrderBy is stable.
            var ordered = group.OrderBy(static step => step.Order).ToList();
            // Condition1 is changed on the step object itself and before its script is created, so
            // the script sees the new value.
            foreach (var step in ordered)
            {
                // The free card of the shop lets a card rise earlier.
                if (hasFreeItems && step.Id == UpgradeUnit) step.Condition1 = "l01_t01_pve01";
                // A step without a script gives null and is left out of the parts.
                if (TutorialFactory.CreateTutPart(context, step) is { } part) parts[step.Id] = part;
            }

            // Steps of one group belong together in their order: three steps give one list of
            // three ids, a single step gives none. It counts steps and not parts, so an id without
            // a script is listed too.
            if (ordered.Count > 1) joined.Add(ordered.ConvertAll(static step => step.Id));
        }

        return new Tutorial.TutorialDef(parts, joined);
    }
}

/// <summary>Finds the script of a lesson.</summary>
public static class TutorialFactory
{
    /// <summary>
    /// A new lesson needs an entry here besides its row in the table, or it is silently left out.
    /// The entries are functions, so a script is built only when its step is picked.
    /// </summary>
    private static readonly Dictionary<string, Func<LessonContext, TutorialStep, Part>> Scripts = new()
    {
        [KXTutorial.TutOneMission] = PartV3_OneMission.Create,
        [KXTutorial.FirstMission_V2] = PartV2_FirstMission.Create,
        [KXTutorial.LandingFirstMission] = Part_LandingFirstMission.Create,
        [KXTutorial.Lightning] = Part_Lightning.Create,
        [KXTutorial.Swipe] = Part_Swipe.Create,
        [KXTutorial.Zoom] = Part_Zoom.Create,
        [KXTutorial.QuietRoad] = Part_QuietRoad.Create,
        [KXTutorial.GoodPrice] = Part_GoodPrice.Create,
        [KXTutorial.UpgradeUnit] = Part_UpgradeUnit.Create,
        [KXTutorial.ManualSkill] = Part_ManualSkill.Create,
        [KXTutorial.ShopFreeItems] = Part_FreeShopItemsSimplified.Create,
        [KXTutorial.ShopFreeChest] = Part_FreeShopChest.Create,
        [KXTutorial.LandingArena] = Part_LandingArena.Create,
        [KXTutorial.ArenaUnlocked] = Part_ArenaUnlocked.Create,
        [KXTutorial.ChangeUnit] = Part_ChangeUnit.Create,
        [KXTutorial.ChangeUnitReminder] = Part_ChangeUnitReminder.Create,
        [KXTutorial.PvpMapIntroduction] = Part_PvpMapIntroduction.Create,
        [KXTutorial.PortalIntroduction] = Part_PortalIntroduction.Create,
        [KXTutorial.PlayerName] = Part_PlayerName.Create,
        [KXTutorial.Customisation] = Part_Customisation.Create,
        [KXTutorial.ClanUnlocked] = Part_ClanUnlocked.Create,
        [KXTutorial.NewQuests] = Part_NewQuests.Create,
        [KXTutorial.NewQuestsCompleted] = Part_NewQuestsCompleted.Create,
        [KXTutorial.PushNotifications] = Part_PushNofitication.Create,
        [KXTutorial.RateApp] = Part_RateApp.Create,
    };

    /// <summary>Null for a lesson that has no script.</summary>
    public static Part? CreateTutPart(LessonContext context, TutorialStep step) => Scripts.GetValueOrDefault(step.Id)?.Invoke(context, step);
}

/// <summary>What lessons are made from.</summary>
/// <param name="Stage">Where they are shown.</param>
/// <param name="User">Who learns.</param>
/// <param name="Flags">What is switched on for him.</param>
/// <param name="Saver">What this device remembers.</param>
/// <param name="Tutorial">What he has learned so far.</param>
public sealed record LessonContext(ILessonStage Stage, IUser User, IExperimentation Flags, IDataSaver Saver, Tutorial Tutorial);
