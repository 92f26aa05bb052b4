/*
 * Shows the player the free chest of the shop. Part_FreeShopItemsSimplified brings him from the
 * map and then hints at the way back, while Part_FreeShopChest just lights the chest. Both read
 * FreeChestId when the lesson starts, not when it is made, and both wait for FreeChestCollected.
 */
using Ostrel.Game.Lessons.Staging;
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Lessons.Parts;

/// <summary>From the map to the free chest of the shop, and back to the battles.</summary>
internal static class Part_FreeShopItemsSimplified
{
    public static Part Create(LessonContext context, TutorialStep step) => new(step.Id)
    {
        StartTriggers = [new(Types.MainFrameSectionLoaded, ObjectNames.Sections.OnlyMap), new(Types.MainFrameSectionLoaded, ObjectNames.Sections.Map)],
        Conditions = [MenuLessons.After(context, step), new ShopFreeItemsCondition(context.User)],
        EndTriggers = [new(Types.Click, ObjectNames.MainFrame.Battle), new(Types.Click, ObjectNames.MainFrame.Landing)],
        ResetTriggers = MenuLessons.Elsewhere(ObjectNames.Sections.OnlyMap, ObjectNames.Sections.Map, ObjectNames.Sections.Shop, ObjectNames.Sections.Home),
        StartActions = () => Teach(context.Stage, context.User.Data.Globals.FreeChestId),
    };

    private static IEnumerable<Step> Teach(ILessonStage stage, string chest)
    {
        // The map is held only until the shop is pressed; the rest happens elsewhere.
        using (stage.HoldMap())
        {
            yield return stage.Turn();
            yield return stage.Ask(ObjectNames.MainFrame.Shop, NaratorEmotion.OOO, "STR_TUT_SHOP_PRESENT", ObjectNames.MainFrame.Buttons);
        }

        yield return stage.Highlight(chest).During(stage.On(Types.ActionFinished, "FreeChestCollected"));
        // The reward covers the way back until its window has closed, so the hint comes after it.
        yield return stage.On(Types.WindowCloseFinisihed, KXUiConfig.Window.ChestRewardWindow);
        // The hint has no end of its own: it stays until a click on Battle or Landing ends the
        // lesson, or a reset trigger does.
        yield return stage.Hint(UiManager.HomeSection).During(Steps.Never);
    }
}

/// <summary>The same for whoever has found the shop himself.</summary>
internal static class Part_FreeShopChest
{
    /// <summary>
    /// The light stays until the end trigger or a reset takes it away.
    /// </summary>
    public static Part Create(LessonContext context, TutorialStep step) => new(step.Id)
    {
        StartTriggers = [new(Types.MainFrameSectionLoaded, step.Trigger)],
        Conditions = [MenuLessons.After(context, step), new ShopFreeChestCondition(context.User)],
        EndTriggers = [new(Types.ActionFinished, "FreeChestCollected")],
        ResetTriggers = MenuLessons.Elsewhere(ObjectNames.Sections.Shop),
        StartActions = () => [context.Stage.Highlight(context.User.Data.Globals.FreeChestId).During(Steps.Never)],
    };
}
