/*
 * Keeps the strip of cards in step with the player's events, arena and chapters. Show loads a
 * fresh LandingModel, lets Match reconcile the event and chapter cards with it by id, then sorts
 * the strip and sets the signpost behind it. Load has to come first, since it creates the
 * chapterFinisher that Refresh relies on and starts listening for event updates. While a chapter
 * unlock is playing, Refresh, FollowEvents and LanguageChanged leave the cards untouched.
 */
using Ostrel.Engine.Templates;
using Ostrel.Engine.Ui;
using Ostrel.Frame.Ui.MainFrame;
using Ostrel.Game.Ui.Events;
using Ostrel.Game.Ui.Home.Boosters;
using Ostrel.Game.Ui.Home.Chapters;
using KeyboardKey = Raylib_cs.KeyboardKey;

namespace Ostrel.Game.Ui.Home.Landing;

/// <summary>
/// The home screen: a strip of large cards for the events, the arena and the chapters of the campaign. A card stays the
/// same object for as long as what it stands for is there.
/// </summary>
public sealed class LandingController : MainFrameMiddleController<LandingView>
{
    private readonly List<LandingEventItem> events = [];
    private readonly List<LandingLeagueItem> leagues = [];
    private LandingArenaItem? arena;
    private LandingModel? model;
    private LandingChapterFinisher? chapterFinisher;

    /// <summary>A new chapter is being opened.</summary>
    public bool IsPlayingChapterUnlock => chapterFinisher is { IsPlaying: true };

    private static UiManager Ui => Root.Instance.UiManager;

    public override void Load()
    {
        chapterFinisher = new LandingChapterFinisher(this, Root.Instance.DataSaver);
        base.Load();
        // Taking the handler off first keeps it attached just once when Load runs again; removing
        // one that is not there does nothing.
        Context.User.Events.OnLiveOpsUpdated -= FollowEvents;
        Context.User.Events.OnLiveOpsUpdated += FollowEvents;
        // Show has to precede the centering, which needs the chapter cards and the arena card to
        // exist.
        Show();
        CenterToCurrent(instant: true);
        chapterFinisher.CheckFinishedChapters();
    }

    public override void Refresh()
    {
        if (IsPlayingChapterUnlock) return;
        Show();
        chapterFinisher!.CheckFinishedChapters();
    }

    /// <summary>
    /// The threshold belongs to the whole UI, not to this screen, so Close has to put the usual
    /// value back.
    /// </summary>
    public override void Open() => Ui.SetPixelDragThreshold(Pointers.UsualDragThreshold * 2);

    public override void Close() => Ui.SetPixelDragThreshold(Pointers.UsualDragThreshold);

    /// <summary>Also while another section is open.</summary>
    public override void LanguageChanged(string locale)
    {
        if (!IsPlayingChapterUnlock) Show();
    }

    /// <summary>
    /// Null when no card stands for that number; Show relies on this to end the strip after the
    /// last chapter.
    /// </summary>
    public LandingLeagueItem? GetLeagueItem(int league) => leagues.Find(item => item.Model.League == league);

    /// <summary>Opens the map where the player is in that chapter.</summary>
    public void ShowLeague(int league)
    {
        // The section is opened before the map is looked up on the stage; if no map is found, the
        // section still opens and nothing more happens.
        Ui.MainFrame!.OpenContent(ObjectNames.Sections.Map);
        Stage.Find<IMap>()?.Show(true, new LeagueTierPair(league, Context.User.Campaign.TierForLastFinishedOrUnlockedMission(league)));
    }

    /// <summary>To the chapter in which the player is; to the arena when he has finished them all.</summary>
    internal void CenterToCurrent(bool instant)
    {
        var current = leagues.Find(static item => item.Model is { IsActive: true, Finished: false })?.Object ?? arena!.Object;
        View.scrollRect.CenterToItem(current, instant: instant);
    }

    /// <summary>The arrow keys turn the strip, as they turn the map.</summary>
    protected override void OnUpdate()
    {
        // Left wins when both keys are pressed in the same frame; 0 means that neither was.
        var by = Stage.Controls.WasPressed(KeyboardKey.Left) ? -1 : Stage.Controls.WasPressed(KeyboardKey.Right) ? 1 : 0;
        // Keys count only while the strip is not being held and this screen is the middle content;
        // the next line also rules out an open window and a running network action.
        if (by == 0 || View.scrollRect.IsHeld || Ui.MainFrame?.GetMiddleContent() != this) return;
        if (Ui.WindowManager.GetActualWindow() is null && !Ui.Env.SceneCanvas.NetActionLoading.IsActive) View.Step(by);
    }

    protected override void OnDestroyed()
    {
        if (!Root.IsQuitting) Context?.User?.Events.OnLiveOpsUpdated -= FollowEvents;
    }

    /// <summary>Those that come or go while the player looks at the strip.</summary>
    private void FollowEvents()
    {
        if (IsPlayingChapterUnlock) return;
        // These models serve only to compare ids, so they are released at once. The comparison is
        // between sets: a and b against b and a changes nothing, while a and c against a and b
        // rebuilds the strip.
        var now = LandingModel.LoadEvents();
        foreach (var liveEvent in now) liveEvent.Release();
        if (!now.Select(static shown => shown.Id).ToHashSet().SetEquals(events.Select(static item => item.Id))) Show();
    }

    private void Show()
    {
        // The old models are let go before new ones are loaded, otherwise their events would go on
        // being followed with nobody left to release them.
        model?.Release();
        model = LandingModel.Load();
        // The last argument runs once, when a card is made. Its click handler reads item.Model at
        // the time of the click, so a card that was refreshed since then opens its present event.
        Match(events, model.Events, View.eventItemTemplate, static shown => shown.Data.EventId, static (item, shown) => item.Refresh(shown), item =>
        {
            item.Ended += RemoveEvent;
            item.button.Clicked += () => EventWindowOpener.OpenPoster(item.Model.Id);
        });
        Match(leagues, model.Leagues, View.leagueItemTemplate, static shown => shown.Id, static (item, shown) => item.Refresh(shown), item =>
        {
            item.button.Clicked += () => HandleLeagueClick(item);
            item.infoButton?.Clicked += () => ChapterInfoController.Open(item.Model.League);
        });
        // The arena has a single card, made on the first pass and kept; its click handler is
        // attached only here, so later passes do not add another.
        if (!arena.Alive())
        {
            arena = Make<LandingArenaItem>(View.arenaItemTemplate);
            arena.button.Clicked += HandleArenaClick;
        }

        arena.Id = Context.User.MainArena;
        arena.Refresh(model.Arena);
        // False sorts before true, so unfinished chapters come first, each group by number. With 1
        // and 2 finished out of 4, the order is 3, 4, 1, 2.
        LandingLeagueItem[] chapters = [.. leagues.OrderBy(static item => item.Model.Finished).ThenBy(static item => item.Model.League)];
        View.Sort([.. events, arena, .. chapters]);
        // The signpost leads to the chapter numbered after the last card. In the order 3, 4, 1, 2
        // that is 3, back at the beginning; with 1, 2, 3 there is no chapter 4, so the signpost is
        // hidden.
        View.ShowWayOn(chapters.Length == 0 ? null : GetLeagueItem(chapters[^1].Model.League + 1));
        foreach (var effect in Context.User.TimedEffects.Where(BoostersController.IsBooster)) View.boosters.AddBooster(effect);
    }

    private void HandleLeagueClick(LandingLeagueItem item)
    {
        // A locked chapter names the one before it, so a click on locked chapter 4 mentions
        // chapter 3. This counts on chapter 1 being unlocked, as no card precedes it.
        if (item.Model.Unlocked)
        {
            ShowLeague(item.Model.League);
            return;
        }

        UiMessageBox.OpenMessage(
            Context.TextManager.GetText("STR_LOCKED"),
            Context.TextManager.GetText("STR_LANDING_SCREEN_CHAPTER_LOCKED", "chapterName", GetLeagueItem(item.Model.League - 1)!.Model.Name));
    }

    private void HandleArenaClick()
    {
        if (model!.Arena.Unlocked) Ui.MainFrame!.SetButtonActive(ObjectNames.MainFrame.YVArena);
        else KXMainFrameHandler.OpenArenaLockedDialog();
    }

    private void RemoveEvent(LandingEventItem item)
    {
        // The card is destroyed only if it was still in the list, so a repeated Ended from the
        // same card has no effect.
        if (events.Remove(item)) Context.ResourceManager.DestroySceneObject(item.Object);
    }

    /// <summary>Makes the cards that are missing, takes away those that stand for nothing any more, and refreshes all.</summary>
    private void Match<TItem, TModel>(List<TItem> items, IReadOnlyList<TModel> models, Template template, Func<TModel, string> idOf, Action<TItem, TModel> refresh, Action<TItem> connect)
        where TItem : LandingItem
    {
        // The array is a snapshot: the loop removes from the very list that the query reads, which
        // would otherwise break the enumeration.
        foreach (var item in items.Where(item => !models.Any(shown => idOf(shown) == item.Id)).ToArray())
        {
            items.Remove(item);
            Context.ResourceManager.DestroySceneObject(item.Object);
        }

        foreach (var shown in models)
        {
            var item = items.Find(item => item.Id == idOf(shown));
            if (item is null)
            {
                items.Add(item = Make<TItem>(template));
                // The id must be set for the next pass to find this card again instead of making a
                // second one.
                item.Id = idOf(shown);
                connect(item);
            }

            refresh(item, shown);
        }
    }

    private T Make<T>(Template template) where T : LandingItem
    {
        // The template has to carry a T component, because the result is used without a null
        // check.
        var card = Context.ResourceManager.Instantiate(template, useObjectPool: true);
        card.SetParent(View.strip, keepWorldPlace: false);
        return card.Get<T>()!;
    }
}
