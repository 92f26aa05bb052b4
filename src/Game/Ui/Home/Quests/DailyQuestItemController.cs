namespace Ostrel.Game.Ui.Home.Quests;

/// <summary>A quest of the day: a tag on the string.</summary>
public sealed class DailyQuestItemController : QuestItem;
