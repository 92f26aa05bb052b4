using Ostrel.Game.Battle.Speech;
using Ostrel.Game.Map;
using Ostrel.Game.Services.Reports;

namespace Ostrel.Game.Lessons;

/// <summary>
/// Knows all lessons, begins the one whose time has come, ends it, and keeps the player's progress with the server. One
/// lesson runs at a time.
/// </summary>
public sealed class Tutorial : ITutorial
{
    private static readonly BaseLog Log = Logging.Get("default");

    private readonly IUser user;
    private readonly IDataSaver saver;
    private readonly IEventDispatcher events;
    private readonly Action<Action, float> schedule;
    private Dictionary<string, Part> parts = [];
    private IReadOnlyList<IReadOnlyList<string>> joinedParts = [];
    private Part? actualActivePart;
    private Script? script;

    /// <summary>What the lesson before still has to say.</summary>
    private Script? epilogue;

    private bool isStarting;

    /// <summary>That of the game that runs; none before it has booted.</summary>
    public static Tutorial? Running => Root.IsQuitting ? null : (Tutorial?)Root.Instance.UiManager.Tutorial;

    /// <param name="user">Who learns.</param>
    /// <param name="saver">Where older versions kept the progress.</param>
    /// <param name="events">Everything that happens on the screen.</param>
    /// <param name="schedule">Runs something after so many seconds.</param>
    public Tutorial(IUser user, IDataSaver saver, IEventDispatcher events, Action<Action, float> schedule) =>
        (this.user, this.saver, this.events, this.schedule, FlowV3) = (user, saver, events, schedule, new FlowV3(user));

    /// <summary>The way into the first battle.</summary>
    public FlowV3 FlowV3 { get; }

    /// <summary>Nothing is left to learn.</summary>
    public bool TutorialFinished { get; private set; }

    public bool KnowsFighting => FlowV3.IsTutV3Finished && IsTutorialPartFinished(KXTutorial.Lightning);

    public bool KnowsCards => IsTutorialPartFinished(KXTutorial.UpgradeUnit);

    public bool KnowsShop => IsTutorialPartFinished(KXTutorial.ShopFreeItems);

    public bool CanStartPortalTutorial => FlowV3.CanStartPortalTutorial;

    /// <param name="definition">The lessons in the order in which they are tried.</param>
    public void Init(TutorialDef definition)
    {
        (parts, joinedParts) = (definition.Parts, definition.JoinedParts);
        var unknown = new Dictionary<string, bool>();
        foreach (var (id, part) in parts)
        {
            if (user.Tutorial.TryGetValue(id, out var isDone)) part.Finished = isDone;
            else unknown[id] = part.Finished = saver.HasKey(id) ? saver.GetBool(id) : CheckTutStepState(id);
        }

        SendSaveTutorialAction(unknown);
        TutorialFinished = !IsTutorialRunning();
        events.Register(OnUiEvent);
        CheckUnitIntrodactions();
    }

    /// <summary>The lesson that runs, or the empty text.</summary>
    public string GetActualTutorialStep() => actualActivePart?.Id ?? "";

    public bool StartNextBattle()
    {
        if (Root.Setup.SkipLessons || !FlowV3.CanStartNextTutMission) return false;
        FlowV3.StartFlow(firstLoad: false);
        return true;
    }

    /// <summary>So is one that does not exist.</summary>
    public bool IsTutorialPartFinished(string id) => !parts.TryGetValue(id, out var part) || part.Finished;

    /// <summary>The lesson has been learned some other way.</summary>
    public void FinishTutorialPart(string id)
    {
        if (!parts.TryGetValue(id, out var part) || part.Finished) return;
        part.Finished = true;
        SendSaveTutorialAction(new() { [id] = true });
    }

    /// <summary>The player knows it all.</summary>
    public void FinishTutorial()
    {
        foreach (var part in parts.Values) part.Finished = true;
        Drop();
        SendSaveTutorialAction(parts.Keys.ToDictionary(static id => id, static _ => true));
    }

    /// <summary>The player begins from the beginning.</summary>
    public void Reset()
    {
        foreach (var part in parts.Values) part.Finished = false;
        DeleteSavedTutorial();
    }

    /// <summary>Another player uses this device from now on.</summary>
    public void DeleteSavedTutorial()
    {
        foreach (var id in parts.Keys) saver.DeleteKey(id);
        Drop();
    }

    /// <summary>The lesson that runs is broken off, and begins anew the next time, with those that led to it.</summary>
    public void ResetCurrentStep()
    {
        if (actualActivePart is null) return;
        foreach (var id in GroupOf(actualActivePart)?.TakeWhile(id => id != actualActivePart.Id) ?? [])
        {
            if (parts.TryGetValue(id, out var before)) before.Started = before.Finished = false;
        }

        actualActivePart.Started = false;
        Drop();
    }

    /// <summary>The lesson that runs cannot go on.</summary>
    public void BreakOff(string reason)
    {
        if (actualActivePart is { } part) GiveUp(part, new LessonException(reason));
    }

    /// <summary>Whoever has fought on another device has met the first units.</summary>
    private void CheckUnitIntrodactions()
    {
        if (saver.HasKey(KXUiConfig.DataKey.UnitIntros) || !user.IsMissionFinished(FlowV3.FlowMissions[0])) return;
        var known = IntrodactibleUnits.Load(saver);
        foreach (var unit in (ReadOnlySpan<string>)["Peasant1", "Grandpa1", "Ilvane1"]) known.Add(unit);
    }

    private bool IsTutorialRunning() => parts.Values.Any(static part => !part.Finished);

    private void Drop()
    {
        actualActivePart = null;
        script?.Stop();
        script = null;
    }

    /// <summary>Whether a player of whom nothing is known must have learned it on his way.</summary>
    private bool CheckTutStepState(string id) => id switch
    {
        KXTutorial.FirstMission_V2 or KXTutorial.TutOneMission or KXTutorial.ShopFreeItems or KXTutorial.ShopFreeChest
            or KXTutorial.LandingFirstMission => user.IsMissionFinished(Globals.LessonMissionId),
        KXTutorial.Lightning => user.IsMissionFinished(Globals.FirstMissionId),
        KXTutorial.Swipe or KXTutorial.Zoom or KXTutorial.UpgradeUnit => user.IsMissionFinished("l01_t01_pve03"),
        KXTutorial.ArenaUnlocked or KXTutorial.LandingArena => user.IsMissionFinished("l01_t01_pvp07"),
        KXTutorial.ChangeUnit => user.IsMissionFinished("l01_t01_pvp07") && user.Cards.Count > 6,
        KXTutorial.PvpMapIntroduction => user.IsMissionFinished("l01_t01_pvp05"),
        KXTutorial.PortalIntroduction => user.IsMissionFinished("l01_t02_pvp10"),
        KXTutorial.PlayerName or KXTutorial.ClanUnlocked => user.IsMissionFinished("l02_t01_pvp01"),
        KXTutorial.Customisation => user.Progress.PvpBattlesWon > 4,
        KXTutorial.NewQuests or KXTutorial.NewQuestsCompleted => user.IsMissionFinished("l01_t02_pvp01"),
        _ => false,
    };

    private void OnUiEvent(Event happened)
    {
        if (happened.Type == Types.SceneLoaded) epilogue?.Stop();
        if (happened.Type == Types.UnitLeveledUp) FinishTutorialPart(KXTutorial.UpgradeUnit);
        if (happened is { Type: Types.ActionFinished, Param: "FreeChestCollected" }) LearnShop();
        if (happened is { Type: Types.Click, Param: MapHandler.FinishLeague }) FinishTutorialPart(KXTutorial.PortalIntroduction);
        if (!string.IsNullOrEmpty(user.ClanKey)) FinishTutorialPart(KXTutorial.ClanUnlocked);
        if (actualActivePart is null) FinishPastBattles();
        if (!TutorialFinished) Dispatch(happened);
    }

    /// <summary>Whichever way led him to the free chest.</summary>
    private void LearnShop()
    {
        FinishTutorialPart(KXTutorial.ShopFreeItems);
        if (actualActivePart?.Id != KXTutorial.ShopFreeChest) FinishTutorialPart(KXTutorial.ShopFreeChest);
    }

    /// <summary>
    /// A battle that is won does not come again. Its lesson may have missed the victory: it was broken off, or the program ended
    /// before the server had answered.
    /// </summary>
    private void FinishPastBattles()
    {
        foreach (var part in parts.Values)
        {
            if (part is not { Finished: false, Battle: { } battle } || !user.IsMissionFinished(battle)) continue;
            foreach (var id in GroupOf(part) ?? [part.Id]) FinishTutorialPart(id);
        }
    }

    private void Dispatch(Event happened)
    {
        // What a lesson does as it begins neither ends it nor begins another one.
        if (isStarting) return;
        if (actualActivePart is { Started: true } running)
        {
            if (running.CanEnd(happened))
            {
                End(running);

                // One event can end a lesson and begin the next.
                Dispatch(happened);
            }
            else if (running.IsReset(happened) || happened.Type == Types.SceneLoaded)
            {
                ResetCurrentStep();
                if (happened.Type == Types.SceneLoaded) Dispatch(happened);
            }
        }
        else if (actualActivePart is { } next)
        {
            if (next.CanStart(happened) && next.ConditionsFulfilled()) Start(next);
            else if (happened.Type == Types.SceneLoaded) ResetCurrentStep();
        }
        else if (parts.Values.FirstOrDefault(part => part is { Finished: false, Started: false } && part.CanStart(happened) && part.ConditionsFulfilled()) is { } part)
        {
            actualActivePart = part;
            Start(part);
        }
    }

    private void Start(Part part)
    {
        if (part.StartTriggers[0].Delay is > 0 and var delay) schedule(() => Perform(part), delay);
        else Perform(part);
    }

    private void Perform(Part part)
    {
        if (part != actualActivePart || part.Started) return;
        epilogue?.Stop();
        (isStarting, part.Started) = (true, true);
        script = new Script(part.StartActions(), error => GiveUp(part, error));
        script.Start();
        isStarting = false;
    }

    /// <summary>Nobody is caught in a lesson that cannot go on.</summary>
    private void GiveUp(Part part, Exception error)
    {
        if (error is LessonException) Log.Warning($"The lesson {part.Id} was broken off: {error.Message}");
        else Log.Error($"The lesson {part.Id} failed: {error}");
        if (part == actualActivePart) ResetCurrentStep();
    }

    private void End(Part part)
    {
        script?.Stop();
        script = null;
        part.Finished = true;
        if (part.EndActions is { } last)
        {
            epilogue = new Script(last(), error => Log.Warning($"The end of the lesson {part.Id} was left out: {error.Message}"));
            epilogue.Start();
        }

        SaveTutorialProgress(part);
    }

    /// <summary>Lessons that belong together count when the last of them is done.</summary>
    private void SaveTutorialProgress(Part part)
    {
        IReadOnlyList<string> done = [part.Id];
        actualActivePart = null;
        if (GroupOf(part) is { } group)
        {
            var next = group.SkipWhile(id => id != part.Id).Skip(1).FirstOrDefault(parts.ContainsKey);
            done = next is null ? group : [];
            if (next is not null) actualActivePart = parts[next];
        }

        SendSaveTutorialAction(done.ToDictionary(static id => id, static _ => true));
        TutorialFinished = !IsTutorialRunning();
        foreach (var id in done) AnalyticsManager.Track(AnalyticsEvent.tutorial_step, ("part", id), ("final", TutorialFinished));
        if (!TutorialFinished) return;
        FacebookLayer.TutorialEndNotif();
        AppsFlyerLayer.TrackRichEvent("af_tutorial_completion");
    }

    private IReadOnlyList<string>? GroupOf(Part part) => joinedParts.FirstOrDefault(joined => joined.Contains(part.Id));

    private void SendSaveTutorialAction(Dictionary<string, bool> progress)
    {
        if (progress.Count > 0) user.Actions.UpdateTutorial(progress);
    }

    /// <param name="Parts">By id, in the order in which they are tried.</param>
    /// <param name="JoinedParts">The ids of those that follow one another.</param>
    public sealed record TutorialDef(Dictionary<string, Part> Parts, IReadOnlyList<IReadOnlyList<string>> JoinedParts);
}

/// <summary>Why a lesson cannot go on, such as a button that is not there.</summary>
public sealed class LessonException(string message) : Exception(message);
