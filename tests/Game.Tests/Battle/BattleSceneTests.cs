/*
 * Plays whole battles with the program's own content and looks at both sides of a session:
 * BattleLogic, which keeps the rules, and BattleVisual, which shows them. Begin loads a mission
 * and steps the stage until the battle runs, Run steps it for some seconds, and RunUntil steps it
 * until a condition holds. Time passes only through these steps, so a test can change something
 * between two frames and see what the next one makes of it. TestUi belongs to one test, Data to
 * all of them.
 */
using System.Reflection;
using System.Runtime.CompilerServices;
using Ostrel.Engine.Audio;
using Ostrel.Frame.Resources;
using Ostrel.Game.Battle;
using Ostrel.Game.Battle.Effects;
using Ostrel.Game.Battle.Field;
using Ostrel.Game.Battle.Figures;
using Ostrel.Game.Battle.Speech;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Battle.Engine.Input;
using Ostrel.Logic.Battle.Rules;
using Ostrel.Logic.Definitions.Document;
using Ostrel.Tools;

namespace Ostrel.Game.Tests.Battle;

[Collection(TestGame.Collection)]
public sealed class BattleSceneTests : IDisposable
{
    /// <summary>
    /// Loaded once for the class, so a change that one test made to it would be seen by the others.
    /// </summary>
    private static readonly Data Data = JSONDataFactory.LoadFrom(ContentFolder.OfProgram.Root);

    private readonly TestUi ui = new();

    private Stage Stage => ui.Stage;

    public void Dispose() => ui.Dispose();

    [Fact]
    public void A_battle_loads_with_progress_and_is_fought_to_its_result()
    {
        List<int> progress = [];
        List<string> events = [];
        // An event without a parameter would end in a space, which Trim takes away.
        Event.Register(happening => events.Add($"{happening.Type} {happening.Param}".Trim()));
        var session = BattleTrial.Load(Data, "l01_t01_pve01", level: 5);
        session.LoadStepAction += progress.Add;
        // While nothing has been reported LastOrDefault gives 0, so this goes on until 100 is the
        // latest report.
        RunUntil(() => progress.LastOrDefault() == 100);
        // A list equal to its sorted self never went back.
        Assert.Equal(progress.Order(), progress);

        var saw = new HashSet<Visual.VisType>();
        // The condition is asked once a frame and gathers types on the way, because a projectile
        // may be gone again long before the battle ends.
        RunUntil(() =>
        {
            saw.UnionWith(session.BattleVisual.Manager.VisualEntities.Select(static visual => visual.Type));
            return session.BattleLogic.GameOver;
        });

        // Order sorts by the values of the enum, so this is not the order of appearance.
        Assert.Equal([Visual.VisType.Unit, Visual.VisType.Character, Visual.VisType.Projectile], saw.Order());
        Assert.Equal(["BattleLoadStarted", "BattleLoaded l01_t01_pve01"], events.Where(static name => name.StartsWith("BattleLoad", StringComparison.Ordinal)));
        Assert.Contains(events, static name => name is "BattleFinished Won" or "BattleFinished Lost");
        Assert.False(session.BattleVisual.Context.BattleEnv.TouchManager.Enabled);
    }

    [Fact]
    public void Whatever_happens_on_the_field_is_heard_from_there()
    {
        var battle = Begin().BattleVisual;
        // The proxy is an ISoundManager to the handler and an Ear to the test, which is why it can
        // be cast below.
        var ear = DispatchProxy.Create<ISoundManager, Ear>();
        var sounds = new SoundHandler(ear, null, battle.Context);
        var camera = battle.Context.BattleEnv.BattleCamera;
        var clip = Root.Instance.Res.Load<AudioClip>("Sounds/Effects/sword");
        // In the viewport 0 is the left edge, 0.5 the middle and 1 the right edge; the first and
        // last place lie outside.
        foreach (var place in (float[])[-0.5f, 0, 0.5f, 1, 1.7f]) sounds.PlayClip(clip, camera.ViewPortToWorldPoint(new Vector3(place, 0.5f, 0)));
        sounds.PlayClip(clip);
        // The middle gives 0 and the edges 0.8 to their side. Places further out, -0.5 and 1.7,
        // get no more than the edges, and a sound without a place is heard from the middle.
        Assert.Equal([-0.8f, -0.8f, 0, 0.8f, 0.8f, 0], ((Ear)(object)ear).Pans.Select(static pan => MathF.Round(pan, 2)));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_great_unit_is_introduced_unless_the_battle_is_over(bool isOver)
    {
        var session = Begin();
        var battle = session.BattleLogic;
        battle.Factory.CreateUnit(battle.PlayerId, session.BattleConfig.Player.Team.Find(static card => card.Id == "Ilvane1")!);
        Run(0.2f);
        // The battle ends after the unit has come but before its introduction is looked for, so an
        // introduction that starts late must notice this.
        if (isOver) session.QuitEventBattle();
        Run(1.5f);
        Assert.Equal((isOver, !isOver), (battle.GameOver, session.BattleVisual.Context.BattleEnv.CutScenes.IsPlaying));
    }

    [Fact]
    public void An_opponent_who_has_overslept_snores_until_he_wakes_up()
    {
        var session = BattleTrial.Load(Data, "l01_t02_pve02", level: 5);
        // The sleeper needs the enemy's avatar, so the test waits for that and no longer, before
        // any troops can be there.
        RunUntil(() => Avatar() is not null);
        new SleepyOpponent(session, Avatar()!).Init();
        Assert.NotNull(Snorer());
        Assert.False(HasTroops());
        RunUntil(HasTroops);
        RunUntil(() => Snorer() is null);

        // BattleVisual may still be null during loading, hence the question mark; HasTroops is
        // asked only afterwards and does without.
        Visual? Avatar() => session.BattleVisual?.Manager.VisualEntities.FirstOrDefault(static visual => visual is { Type: Visual.VisType.Character, Side: CombatSide.Enemy });

        BattleSpeechBubble? Snorer() => Stage.Find<BattleSpeechBubble>();

        bool HasTroops() => session.BattleVisual.Manager.VisualEntities.Any(static visual => visual is { Type: Visual.VisType.Unit, Side: CombatSide.Enemy });
    }

    [Fact]
    public void What_a_unit_is_born_with_is_seen_from_the_beginning()
    {
        var session = BattleTrial.Load(Data, "l01_t01_pve01", level: 5);
        // At step 20 BattleConfig is there already and the battle has not begun, so the team can
        // still be exchanged for the three units wanted.
        session.LoadStepAction += step =>
        {
            if (step != 20) return;
            var cards = session.BattleConfig.UnitStatsFactory;
            session.BattleConfig.Player.Team = [.. ((string[])["Burner1", "Drummer1", "Assassin1"]).Select(card => cards.CreateUnitFromDefinition(Data.Units[card], [], 5))];
        };
        RunUntil(() => session.BattleScheduler.BattleElapsedTime() > 0);
        var battle = session.BattleLogic;
        int[] units = [.. session.BattleConfig.Player.Team.Select(card => battle.Factory.CreateUnit(battle.PlayerId, card))];
        var assassin = (Visual)battle.Lookup.Visual[units[2]];
        Run(0.1f);
        // The assassin, third in the team, starts invisible and has come up to half after one
        // second in all.
        Assert.Equal(0, assassin.Alpha);
        Run(0.9f);
        Assert.Equal(0.5f, assassin.Alpha);
        // The id of an effect is its name followed by the number of the unit; Single also makes
        // sure that it was started just once.
        Assert.All((string[])[$"FireAura{units[0]}", $"HasteAura{units[1]}"], id => Assert.Single(session.BattleVisual.Effects.Effects, effect => effect.Id == id));
    }

    [Fact]
    public void Under_a_cosy_nobody_sits_in_a_bubble_as_others_do()
    {
        var session = Begin("l05_t01_pve01");
        var (battle, team) = (session.BattleLogic, session.BattleConfig.Enemy.Team);
        var toast = battle.Factory.CreateUnit(battle.EnemyId, team.Find(static card => card.Id == "Toast1")!);
        battle.Factory.CreateEffect(battle.EnemyId, toast, team.Find(static card => card.Id == "Shield1")!.EffectStats!);
        Run(1.5f);
        var knight = battle.Factory.CreateUnit(battle.PlayerId, session.BattleConfig.Player.Team[0]);
        // Times of the battle are in milliseconds, so the knight is protected for one second. His
        // status is set directly, while the other unit gets its own from the Shield1 card.
        battle.Lookup.StatusManager.AddStatus(knight, UnitStatuses.Invulnerable, 1000, battle.PlayTime, param: 0);
        Run(0.1f);
        // Both looks go by the same id, Invulnerable and the unit's number, so the name of the
        // effect tells which was chosen.
        Assert.Equal(("Cosy", "Invulnerable"), (LookOf(toast), LookOf(knight)));
        Run(3);
        Assert.Equal((null, null), (LookOf(toast), LookOf(knight)));

        string? LookOf(int unit) => (session.BattleVisual.Effects.GetEffect($"Invulnerable{unit}") as BaseEffect)?.Name;
    }

    [Fact]
    public void A_lullaby_sends_the_whole_road_to_sleep_but_nobody_on_her_own_side()
    {
        var session = Begin("l05_t02_pve07");
        var (battle, config) = (session.BattleLogic, session.BattleConfig);
        var knight = config.Player.Team[0];
        // Two knights stand ten apart on the player's side and a third on the enemy's. The spell
        // is aimed at the first alone, yet the second must fall asleep too, and the third must
        // not.
        int[] units = [battle.Factory.SpawnUnitAt(battle.PlayerId, knight, -8), battle.Factory.SpawnUnitAt(battle.PlayerId, knight, 2), battle.Factory.SpawnUnitAt(battle.EnemyId, knight, 8)];
        battle.Factory.CreateEffect(battle.EnemyId, units[0], config.Enemy.Team.Find(static card => card.Id == "Lullaby1")!.EffectStats!);
        Run(0.2f);
        Assert.Equal(["Asleep", "Asleep", null], units.Select(LookOf));
        Run(3);
        Assert.Equal([null, null, null], units.Select(LookOf));

        // Sleep is kept under the id of being stunned; its own name is "Asleep".
        string? LookOf(int unit) => (session.BattleVisual.Effects.GetEffect($"Stunned{unit}") as BaseEffect)?.Name;
    }

    [Fact]
    public void Whoever_sets_off_in_the_last_step_does_not_walk_on_the_spot()
    {
        var session = Begin();
        var (battle, card) = (session.BattleLogic, session.BattleConfig.Player.Team.Find(static card => card.Id == "Knight1")!);
        var first = battle.Factory.CreateUnit(battle.PlayerId, card);
        // Put down just before the enemy, the first knight soon begins to strike instead of
        // walking the whole road.
        battle.Lookup.Position[first] = battle.Lookup.Position[battle.EnemyId] - 0.5f;
        RunUntil(() => battle.Lookup.Attacking.Has(first));

        // Somebody sets off in every step, also in the one in which his blow lands.
        List<int> knights = [];
        List<AnimationStates> last = [];
        // Catches, at the moment of victory, the state of those knights that are just moving.
        battle.Events.OnVictory += _ => last = [.. knights.Where(battle.Lookup.Moving.Has).Select(knight => battle.Lookup.Animation[knight].ChangedState)];
        while (!battle.GameOver)
        {
            knights.Add(battle.Factory.CreateUnit(battle.PlayerId, card));
            // True in one pass of the loop only, so the handler is added once.
            if (knights.Count == 70)
            {
                battle.Lookup.Attacking.OnRemoved += _ =>
                {
                    // Taking away the enemy's Health as a blow ends is meant to finish the battle
                    // in that very step, in which another knight has just set off.
                    if (!battle.GameOver) battle.Lookup.Health.RemoveComponent(battle.EnemyId);
                };
            }

            Stage.Step();
        }

        // Assert.All is content with an empty list, so it must be shown that somebody was moving.
        Assert.NotEmpty(last);
        Assert.All(last, static state => Assert.Equal(AnimationStates.ToIdle, state));
        Run(0.1f);
        // Whoever still had the Move trigger would go on walking without getting anywhere.
        Assert.All(knights, knight => Assert.NotEqual(Defs.Triggers.Move, ((Visual)battle.Lookup.Visual[knight]).AnimatorTrigger));
    }

    [Fact]
    public void Units_and_whirlwinds_that_cross_a_hill_stay_on_the_road()
    {
        var session = BattleTrial.Load(Data, "l03_t02_pve03", level: 5);
        RunUntil(() => session.BattleScheduler.BattleElapsedTime() > 0);
        var (battle, field) = (session.BattleLogic, session.BattleVisual.Context.BattleEnv);
        var knight = (Visual)battle.Lookup.Visual[battle.Factory.CreateUnit(battle.PlayerId, session.BattleConfig.Player.Team.Find(static card => card.Id == "Knight1")!)];
        Run(0.2f);
        var overRoad = OverRoad();
        // The height over the road is checked in each frame of the climb, until the knight is more
        // than 0.7 above PathY.
        RunUntil(() =>
        {
            Assert.Equal(overRoad, OverRoad(), 0.001f);
            return knight.PositionY > field.PathY + 0.7f;
        });

        var effects = session.BattleVisual.Effects;
        effects.StartWorldPositionEffect(new Vector3(-2, 0, 0), "HurricaneEffect", randomYOnPath: true, "whirlwind");
        var whirlwind = (BaseEffect)effects.GetEffect("whirlwind")!;
        // The whirlwind gets a random height on the path, so not its place but the difference
        // between two places is compared.
        var below = whirlwind.Transform.Position.Y;
        whirlwind.SetPositionX(0);
        Assert.Equal(field.HillAt(0) - field.HillAt(-2), whirlwind.Transform.Position.Y - below, 0.001f);

        // Height above the hill under the knight's feet, which stays the same if he follows the
        // road.
        float OverRoad() => knight.PositionY - field.HillAt(knight.Transform.Position.X);
    }

    [Fact]
    public void It_gets_dark_by_and_by_for_a_spell_and_does_not_stay_so_when_the_battle_ends()
    {
        var session = Begin();
        var effects = session.BattleVisual.Effects;
        effects.StartFadeOutEffect("FadeScreenEffect");
        Run(0.1f);
        // After a tenth of a second the screen is neither bright nor quite dark, which a sudden
        // change would fail.
        Assert.InRange(((BaseEffect)effects.GetEffect("FadeScreenEffect")!).Object.InChildren<DimBg>()!.Get<Fade>()!.Alpha, 0.1f, 0.9f);
        session.QuitEventBattle();
        Run(0.5f);
        // The effect must have gone with the battle, without anybody stopping it.
        Assert.Equal((true, null), (session.BattleLogic.GameOver, effects.GetEffect("FadeScreenEffect")));
    }

    [Fact]
    public void An_arena_battle_without_an_end_is_ended_for_both()
    {
        var session = Begin("l01_t01_pvp04");
        session.BattleParams.Arena = Globals.FIRST_ARENA;
        var battle = session.BattleLogic;
        // With both avatars untouchable nobody can win, and the battle would go on for ever.
        foreach (var avatar in (int[])[battle.PlayerId, battle.EnemyId]) battle.Lookup.Character[avatar].Untouchable = true;
        // Ten times the speed: the 29 seconds that follow count as about 290 and the 31 as 310,
        // and the battle must be stopped between the two.
        Stage.Clock.Scale = 10;
        Run(29);
        Assert.False(session.IsPaused);
        Run(2);
        Assert.True(session.IsPaused);
        Assert.NotNull(Stage.Find("MessageWindow"));
        Stage.Clock.Scale = 1;
    }

    [Fact]
    public void Whoever_leaves_during_an_introduction_gets_the_screen_back()
    {
        // Returns as soon as the session is paused, that is, with the introduction still ahead or
        // under way.
        var session = Begin("l01_t01_pve10", isIntroduced: false);
        var display = ui.Manager.Env.SceneCanvas.BottomPanel.Object.Get<Canvas>()!;
        Run(1.5f);
        Assert.False(display.Enabled);
        session.Quit();
        // Leaving the scene cuts the introduction off, so its normal end cannot be what brings the
        // display back.
        Stage.ReplaceScene("Nothing", static () => { });
        Run(0.1f);
        Assert.True(display.Enabled);
    }

    [Fact]
    public void Another_battle_on_the_same_field_keeps_nothing_but_the_field()
    {
        var session = Begin();
        Run(5);
        // Nobody resumes "menu" later; the new battle has to run all the same.
        session.Pause("menu");
        var (field, before) = (session.BattleVisual.Context.BattleEnv, session.BattleVisual);
        session.Begin(session.BattleParams);
        // The old battle already has time on its clock, so the test must first wait for a new
        // BattleVisual.
        RunUntil(() => session.BattleVisual != before && session.BattleScheduler.BattleElapsedTime() > 0);
        Assert.Same(field, session.BattleVisual.Context.BattleEnv);
        // Just the two new avatars are left; units from the first five seconds would show up here.
        Assert.Equal([Visual.VisType.Character, Visual.VisType.Character], Stage.FindAll<Visual>().Select(static visual => visual.Type));
    }

    [Fact]
    public void A_boss_is_introduced_once_before_the_battle_begins()
    {
        List<Types> events = [];
        Event.Register(happening => events.Add(happening.Type));
        // The same mission is loaded twice: the boss is introduced in the first round, and in the
        // second the introduction of the battle comes alone.
        foreach (var expected in (Types[][])[[Types.BossIntroFinished, Types.BattleIntroFinished], [Types.BattleIntroFinished]])
        {
            var session = BattleTrial.Load(Data, "l01_t01_pve10", level: 5);
            RunUntil(() => events.Contains(Types.BattleIntroFinished));
            Assert.Equal(expected, events.Where(static type => type is Types.BossIntroFinished or Types.BattleIntroFinished));
            // The clock of the battle has at most 1.5 seconds on it, so it did not run through the
            // introduction.
            Assert.InRange(session.BattleLogic.PlayTime, 0, 1500);
            // Otherwise the next round would find its event at once and stop waiting.
            events.Clear();
        }
    }

    [Fact]
    public void The_screen_learns_which_spell_is_cast()
    {
        var session = Begin();
        // Without autoplay no spell but the one below can send an event.
        session.SetAutoplay(false);
        var battle = session.BattleLogic;
        // OfType passes over cards without such a button, so this is the first spell of the
        // player.
        var spell = battle.GetBattleModel(battle.PlayerId)!.UnitButtons.Select(static card => card.SkillButtonModel).OfType<IBattleUiButtonModel>().First();
        // Fully charged, so that the spell can be used at once.
        battle.TutorialAccess.SetCharge(spell, 1);
        List<string> events = [];
        // Registered after the start, so the list holds nothing from the loading.
        Event.Register(happening => events.Add($"{happening.Type} {happening.Param}"));

        spell.InternalUse(position: 0);

        Assert.Equal([$"SpellCasted {spell.ImageName}"], events);
    }

    [Fact]
    public void The_battle_stands_still_until_every_owner_has_resumed_it()
    {
        var session = Begin();
        session.SetBattleSpeed(0.5f);
        session.Pause("menu");
        // Stops the logic alone and is asked for twice by the same owner; the pause of "menu"
        // stops the picture as well.
        session.Pause("intro", logicOnly: true);
        session.Pause("intro", logicOnly: true);
        Assert.Equal(0, session.VisualSpeed);

        session.Resume("menu");
        var time = session.BattleLogic.PlayTime;
        Run(1);
        // "intro" still holds the logic, while the picture moves again at the speed of 0.5 set
        // before.
        Assert.Equal((time, true, 0.5f), (session.BattleLogic.PlayTime, session.IsPaused, session.VisualSpeed));

        // One call is enough although "intro" paused twice, because owners are counted and not
        // calls.
        session.Resume("intro");
        Run(1);
        // One second now gives about 1000 ms and not 500: the half speed ended with the pauses.
        Assert.InRange(session.BattleLogic.PlayTime - time, 900, 1100);
        Assert.Equal(1, session.VisualSpeed);
    }

    [Fact]
    public void A_hard_pause_is_taken_once_a_frame_and_can_be_taken_back_before()
    {
        var session = Begin();
        // Both calls fall between two steps, so no frame sees the pause.
        BattleSession.HardPause.SetHardPause();
        BattleSession.HardPause.SetHardResume();
        Run(0.2f);
        var time = session.BattleLogic.PlayTime;
        BattleSession.HardPause.SetHardPause();
        Run(1);
        // The time was read before the pause, so not even the next step may add to it.
        Assert.Equal(time, session.BattleLogic.PlayTime);
        BattleSession.HardPause.SetHardResume();
        Run(0.2f);
        Assert.True(session.BattleLogic.PlayTime > time);
    }

    [Fact]
    public void A_remark_stays_readable_on_the_screen_for_its_time_and_not_while_the_battle_rests()
    {
        var session = Begin();
        var enemy = session.BattleVisual.Manager.VisualEntities.Find(static visual => visual is { Type: Visual.VisType.Character, Side: CombatSide.Enemy })!;
        var bubble = Root.Instance.Res.Instantiate<BattleSpeechBubble>("Prefabs/Battle/Taunts/SpeechBubble");
        bubble.Init(enemy.Poi("speech")!);
        bubble.ShowTxt("Who threw that?", duration: 4, session, isPlayer: false);
        Run(0.1f);
        // The enemy's bubble is mirrored to point to his side, and its text is mirrored once more
        // so that it can be read.
        Assert.Equal((-1, 1), (MathF.Sign(bubble.Transform.WorldScale.X), MathF.Sign(bubble.lblText.Transform.WorldScale.X)));
        // The right edge of the bubble stays within the view of the camera, give or take 0.01.
        Assert.InRange(bubble.bubble.Bounds.Max.X, 0, session.BattleVisual.Context.BattleEnv.BattleCamera.MaxCoords.X + 0.01f);

        session.Pause("menu");
        // Longer than the 4 seconds of the remark, which must not run during a pause.
        Run(6);
        Assert.False(bubble.IsDestroyed);
        session.Resume("menu");
        // With the 0.1 from before this makes 3.6 of 4 seconds; one more second makes 4.6, and the
        // bubble is gone.
        Run(3.5f);
        Assert.False(bubble.IsDestroyed);
        Run(1);
        Assert.True(bubble.IsDestroyed);
    }

    [Fact]
    public void A_villain_comments_in_his_own_words()
    {
        var session = Begin("l03_t02_pve08");
        var avatars = session.BattleVisual.Manager.VisualEntities.Where(static visual => visual.Type == Visual.VisType.Character).ToLookup(static avatar => avatar.Side);
        new BossTauntsController().Init(session, avatars[CombatSide.Player].Single(), avatars[CombatSide.Enemy].Single());
        session.BattleLogic.WinGame();
        Run(0.1f);
        // There is exactly one bubble, so the player's avatar has said nothing.
        Assert.Equal(Root.Instance.Text.GetText("STR_ENEMY_HUSHBOSS_HURT"), Assert.Single(Stage.FindAll<BattleSpeechBubble>()).lblText.Text);
    }

    [Fact]
    public void Fifty_battles_in_a_row_leave_nothing_behind()
    {
        List<WeakReference> battles = [];
        var objects = 0;
        for (var i = 0; i < 50; i++)
        {
            battles.Add(Fight(i));
            Stage.ReplaceScene("Nothing", static () => { });
            Run(0.1f);
            // Counted after the fifth battle, when both missions have been played and whatever is
            // made once and kept is there.
            if (i == 4) objects = Count();
        }

        Assert.Equal(objects, Count());
        GC.Collect();
        // Objects with a finalizer survive the first collection and can go only with the second.
        GC.WaitForPendingFinalizers();
        GC.Collect();
        Assert.Equal(0, battles.Count(static battle => battle.IsAlive));

        int Count() => Stage.Top.Sum(static top => CountBelow(top));

        static int CountBelow(SceneObject thing) => 1 + thing.Children.Sum(CountBelow);
    }

    // What is on the stack here must be gone before anybody counts.
    [MethodImpl(MethodImplOptions.NoInlining)]
    private WeakReference Fight(int number)
    {
        // Two missions take turns, one of them with the boss.
        var session = Begin(number % 2 == 0 ? "l01_t01_pve03" : "l01_t01_pve10");
        Run(8);
        // A window left open could hold on to the battle.
        Root.Instance.UiManager.WindowManager.CloseAllWindows();
        // Gives back a weak reference, since an ordinary one in the list would itself keep the
        // battle alive.
        return new WeakReference(session.BattleVisual);
    }

    /// <summary>
    /// Returns once the clock of the battle runs or, if isIntroduced is false, as soon as the
    /// session is paused. The frames that takes are already behind the test.
    /// </summary>
    private BattleSession Begin(string mission = "l01_t01_pve01", bool isIntroduced = true)
    {
        var session = BattleTrial.Load(Data, mission, level: 5);
        RunUntil(() => isIntroduced ? session.BattleScheduler.BattleElapsedTime() > 0 : session.IsPaused);
        return session;
    }

    /// <summary>
    /// Counts frames of a sixtieth of a second, whatever the scale of the stage's clock: Run(1) is
    /// about 60 steps.
    /// </summary>
    private void Run(float seconds)
    {
        for (var time = 0f; time < seconds; time += 1 / 60f) Stage.Step();
    }

    /// <summary>
    /// Asks before it steps, so a condition that already holds costs no frame. After 36,000 frames,
    /// ten minutes at 60 a second, it fails instead of hanging.
    /// </summary>
    private void RunUntil(Func<bool> done)
    {
        for (var frame = 0; !done(); frame++)
        {
            Assert.True(frame < 60 * 600, "It takes too long");
            Stage.Step();
        }
    }

    /// <summary>Hears from where effects come.</summary>
    public class Ear : DispatchProxy
    {
        public List<float> Pans { get; } = [];

        protected override object? Invoke(MethodInfo? targetMethod, object?[]? args)
        {
            // Notes calls with exactly a clip and a float; any other call to the sound manager is
            // answered with null and forgotten.
            if (args is [AudioClip, float pan]) Pans.Add(pan);
            return null;
        }
    }
}
