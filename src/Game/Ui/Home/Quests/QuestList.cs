using Ostrel.Engine.Templates;
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Ui.Home.Quests;

/// <summary>A page of the board: makes the quests' items and hears what the player does with them.</summary>
public abstract class QuestList<TItem> : UiComponent where TItem : QuestBaseItem
{
    public Template ItemTemplate { get; set; } = null!;

    /// <inheritdoc cref="QuestBaseItem.OnQuestClaim"/>
    public event Action<QuestDefinition>? OnQuestClaim;

    /// <inheritdoc cref="QuestBaseItem.Pressed"/>
    public event Action<QuestsModel.QuestProgress>? Pressed;

    protected List<TItem> Items { get; } = [];

    /// <summary>So many are there at least.</summary>
    protected void MakeItems(int count, SceneObject parent)
    {
        while (Items.Count < count)
        {
            var item = ItemTemplate.Make(parent).Get<TItem>()!;
            item.OnQuestClaim += quest => OnQuestClaim.Raise(quest);
            item.Pressed += quest => Pressed.Raise(quest);
            Items.Add(item);
        }
    }
}
