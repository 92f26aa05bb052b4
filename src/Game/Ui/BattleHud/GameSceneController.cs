/*
 * Runs the battle's display and passes the player's input on to the battle. The Init that takes a
 * session deals the cards, then sets up energy, pause and rules; until then session is null and
 * OnUpdate does nothing. From then on OnUpdate refreshes health, energy and keys. A button's
 * UseAction is passed on as UnitUseAction, ShowSpellCancel puts a button into aiming, and
 * HideSpellCancel ends that. The BattleFinished event shuts down buttons, timer and way out.
 * GameSceneView holds the widgets and plays their animations.
 */
using Ostrel.Engine.Animation;
using Ostrel.Engine.Templates;
using Ostrel.Engine.Ui;
using Ostrel.Game.Battle;
using Ostrel.Game.Battle.Ending;
using Ostrel.Game.Battle.Figures;
using Ostrel.Game.Battle.Speech;
using Ostrel.Game.Ui.Results;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Battle.Engine.Input;
using KeyboardKey = Raylib_cs.KeyboardKey;

namespace Ostrel.Game.Ui.BattleHud;

/// <summary>The battle's display: both avatars above, the time between them, the player's cards and energy below.</summary>
public class GameSceneController : UiSceneController, IBattleHud
{
    /// <summary>
    /// The unit cards alone, which move through the hand. Skills are found only in allButtons, so
    /// anything that concerns aiming or the end of the battle has to go through that list.
    /// </summary>
    private readonly List<BattleButtonController> buttons = [];

    /// <summary>The cards and the skills.</summary>
    private readonly List<BattleButtonController> allButtons = [];
    /// <summary>
    /// Null from the creation of the scene until the battle calls Init, which is why updates,
    /// events and pausing test it.
    /// </summary>
    private IBattleSession? session;
    private SyncPvpController? syncPvp;
    /// <summary>
    /// Set by TakesBackFor and used up by HideSpellCancel, so a wish is carried out once at most.
    /// </summary>
    private BattleButtonController? wantedInstead;

    public event Action<IBattleUiButtonModel>? UnitUseAction;

    public GameSceneView GameView => (GameSceneView)View;

    private CBackButton WayOut => session?.BattleMode == BattleModes.Sync ? GameView.BtnLeave : GameView.BtnPause;

    /// <summary>The player's side.</summary>
    public IBattleUiModel BattleUiModel { get; private set; } = null!;

    /// <summary>
    /// Read from the buttons themselves, so there is no second flag that could disagree with them.
    /// </summary>
    public bool ExistsSpellCancel => allButtons.Exists(static button => button.InCancelMode);

    /// <summary>Called by the battle as soon as both sides stand.</summary>
    public virtual void Init(IBattleSession session, IBattleUiModel player, IBattleUiModel enemy)
    {
        (this.session, BattleUiModel) = (session, player);
        InitProfiles(session);
        buttons.AddRange(Deal(player, GameView.UnitSlots, GameView.UnitSkills.UnitSkillSlots));
        GameView.NoCostEnergyBar.Init(player.Energy, session.User.Data.Globals.EnergyMax);
        // Must follow the deal: Deal switches on a place for every card, and the switcher then
        // leaves on only those of the visible hand. It also needs the finished list of buttons.
        GameView.nextSlot?.Init(buttons, player.CardButtonSwitcher, GameView.UnitSlots);
        InitPause(session);
        InitRules(session);
        InitCheat();
        GameView.Compose();
    }

    /// <summary>The button of that card or skill.</summary>
    public BattleButtonController? GetButtonCntr(IBattleUiButtonModel model) => allButtons.Find(button => button.Model == model);

    /// <summary>The card in that place of the hand.</summary>
    public BattleButtonController? GetButtonCntr(int cardIndex) => buttons.Find(button => button.CardIndex == cardIndex);

    /// <summary>
    /// The entity tells which button starts to aim; the others get the dark cover. EndAiming later
    /// removes that cover from all but the locked ones.
    /// </summary>
    public virtual void ShowSpellCancel(int buttonEntity, Action cancel)
    {
        foreach (var button in allButtons)
        {
            if (button.Model.Entity == buttonEntity) button.BeginAiming(cancel);
            else button.View.SetToInActiveMode(true);
        }
    }

    public void SetSpellCancelInactive()
    {
        // Darkens and disables the cancel buttons but leaves InCancelMode as it is, so the aiming
        // itself goes on until HideSpellCancel.
        foreach (var button in allButtons) button.View.SetCancelModeActive(false);
    }

    /// <summary>False when no place is being chosen.</summary>
    public bool TakeBackAiming()
    {
        var aiming = allButtons.Find(static button => button.InCancelMode);
        aiming?.CancelAiming();
        return aiming is not null;
    }

    /// <summary>Who wants another card while he chooses a place for the first gets it as soon as that is back in his hand.</summary>
    public bool TakesBackFor(BattleButtonController other)
    {
        // The card that is aiming must not take itself back, hence the first test. True tells
        // BattleButtonController.Use to stop there, so the press does not play the other card yet.
        if (other.InCancelMode || !TakeBackAiming()) return false;
        wantedInstead = other;
        return true;
    }

    public virtual void HideSpellCancel()
    {
        // Comes first because CanUse is false as long as any button is aiming.
        foreach (var button in allButtons) button.EndAiming();
        if (wantedInstead is not { } next) return;
        wantedInstead = null;
        // Waits until the current call is done. CanUse is asked only then, as the card may have
        // become unavailable or the battle may have ended meanwhile.
        After(0, () =>
        {
            if (next.CanUse) next.Use();
        });
    }

    public void ToggleSFX(bool on)
    {
        foreach (var button in buttons) button.View.SfxEnabled = on;
    }

    public void ShowResult(ResultStatus status, PostBattleModel battle) => new FinishBattleFlowResolver(session!.BattleVisual).BattleFinished(status, battle);

    /// <summary>
    /// The time slider changes the clock for the whole game, so its speed would otherwise follow
    /// the player into the next scene.
    /// </summary>
    public override void LeaveScene() => Clock.Scale = 1;

    /// <summary>The scene is there; the battle is still being loaded.</summary>
    public override void Init() => GameView.Hide();

    protected override void OnCreated()
    {
        base.OnCreated();
        Event.Register(OnEvent);
    }

    /// <summary>
    /// Pairs with the registration in OnCreated; without it events would still reach a destroyed
    /// controller.
    /// </summary>
    protected override void OnDestroyed() => Event.Unregister(OnEvent);

    protected override void OnPaused(bool paused)
    {
        if (paused) Rest();
    }

    /// <summary>Whoever turns to something else and comes back finds the battle as it was.</summary>
    private void Rest()
    {
        // Called for a lost focus as well as for a paused application. The test of IsPaused keeps
        // the second call from opening another menu over the first.
        if (session is { IsPaused: false, BattleMode: not BattleModes.Sync, BattleLogic.GameOver: false }) OnPauseClick();
    }

    protected override void OnUpdate()
    {
        if (session is not { BattleLogic: var logic }) return;
        if (Stage.Controls.LostFocus) Rest();
        // Health is set before the test for the end, so the final blow still shows on the
        // profiles.
        GameView.PlayerProfile.SetHealth(HealthOf(logic, logic.LocalCharacter));
        GameView.EnemyProfile.SetHealth(HealthOf(logic, logic.OpposingCharacter));
        GameView.aimingHint.ActiveSelf = ExistsSpellCancel;
        GameView.longWait.ActiveSelf = session.IsHeldUp && !ExistsSpellCancel && !logic.GameOver;
        // Also keeps the way out shut: the lines below would switch BackKeyClick on again after
        // OnEvent has cleared it.
        if (logic.GameOver) return;
        foreach (var button in buttons) button.OnEnergyBarProgress(BattleUiModel.Energy);
        var isSeen = Root.Instance.UiManager.Env.SceneCanvas.IsHudSeen;
        // Off while a place is being chosen, when Back means taking the spell back. It is set
        // before PlayByKeys, so it stays off for the rest of the frame in which the aiming ends.
        WayOut.BackKeyClick = isSeen && !ExistsSpellCancel;
        // An open window or a hidden display must not let keys play cards unseen.
        if (isSeen && Context.WindowManager.GetActualWindow() is null) PlayByKeys();
    }

    /// <summary>
    /// An avatar without a health entry counts as 0 instead of failing in the lookup.
    /// </summary>
    private static int HealthOf(BattleLogic logic, int character) => logic.Lookup.Health.Has(character) ? logic.Lookup.Health[character] : 0;

    /// <summary>Each card bears the number of its key. The right mouse button takes a spell back.</summary>
    protected virtual void PlayByKeys()
    {
        if (Stage.Controls.WasPressed(KeyboardKey.Back)) TakeBackAiming();
        foreach (var button in buttons)
        {
            // Place 0 answers to One and place 2 to Three. The next card has -1 and is left out,
            // and a card parked in a switched-off place is inactive.
            if (button is { CardIndex: >= 0, Object.IsActive: true } && Stage.Controls.WasPressed(KeyboardKey.One + button.CardIndex)) button.OnKey();
        }
    }

    private void InitProfiles(IBattleSession session)
    {
        var (user, data, logic) = (session.User, session.User.Data, session.BattleLogic);
        // A VIP mark is shown for either player only if this experiment passes, whatever the
        // profile says.
        var vipCounts = Root.Instance.Experimentation.Passes(Experimentation.VipSubscription);
        GameView.PlayerProfile.Init(
            TextUtils.OwnName,
            user.Customization,
            isPlayer: true,
            vipCounts && user.Vip,
            HealthOf(logic, logic.LocalCharacter));

        // These values stay if the battle has neither a mission's team nor a known opponent, so
        // the profile can be set up in any case.
        var (name, look, vip) = ("", new CustomizationConfig(), false);
        if (session.BattleMode is BattleModes.Pve or BattleModes.Validation)
        {
            var team = session.CurrentMission.EnemyTeam!;
            name = TextUtils.GetOstrelName(team.Name);
            // A body that is neither the female default nor a known enemy falls back to the male
            // default, so the profile gets no unknown id.
            look.BodyId = team.SkinId == Globals.OstrelFemale || data.EnemyOstrels.ContainsKey(team.SkinId) ? team.SkinId : Globals.OstrelMale;
        }
        else if (session.BattleParams.Opponent is { } opponent)
        {
            (name, look, vip) = (TextUtils.GetPlayerName(opponent), opponent.Customization, vipCounts && opponent.Vip);
            if (session.BattleParams.Arena != user.MainArena) name = TextUtils.GetOstrelName(name);
        }

        GameView.EnemyProfile.Init(name, look, isPlayer: false, vip, HealthOf(logic, logic.OpposingCharacter));
    }

    /// <summary>Lays a side's cards into their places.</summary>
    protected List<BattleButtonController> Deal(IBattleUiModel side, List<SceneObject> places, List<SceneObject> skillPlaces)
    {
        // There must be at least as many places as cards, and a card's skill uses the skill place
        // with the card's own number. With four cards and six places, the last two places are
        // switched off.
        var cards = side.UnitButtons;
        var dealt = new List<BattleButtonController>();
        for (var i = 0; i < places.Count; i++) places[i].ActiveSelf = i < cards.Count;
        for (var i = 0; i < cards.Count; i++)
        {
            var button = GameView.CardTemplate.Make(places[i]).Get<BattleButtonController>()!;
            button.Object.SiblingIndex = 0;
            // BattleButtonDrag sends this name with its click event. The number is that of the
            // deal and does not change when the card moves through the hand.
            button.Object.Name = ObjectNames.Battle.BtnUnit + i;
            // Has to precede Init, which already takes texts from the context to show the card.
            button.InjectUiContext(Context);
            button.Init(new BattleButtonController.Param(cards[i], i, session!, this));
            dealt.Add(button);
            Add(button);
            // A skill joins allButtons and reports its use like a card, but it is not in the
            // returned list, so it has no place in the hand and no number key.
            if (cards[i].SkillButtonModel is { } skill) Add(GameView.UnitSkills.AddSkill(skill, skillPlaces[i], session!, this));
        }

        return dealt;

        void Add(BattleButtonController button)
        {
            allButtons.Add(button);
            button.UseAction += OnUnitUse;
        }
    }

    /// <summary>
    /// Hands on the model alone, so listeners need not know the button. Finish clears UseAction,
    /// and after that nothing arrives here.
    /// </summary>
    private void OnUnitUse(BattleButtonController button) => UnitUseAction?.Invoke(button.Model);

    private void InitPause(IBattleSession session)
    {
        // Hotseat shows neither button, and a Sync battle shows BtnLeave instead.
        GameView.BtnPause.Object.ActiveSelf = session.BattleMode is not (BattleModes.Hotseat or BattleModes.Sync);
        GameView.BtnPause.BackKeyInTutorial = true;
        GameView.BtnPause.InjectUiContext(Context);
        GameView.BtnPause.Clicked += OnPauseClick;
        GameView.BtnLeave.Object.ActiveSelf = session.BattleMode == BattleModes.Sync;
        GameView.BtnLeave.InjectUiContext(Context);
        // The controller is created later, in InitRules. The handler reads the field at the click,
        // so the order does not matter.
        GameView.BtnLeave.Clicked += () => syncPvp?.AskToLeave();
    }

    /// <summary>What the rules of this battle add: time, crowns, points, and an opponent who comments on it all.</summary>
    private void InitRules(IBattleSession session)
    {
        var (rules, events) = (session.BattleCustomSettings, session.BattleLogic.Events);
        var hasTime = rules.TimePhases is { Enabled: true };
        var hasCrowns = rules.BattleEggs is { Enabled: true } && session.BattleMode != BattleModes.Hotseat;
        // The crowns sit in the timer's box, so the box is needed even in a battle without a time
        // limit.
        GameView.BattlerTimer.Object.ActiveSelf = hasTime || hasCrowns;
        GameView.Crowns.SetActive(hasCrowns);
        // Follows Crowns.SetActive because it checks whether the crown slots are showing to decide
        // if the box is drawn.
        GameView.BattlerTimer.SetTimerActive(hasTime);
        // Without time the timer gets no session, and TimePhases, which its updates read, may be
        // null.
        if (hasTime) GameView.BattlerTimer.Init(session, GameView.NoCostEnergyBar);
        if (hasCrowns)
        {
            events.OnCrownsChanged += GameView.Crowns.OnCrownChanged;
            // Crowns can be on without time phases; the profiles then get an empty list of marks.
            foreach (var profile in (ReadOnlySpan<OstrelProfile>)[GameView.PlayerProfile, GameView.EnemyProfile]) profile.MarkSegments(rules.TimePhases?.Crowns ?? []);
        }

        if (rules.DamageCounter is { Enabled: true } || rules.HunterCounter is { Enabled: true })
        {
            Context.ResourceManager.Instantiate<BeatEmUpController>("Prefabs/Ui/Components/Game/BeatEmUp")
                .Init(events, GameView.beatEmUpParent, GameView.PlayerProfile, GameView.EnemyProfile);
        }

        var avatars = session.BattleVisual.Manager.VisualEntities.Where(static visual => visual.Type == Visual.VisType.Character).ToList();
        // Taunts and the sleepy opponent need an avatar on both sides, so a battle that lacks one
        // goes without them.
        if (avatars.Find(static avatar => avatar.Side == CombatSide.Player) is { } own && avatars.Find(static avatar => avatar.Side == CombatSide.Enemy) is { } other)
        {
            new BossTauntsController().Init(session, own, other);
            new SleepyOpponent(session, other).Init();
            GameView.taunts.InitSpeechBubble(session, own, other);
        }

        syncPvp = new SyncPvpController(session);
    }

    /// <summary>Developers may slow time down or hurry it.</summary>
    private void InitCheat()
    {
        GameView.TimeSlider.Object.ActiveSelf = Root.Instance.Experimentation.Passes(Experimentation.CheatEnabled);
        GameView.TimeSlider.Changed += scale => Clock.Scale = scale;
        GameView.BtnTimeReset.Clicked += () => GameView.TimeSlider.Value = 1;
    }

    /// <summary>Only the menu ends the pause, so without it there is none. A battle in real time goes on behind it.</summary>
    private void OnPauseClick()
    {
        // The menu is opened before anything is paused: if Open gives none, the battle must run
        // on, since nothing could end the pause.
        if (PauseMenuController.Open(session!) is not { } menu || session!.BattleMode == BattleModes.Sync) return;
        session.Pause(PauseMenuController.PauseOwner);
        GameView.Pause(true);
        // Only changes the picture on the button back, as soon as the menu starts to close.
        menu.View.CloseStart += _ => GameView.Pause(false);
    }

    private void OnEvent(Event happening)
    {
        // The event can come before the battle has called Init, when there is nothing to shut down
        // yet.
        if (happening.Type != Types.BattleFinished || session is null) return;
        syncPvp?.UnregisterCallbacks();
        foreach (var button in allButtons) button.Finish();
        (WayOut.Interactable, WayOut.BackKeyClick) = (false, false);
        // Shows the closing message if time ran out; HideGameUI then waits before it moves the
        // display away, so the message can be seen.
        GameView.BattlerTimer.Finish();
        GameView.HideGameUI();
    }
}

/// <summary>The widgets of the battle's display.</summary>
public class GameSceneView : UiSceneView
{
    /// <summary>
    /// Seconds between the end of the battle and the moment the display starts to leave.
    /// </summary>
    private const float TimeToLookAtTheEnd = 2;

    public NewEnergyBar NoCostEnergyBar = null!;
    public OstrelProfile PlayerProfile = null!;
    public OstrelProfile EnemyProfile = null!;
    public BattleTimer BattlerTimer = null!;
    public CrownController Crowns = null!;
    public UnitSkillsController UnitSkills = null!;
    public CBackButton BtnPause = null!;

    /// <summary>
    /// Optional, like the two sprites: without the image, Pause changes nothing.
    /// </summary>
    public Image? imgPause;
    public Sprite? sprPauseOff;
    public Sprite? sprPauseOn;

    /// <summary>Stands in its place where nothing can be paused.</summary>
    public CBackButton BtnLeave = null!;

    public SceneObject beatEmUpParent = null!;
    public TauntController taunts = null!;

    /// <summary>Says what to do while a place is chosen.</summary>
    public SceneObject aimingHint = null!;

    /// <summary>Says why nothing moves while the line to the other player is cut.</summary>
    public SceneObject longWait = null!;

    public Slider TimeSlider = null!;
    public CButton BtnTimeReset = null!;

    /// <summary>Only where a part of the deck is held and the rest waits.</summary>
    public CardSwitcher? nextSlot;

    /// <summary>The places of the cards. Those beyond the hand are never seen.</summary>
    public List<SceneObject> UnitSlots { get; set; } = [];

    /// <summary>
    /// Its root must carry a BattleButtonController, which Deal fetches from each copy without a
    /// test.
    /// </summary>
    public Template CardTemplate { get; set; } = null!;

    private Animator Movement => Get<Animator>()!;

    /// <summary>
    /// Jumps straight to the hidden state, whereas Compose and HideGameUI set triggers and leave
    /// the transition to the animator.
    /// </summary>
    public void Hide() => Movement.Play("Hidden");

    public void Pause(bool paused) => imgPause?.Sprite = paused ? sprPauseOn : sprPauseOff;

    /// <summary>Everything comes in from the edges.</summary>
    public void Compose() => Movement.SetTrigger("Open");

    /// <summary>Leaves the view to the end of the battle.</summary>
    public void HideGameUI() => After(TimeToLookAtTheEnd, () => Movement.SetTrigger("Close"));
}
