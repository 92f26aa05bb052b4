using Ostrel.Engine.Animation.Tweens;

namespace Ostrel.Game.Ui.Home.Quests;

/// <summary>The main quests: nearly done first, done and paid last. Few notes show them all, however many there are.</summary>
public sealed class MainQuestsController : QuestList<MainQuestItemController>
{
    private const int QUESTS_LIMIT = 10;

    /// <summary>Seconds in which a torn note falls, and the others close the gap.</summary>
    private const float FallTime = 0.45f;
    private const float CloseTime = 0.2f;

    private List<QuestsModel.QuestProgress> allMainQuest = [];

    public VerticalScrollArea mainQuestScroll = null!;

    public void Init(IReadOnlyList<QuestsModel.QuestProgress> active, IReadOnlyList<QuestsModel.QuestProgress> claimed)
    {
        var torn = Items.Find(item => item.Object.IsActive && item.QProgress.IsCompleted && claimed.Any(quest => quest.Def == item.QProgress.Def));
        var gap = torn is null ? int.MaxValue : allMainQuest.IndexOf(torn.QProgress);
        if (torn is not null) TearOff(torn);
        var place = mainQuestScroll.ScrollArea.VerticalPosition;
        allMainQuest = [.. active, .. claimed];
        mainQuestScroll.Init(allMainQuest.Count);
        MakeItems(Math.Min(allMainQuest.Count, QUESTS_LIMIT), mainQuestScroll.ItemsContainer.Object);
        for (var i = 0; i < Items.Count; i++)
        {
            var item = Items[i];
            item.Object.ActiveSelf = i < allMainQuest.Count;
            if (!item.Object.ActiveSelf) continue;
            item.Refresh(allMainQuest[i], i);
            mainQuestScroll.ResetItem(item.Rect);
        }

        // Whoever takes a reward further down goes on from there.
        mainQuestScroll.SetScrollOffset(place);
        foreach (var item in Items.Where(item => item.Object.ActiveSelf && allMainQuest.IndexOf(item.QProgress) >= gap)) item.MoveUp(mainQuestScroll.ItemHeight, CloseTime);
    }

    protected override void OnCreated() =>
        mainQuestScroll.OnItemRefresh += (row, index) => row.Object.Get<MainQuestItemController>()!.Refresh(allMainQuest[index], index);

    /// <summary>The note of a quest that was paid falls off the board.</summary>
    private void TearOff(MainQuestItemController item)
    {
        var torn = ItemTemplate.Make(Object);
        var note = torn.Get<MainQuestItemController>()!;
        note.Refresh(item.QProgress, item.Object.SiblingIndex);
        note.BtnClaim.Object.ActiveSelf = false;
        torn.Transform.Position = item.Transform.Position;
        var from = torn.Transform.LocalPosition;
        torn.Tween(0, 1, FallTime, way =>
        {
            torn.Transform.LocalPosition = from - new Vector3(0, 700 * way, 0);
            torn.Transform.LocalRotation = -14 * way;
        }).Ease(Eases.InQuad).Then(torn.Destroy);
    }
}
