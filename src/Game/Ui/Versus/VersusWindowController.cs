using Ostrel.Game.Battle;
using Ostrel.Game.Battle.Avatars;
using Ostrel.Game.Services.Ads;
using Ostrel.Game.Services.Reports;
using Ostrel.Game.Ui.Cards;
using Ostrel.Game.Ui.Events;

namespace Ostrel.Game.Ui.Versus;

/// <summary>
/// Both teams before the battle. The player chooses one of his own, and fights; the window stays and shows the progress until
/// the battle is there.
/// </summary>
public sealed class VersusWindowController : GameWindow<VersusWindowController, VersusScreenModel, VersusWindowView>
{
    private VersusWindowDataLoader loader = null!;
    private VersusSync sync = null!;
    private bool isStarting;

    public VersusScreenModel PvpParams { get; private set; } = null!;

    /// <summary>The team that is shown.</summary>
    public int CurrentTeam { get; private set; }

    public override bool IntroducesPlayer => true;

    private IData Data => Context.User.Data;

    protected override void Show()
    {
        DestroyOnSceneLoad = isStarting = false;
        CurrentTeam = Context.User.Teams.CurrentTeam;
        Context.User.Events.OnLeveledUp += OnPlayerLeveledUp;
        View.SetReady(false);
        Refresh(Param);
        View.BtnBack.Object.ActiveSelf = !PvpParams.AutomaticBattleStart;

        // In real time both sides fight with what their cards can do.
        View.boost.ActiveSelf = !PvpParams.SyncPvp;
        if (PvpParams.SyncPvp) sync.Listen();
    }

    /// <summary>Shows another opponent.</summary>
    public void Refresh(VersusScreenModel screen)
    {
        using var loading = AnalyticsManager.Measure(AnalyticsEvent.prebattle_load_time);
        PvpParams = screen;
        if (screen.Opponent is { } opponent) AvatarLook.DressOpponent(opponent);
        if (screen.IsPvp) loader.LoadPVP(screen.Opponent!, translateName: screen.IsFromSnake || screen.EventId.Length > 0);
        else loader.LoadPVE(Data.Missions[screen.MissionId]);
        loader.UpdateDifficultyMeter();
    }

    /// <summary>Tells about a card; the player's own can rise on the spot. Once the battle begins nothing leads away from it.</summary>
    public void OnCardSelect(CardController card)
    {
        if (View.CurrentState == Window.State.Open && !isStarting) card.ShowDetail(enemyUnit: View.EnemySlots.Exists(slot => slot.Card == card));
    }

    /// <summary>The window is used again and again, so what lasts as long as it does is set up here.</summary>
    protected override void OnCreated()
    {
        base.OnCreated();
        loader = new VersusWindowDataLoader(this);
        sync = new VersusSync(this);
        View.BattleButton.Clicked += OnStartBattleClick;
        View.BtnTeamManagement.Clicked += OnOpenTeamManagement;
        View.NextTeamButton.Clicked += () => OnSwitchTeamClick(1);
        View.PreviousTeamButton.Clicked += () => OnSwitchTeamClick(-1);
        View.BtnBack.Clicked += Close;
        View.OpenStart += _ =>
        {
            // Before a battle that begins by itself there is nothing to buy, and no way back.
            if (!PvpParams.AutomaticBattleStart) UiUtils.AcquireHud(this);
        };
        View.OpenFinished += _ => OnOpened();
        View.CloseFinished += _ => OnClosed();
        Event.Register(OnUiEvent);
    }

    protected override void OnDestroyed() => Event.Unregister(OnUiEvent);

    private void OnClosed()
    {
        UiUtils.ReleaseHud(this);
        sync.StopListening();
        Context.User.Events.OnLeveledUp -= OnPlayerLeveledUp;
        loader.ReleaseCards();
    }

    private void OnOpened()
    {
        View.SetReady(true);
        Event.Send(Types.WindowOpenFinished, ObjectNames.Versus.Ready);
        if (PvpParams.AutomaticBattleStart) OnStartBattleClick();
    }

    private void OnSwitchTeamClick(int by)
    {
        CurrentTeam = (CurrentTeam + by + Context.User.TeamCount) % Context.User.TeamCount;
        loader.ShowPlayerTeam();
        loader.UpdateDifficultyMeter();
    }

    private void OnStartBattleClick()
    {
        if (isStarting) return;
        var cards = View.PlayerSlots.Count(static slot => !slot.IsFree);
        if (cards == 0)
        {
            UiMessageBox.Say("STR_TEAM_IS_EMPTY");
        }
        else if (!RandomDeckSwitcher.MeetsCardRequirements(Context.User, cards))
        {
            UiMessageBox.Say(RandomDeckSwitcher.RefusalText);
        }
        else
        {
            isStarting = true;
            View.SwitchFightButtonToLoading();
            if (CurrentTeam == Context.User.Teams.CurrentTeam) StartMission();
            else Context.User.Actions.UpdateTeam(null, CurrentTeam).Finally(OnTeamUpdated);
        }
    }

    /// <summary>The battle is fought with the team that the server knows as the current one.</summary>
    private void OnTeamUpdated(RequestEnd end)
    {
        if (end == RequestEnd.Answered)
        {
            Root.Instance.PublicHandler.OnTeamUpdate();
            StartMission();
        }
        else
        {
            TakeBack();
        }
    }

    private void StartMission()
    {
        if (!EventUtils.CanStartHunterBattle(PvpParams.EventId, OnOpenTeamManagement))
        {
            TakeBack();
            return;
        }

        AdHelper.AllowAfterBattle();
        UiUtils.ReleaseHud(this);
        CloseResultBefore();
        if (PvpParams.SyncPvp)
        {
            LoadBattle(sync.CreateBattle(PvpParams));
            return;
        }

        SendStartMission(PvpParams).Finally(end =>
        {
            if (end != RequestEnd.Answered) TakeBack();
        });
    }

    private void CloseResultBefore()
    {
        foreach (var window in (ReadOnlySpan<string>)[KXUiConfig.Window.LoseWindow, KXUiConfig.Window.PostBattleWindow, KXUiConfig.Window.ArenaWindow])
            Context.WindowManager.CloseWindow(window, immediately: true);
    }

    /// <summary>No battle comes of it, and the player may try again.</summary>
    private void TakeBack()
    {
        isStarting = false;
        if (!View.Alive() || !Context.WindowManager.IsOpen(Name)) return;
        View.SetReady(true);
        loader.OfferAnotherOpponent();
        UiUtils.AcquireHud(this);
    }

    private SentRequest SendStartMission(VersusScreenModel screen)
    {
        var team = Context.User.Teams.CurrentTeam;
        if (screen.EventId.Length > 0)
            return Context.User.Actions.StartEventMission(screen.EventId, team, reply => LoadBattle(PreBattleModel.CreateForEvent(screen), reply));

        var battle = PreBattleModel.CreateFromVersusScreenModel(screen);
        if (screen.IsPvp) Root.Instance.DataSaver.Save(screen.Arena, "played");
        if (screen is { IsPvp: true, IsFromSnake: false })
        {
            return Context.User.Actions.StartPvpMission(screen.Arena, team, reply =>
            {
                battle.PvpMissionId = reply.PvpMissionId;
                LoadBattle(battle, reply);
            });
        }

        var isPve = !screen.IsPvp && Data.Missions[screen.MissionId].MissionType != MissionTypes.MapPvp;
        return Context.User.Actions.StartMission(screen.MissionId, isPve, team, reply => LoadBattle(battle, reply));
    }

    private void LoadBattle(PreBattleModel battle, BattleStartResponse reply)
    {
        if (!Data.Missions.TryGetValue(reply.MissionTemplate ?? "", out var mission))
        {
            // The server plays in another world than this one.
            Stage.Log.Error($"There is no mission \"{reply.MissionTemplate}\" for {battle.MissionId}{battle.Arena}");
            Root.Instance.Restart();
            return;
        }

        (battle.MissionTemplate, battle.Environment) = (mission, reply.EnvSetup);
        LoadBattle(battle);
    }

    private void LoadBattle(PreBattleModel battle)
    {
        BattleSession.Open(battle, ShowLoading, PvpParams.SyncPvp ? VersusSync.OnLoaded : Close, static fight => AdHelper.Interrupt(AdPlaces.INT_BeforeBattle, fight));
    }

    private void ShowLoading(int percent)
    {
        if (View.Alive()) View.BattleLoadingImage.FillAmount = percent / 100f;
    }

    /// <summary>Leads to the player's teams, and from there back to this window.</summary>
    private void OnOpenTeamManagement()
    {
        Close();
        if (Root.Instance.UiManager.CurrentScene() != KXUiConfig.Scene.Map) CloseResultBefore();
        var screen = PvpParams;
        TeamErrand.Begin(() => Root.Instance.StartTask(OpenWithSavedTeam(screen)));
    }

    /// <summary>The team on the window is the one that the server has; until then nothing leads away.</summary>
    private static IEnumerator<Wait> OpenWithSavedTeam(VersusScreenModel screen)
    {
        var handler = Root.Instance.PublicHandler;
        if (handler.IsWaitingForTeamUpdate)
        {
            using (new Cover()) yield return Wait.Until(() => !handler.IsWaitingForTeamUpdate);
        }

        VersusWindowLauncher.Open(screen);
    }

    private void OnPlayerLeveledUp(int level) => loader.SetPlayerLevel();

    private void OnUiEvent(Event happening)
    {
        switch (happening.Type)
        {
            case Types.UnitLeveledUp when Object.IsActive:
                loader.ShowPlayerTeam();
                loader.UpdateDifficultyMeter();
                break;
            case Types.SceneLoaded when isStarting && happening.Param == KXUiConfig.Scene.Map:
                // The battle could not be built.
                CloseNow();
                break;
        }
    }
}
