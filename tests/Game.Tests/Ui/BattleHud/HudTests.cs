/*
 * Drives a running battle through simulated pointer, keys and window focus, and checks what the
 * screen, the battle logic and the lessons make of it. Begin loads the mission with a chosen deck
 * and fills session and hud, which the helpers and assertions rely on, so it has to run before
 * them. Settings in the shared TestPlayer.World must be made before Begin and are undone in
 * Dispose. After that, tests act through game.Driver, let game time pass with Step or Wait, and
 * compare energy, units and window state. Play, MakeReady and Hold carry the steps that recur.
 */
using Ostrel.Game.Battle;
using Ostrel.Game.Battle.Ending;
using Ostrel.Game.Lessons;
using Ostrel.Game.Lessons.Parts;
using Ostrel.Game.Lessons.Staging;
using Ostrel.Game.Ui.BattleHud;
using Ostrel.Game.Ui.Home.Settings;
using Ostrel.Game.Ui.Results;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Tools;
using KeyboardKey = Raylib_cs.KeyboardKey;

namespace Ostrel.Game.Tests.Ui.BattleHud;

/// <summary>A player in a battle, with the mouse and the keys.</summary>
[Collection(TestGame.Collection)]
public sealed class HudTests : IDisposable
{
    private const string Mission = "l01_t01_pve01";

    /// <summary>
    /// A distance, not a place. Hold adds it to the pointer in twenty steps of (3, 13), and
    /// DragOutAndBack takes the same steps away again.
    /// </summary>
    private static readonly Vector2 OntoField = new(60, 260);

    private readonly TestUi game = new();
    /// <summary>
    /// Null until Begin has run, as is hud, so no helper that touches the battle may be called
    /// earlier.
    /// </summary>
    private BattleSession session = null!;
    private GameSceneController hud = null!;

    /// <summary>
    /// Reading and writing go different ways: the value is read from the model that the screen
    /// shows, but set in the battle logic. The cast cuts fractions, so 6.9 reads as 6, and the
    /// exact comparisons below don't trip over a part of a point.
    /// </summary>
    private int Energy
    {
        get => (int)hud.BattleUiModel.Energy.Value;
        set => session.BattleLogic.TutorialAccess.SetEnergy(session.BattleLogic.LocalCharacter, value);
    }

    /// <summary>
    /// Counts the figures shown on the battlefield, not the entities of the logic. Visuals of
    /// another type or side are left out, so a spell in flight doesn't pass for a unit.
    /// </summary>
    private int OwnUnits => session.BattleVisual.Manager.VisualEntities.Count(visual => visual is { Type: Game.Battle.Figures.Visual.VisType.Unit, Side: CombatSide.Player });

    public void Dispose()
    {
        // TestPlayer.World is static and outlives this test. A random deck or a time limit left
        // behind here would change the battles of tests that run later.
        TestPlayer.World.RandomDecks.Enabled = false;
        TestPlayer.World.CustomSettings.Remove(Mission);
        game.Dispose();
    }

    [Fact]
    public void A_unit_comes_by_click_by_key_and_by_dragging_its_card_onto_the_field()
    {
        Begin("Knight1", "Archer1", "Goblin1");
        Play(() => game.Driver.Tap("BtnUnit_0"));
        Play(() => game.Driver.Press(KeyboardKey.Two));
        Play(() => game.Driver.Drag("BtnUnit_2", OntoField));

        // Now none of them is ready, and a drag that stays in the hand plays nothing anyway.
        var units = OwnUnits;
        // Energy alone is refilled, not the charge of the cards, so a tap that plays nothing is
        // down to the card and not to its price.
        Energy = 10;
        game.Driver.Tap("BtnUnit_0");
        game.Driver.Wait(0.5f);
        Assert.Equal(units, OwnUnits);
        MakeReady();
        // A move of 150 to the side and none up or down keeps the card within the hand. It must
        // then return to its own slot, which counts from one: button 1 belongs in UnitSlot2.
        game.Driver.Drag("BtnUnit_1", new Vector2(150, 0));
        game.Driver.Wait(0.5f);
        Assert.Equal((units, "UnitSlot2"), (OwnUnits, game.Stage.Find("BtnUnit_1")!.Parent!.Name));
    }

    [Fact]
    public void Words_over_the_battlefield_go_when_they_have_flown_off()
    {
        Begin("Knight1");
        var words = game.Templates.Make("Prefabs/Ui/Components/Game/BoostMessage", hud.View.Object)!.Get<BattleMessage>()!;
        words.Close();
        // The message has to outlive the call to Close: it is still there after 0.15 s and gone by
        // 0.45 s.
        game.Driver.Wait(0.15f);
        Assert.False(words.IsDestroyed);
        game.Driver.Wait(0.3f);
        Assert.True(words.IsDestroyed);
    }

    [Fact]
    public void Energy_is_also_told_in_numbers()
    {
        Begin("Knight1");
        // A second energy display is hung below the enemy profile and fed with the same value as
        // the player's own, so setting Energy must reach its labels after one step.
        var numbers = game.Templates.Make("Prefabs/Ui/Components/Game/Energy", hud.GameView.EnemyProfile.Object)!.Get<EnergyBarController>()!;
        numbers.Init(hud.BattleUiModel.Energy);
        Energy = 3;
        game.Driver.Step();
        Assert.Equal(("3", "/ 10"), (numbers.lblActualEnergy.Text, numbers.lblMaxEnergy.Text));
    }

    [Fact]
    public void Nobody_plays_a_card_unseen_and_whoever_drags_one_does_not_drag_the_view()
    {
        Begin("Knight1", "Lightning1");
        var display = game.Manager.Env.SceneCanvas;
        // While the display is off, key One must not play the knight and Escape must not open the
        // pause menu. Both are checked after it is back on, so a key that was merely delayed would
        // show up as well.
        display.DisableMainframeAndHud();
        game.Driver.Press(KeyboardKey.One);
        game.Driver.Press(KeyboardKey.Escape);
        display.EnableMainframeAndHud();
        game.Driver.Wait(0.5f);
        Assert.Equal((0, false), (OwnUnits, session.IsPaused));

        var camera = session.BattleVisual.Context.BattleEnv.BattleCamera;
        camera.SetZoom(0, useLimits: true);
        camera.SetPosition(default, useLimits: true);
        // Read back after zoom and position went through the limits, so the comparison uses where
        // the camera ended up and not the values that were asked for.
        var place = camera.Position;
        // Hold leaves the pointer down, so the assertion looks at the middle of the drag: the
        // spell is being aimed and the camera has not moved.
        Hold("BtnUnit_1", new Vector2(300, 260));
        Assert.Equal((true, place), (hud.ExistsSpellCancel, camera.Position));
        game.Driver.IsPointerDown = false;
        game.Driver.Wait(0.2f);
    }

    [Fact]
    public void A_spell_is_aimed_by_click_or_drag_and_can_be_taken_back()
    {
        Begin("Knight1", "Lightning1");
        // Button 1 is the second card of the deck, the spell.
        var spell = hud.GetButtonCntr(1)!;
        game.Driver.Tap("BtnUnit_1");
        Assert.True(spell.InCancelMode);

        // Whoever wants another card instead gets that one.
        game.Driver.Tap("BtnUnit_0");
        game.Driver.Wait(0.3f);
        // The spell's aiming must have ended and energy must have dropped below the full 10, which
        // shows that the tap played the other card and didn't merely cancel.
        Assert.True(!hud.ExistsSpellCancel && Energy < 10);

        MakeReady();
        game.Driver.Tap("BtnUnit_1");
        game.Driver.Tap("BtnUnit_1/body/card/Cancel");
        game.Driver.Wait(0.2f);
        // Energy is still the 10 that MakeReady filled in, so taking the spell back costs nothing.
        Assert.Equal((false, 10), (hud.ExistsSpellCancel, Energy));

        // Both keys must end the aiming and stop there. If the same press also reached the pause
        // menu, IsPaused would be true.
        foreach (var back in new[] { KeyboardKey.Escape, KeyboardKey.Back })
        {
            game.Driver.Tap("BtnUnit_1");
            game.Driver.Press(back);
            game.Driver.Wait(0.2f);
            Assert.Equal((false, false), (hud.ExistsSpellCancel, session.IsPaused));
        }

        // Dragged out and back again.
        game.Driver.IsPointerDown = false;
        DragOutAndBack("BtnUnit_1");
        Assert.Equal((false, 10), (hud.ExistsSpellCancel, Energy));

        // The same way out as before, but now the pointer is let go over the field, so the spell
        // is cast: energy falls from 10 to 6.
        game.Driver.Drag("BtnUnit_1", OntoField);
        game.Driver.Wait(0.3f);
        Assert.Equal((false, 6), (hud.ExistsSpellCancel, Energy));

        MakeReady();
        game.Driver.Tap("BtnUnit_1");
        // The other way to cast: tap the card, then click a place on the field. The step between
        // down and up lets the game see the pressed pointer before it is released.
        game.Driver.Pointer = new Vector2(640, 400);
        game.Driver.IsPointerDown = true;
        game.Driver.Step();
        game.Driver.IsPointerDown = false;
        game.Driver.Wait(0.3f);
        Assert.Equal((false, 6), (hud.ExistsSpellCancel, Energy));
    }

    [Fact]
    public void A_drag_that_is_interrupted_plays_nothing()
    {
        Begin("Knight1", "Lightning1");
        // One unit and one spell, as the two are dragged differently: a spell is aimed, a unit is
        // not.
        foreach (var card in new[] { "BtnUnit_0", "BtnUnit_1" })
        {
            Hold(card, OntoField);
            // Focus goes for one step in the middle of the drag and returns before the pointer is
            // released. The release must then not count as dropping the card, so energy stays at
            // 10 and no unit appears.
            game.Driver.HasFocus = false;
            game.Driver.Step();
            game.Driver.HasFocus = true;
            game.Driver.IsPointerDown = false;
            game.Driver.Wait(0.3f);
            Assert.Equal((10, false, 0), (Energy, hud.ExistsSpellCancel, OwnUnits));
            // Losing the focus has opened the pause menu, which must be closed before the next
            // card can be held.
            game.Driver.Tap("BtnContinue");
            game.Driver.Wait(0.5f);
        }

        // The card is played by something else while the player holds it.
        Hold("BtnUnit_0", OntoField);
        // Use acts on the model directly, past the pointer. One unit must come of it and not a
        // second when the pointer is let go, and the button must be back in its slot, fit for an
        // ordinary drag afterwards.
        hud.BattleUiModel.UnitButtons[0].Use();
        game.Driver.Wait(0.5f);
        game.Driver.IsPointerDown = false;
        game.Driver.Wait(0.5f);
        Assert.Equal((1, "UnitSlot1"), (OwnUnits, game.Stage.Find("BtnUnit_0")!.Parent!.Name));
        MakeReady();
        Play(() => game.Driver.Drag("BtnUnit_0", OntoField));
    }

    [Fact]
    public void The_battle_rests_behind_its_menu_and_can_be_left()
    {
        Begin("Knight1");
        game.Driver.Press(KeyboardKey.Escape);
        game.Driver.Wait(0.5f);
        // Taken once the menu has had half a second to open. A further second of waiting must then
        // leave the play time exactly where it was.
        var time = session.BattleLogic.PlayTime;
        game.Driver.Wait(1);
        Assert.Equal(time, session.BattleLogic.PlayTime);
        game.Driver.Press(KeyboardKey.Escape);

        // The menu is still closing: it cannot come again, and the battle must not wait for it.
        game.Driver.Press(KeyboardKey.Escape);
        game.Driver.Wait(1);
        // PlayTime counts thousandths of a second. Of the second just waited, more than half must
        // have been played, which leaves some room for the closing menu.
        Assert.True(session.BattleLogic.PlayTime > time + 500);

        // Whoever turns to another window is waited for, too.
        game.Driver.HasFocus = false;
        game.Driver.Wait(0.5f);
        game.Driver.HasFocus = true;
        game.Driver.Tap("BtnContinue");
        game.Driver.Wait(0.5f);

        game.Driver.Tap("BtnPause");
        game.Driver.Wait(0.5f);
        game.Driver.Tap("BtnHome");
        game.Driver.WaitUntil(() => game.Stage.SceneName == KXUiConfig.Scene.Map);
    }

    /// <summary>Someone drags, clicks and presses whatever there is but the way out, and looks away meanwhile.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Whatever_hands_do_the_battle_goes_on(int seed)
    {
        // The seed fixes the whole course of actions, so a failing row can be run again with the
        // same moves.
        var random = new Random(seed);
        Begin("Knight1", "Lightning1", "Druid1", "Archer1");
        // Begin does the same for the player's own character. With both untouchable, the battle
        // shouldn't be decided while the 1500 rounds last.
        session.BattleLogic.Lookup.Character[session.BattleLogic.OpposingCharacter].Untouchable = true;
        string[] places = ["BtnUnit_0", "BtnUnit_1", "BtnUnit_2", "BtnUnit_3", "BtnPause", "BtnContinue", "BtnSkill_GroundSpikes"];
        for (var i = 0; i < 1500; i++)
        {
            // One round in four aims for a named thing, and the pointer jumps there if it is
            // present, active and has a place. In the other rounds, or if one of these fails, the
            // pointer wanders by up to 60 each way; the upper bound of Next is exclusive, hence
            // 61.
            if (random.Next(4) == 0 && game.Stage.Find(places[random.Next(places.Length)]) is { IsActive: true } thing && game.Stage.Pointers.PlaceOf(thing) is { } place) game.Driver.Pointer = place;
            else game.Driver.Pointer += new Vector2(random.Next(-60, 61), random.Next(-60, 61));
            if (random.Next(5) == 0) game.Driver.IsPointerDown = !game.Driver.IsPointerDown;
            if (random.Next(60) == 0) game.Driver.HasFocus = !game.Driver.HasFocus;
            if (random.Next(100) == 0) MakeReady();
            // Done anew in each round, before any input of that round is processed, because a
            // pause menu opened meanwhile brings the button along and a click on it would leave
            // the battle.
            game.Stage.Find("BtnHome")?.ActiveSelf = false;
            // One round in twelve presses a key. A fifth of those are Escape, the rest One to
            // Four, since One plus 0 to 3 gives neighbouring key codes. Rounds without a key let
            // one to three steps pass.
            if (random.Next(12) == 0) game.Driver.Press(random.Next(5) == 0 ? KeyboardKey.Escape : KeyboardKey.One + random.Next(4));
            else game.Driver.Step(random.Next(1, 4));
        }

        (game.Driver.HasFocus, game.Driver.IsPointerDown, game.Driver.Pointer) = (true, false, new Vector2(640, 600));
        game.Driver.Wait(1);
        // A spell being aimed and an open window may each need an Escape of their own. Three
        // presses are the limit, so a window that can't be closed fails the assertion below
        // instead of looping forever.
        for (var i = 0; i < 3 && (hud.ExistsSpellCancel || game.Manager.WindowManager.GetWindowsCount() > 0); i++)
        {
            game.Driver.Press(KeyboardKey.Escape);
            game.Driver.Wait(1);
        }

        Assert.False(hud.ExistsSpellCancel || session.IsPaused);
        var time = session.BattleLogic.PlayTime;
        MakeReady();
        Play(() => game.Driver.Tap("BtnUnit_0"));
        // Play waits half a second, about 500 in PlayTime. More than 400 of it must have passed,
        // so the battle is really running again.
        Assert.True(session.BattleLogic.PlayTime > time + 400);
        // However often cards were dragged about, each button must be back in the slot with its
        // own number.
        Assert.Equal("UnitSlot1 UnitSlot2 UnitSlot3 UnitSlot4", string.Join(' ', Enumerable.Range(0, 4).Select(i => game.Stage.Find($"BtnUnit_{i}")!.Parent!.Name)));
        // An aimed spell that was broken off must not leave its range mark on the field.
        Assert.Null(game.Stage.Find("RangeEffect"));
    }

    [Fact]
    public void Four_cards_are_held_of_a_shuffled_deck_and_the_next_one_follows()
    {
        // Has to be set before Begin, which loads the battle from this world.
        TestPlayer.World.RandomDecks.Enabled = true;
        Begin("UiSceneGameRandomDeck", ["Knight1", "Archer1", "Goblin1", "Peasant1", "Mage1", "Priest1"]);
        var hand = hud.BattleUiModel.CardButtonSwitcher;
        var random = new Random(7);
        // The pauses last from nothing to half a second, so keys also arrive while an earlier card
        // is still on its way. That is when the hand on the screen could fall out of step with the
        // model.
        for (var i = 0; i < 40; i++)
        {
            MakeReady();
            game.Driver.Press(KeyboardKey.One + random.Next(4));
            game.Driver.Wait(random.NextSingle() * 0.5f);
        }

        game.Driver.Wait(1);
        // Compared by reference: the slot must show the very card object that the model holds at
        // that position, not just one of the same kind.
        for (var i = 0; i < 4; i++) Assert.Same(hand.Visible[i], CardIn($"UnitSlot{i + 1}"));
        Assert.Same(hand.Queued, CardIn("nextUnitSlot"));
        // A button without a Fade counts as fully visible. With one, its alpha must have come back
        // to 1, or a card would remain half transparent.
        Assert.All(game.Stage.FindAll<BattleButtonController>(), card => Assert.Equal(1, card.Get<Engine.Graphics.Fade>()?.Alpha ?? 1));

        object CardIn(string slot) => game.Stage.Find(slot)!.InChildren<BattleButtonController>()!.Model;
    }

    [Fact]
    public void A_battle_on_time_shows_its_clock_crowns_and_messages()
    {
        // Must be in place before Begin loads the mission. The boost starts at second 12 and lasts
        // 18, up to the end at 30. Of the three crown thresholds, 0.6, 0.3 and 0, two are expected
        // as marks on the enemy's health bar further down.
        TestPlayer.World.CustomSettings[Mission] = new CustomSettings
        {
            TimePhases = new TimePhases { Enabled = true, MatchDuration = 30, BoostStart = 12, BoostDuration = 18, BoostCoef = 2, Crowns = [0.6f, 0.3f, 0] },
            BattleEggs = new GenericPrototype { Enabled = true },
            DamageCounter = new BattleDamageCounter { Enabled = true, CountPlayer = true, DamageTiers = [] },
        };
        Begin("Knight1");
        session.BattleLogic.Lookup.Character[session.BattleLogic.OpposingCharacter].Untouchable = true;
        var clock = hud.GameView.BattlerTimer.timer;
        // The clock counts down from the match duration: 30 less 3 leaves 0:27.
        WaitForSecond(3);
        Assert.Equal("0:27", clock.Text);
        WaitForSecond(12);
        Assert.Null(game.Stage.Find<BattleMessage>());
        // The boost is set for second 12, and its message is looked for once second 13 is reached.
        // The x2 in it is the BoostCoef.
        WaitForSecond(13);
        Assert.Contains("x2 Energy", game.Stage.Find<BattleMessage>()!.label.Text);
        // With 10 seconds left a countdown message takes over and the ordinary clock is hidden. At
        // second 22 the message says 8, which is 30 less 22.
        WaitForSecond(20);
        game.Driver.Step(2);
        Assert.Equal(("10", false), (game.Stage.Find<BattleCountDownTimeMessage>()!.label.Text, clock.Object.IsActive));
        WaitForSecond(22);
        Assert.Equal("8", game.Stage.Find<BattleMessage>()!.label.Text);

        // Two crowns at once, then one for the other side of a mirrored battle.
        var crowns = hud.GameView.Crowns;
        crowns.OnCrownChanged(CombatSide.Player, 2, false);
        crowns.OnCrownChanged(CombatSide.Player, 1, true);
        // Neutral belongs to neither side, so this 3 must not appear in either count.
        crowns.OnCrownChanged(CombatSide.Neutral, 3, false);
        game.Driver.Wait(1.2f);
        Assert.Equal(("2", "1"), (crowns.playerSlots.count.Text, crowns.enemySlots.count.Text));

        // The health bars say where crowns are to be had, but where points count health does not.
        Assert.Equal(2, hud.GameView.EnemyProfile.healthBar.Children.Count(static mark => mark.Name == "SegmentMark"));
        Assert.Equal((false, "0"), (hud.GameView.EnemyProfile.healthBar.IsActive, game.Stage.Find<BeatEmUpController>()!.lblScore.Text));

        game.Driver.WaitUntil(() => session.BattleLogic.GameOver, 60);
        game.Driver.Wait(0.5f);
        // Single also makes sure that the last countdown number is gone and doesn't stand beside
        // the closing words.
        Assert.Equal("Time is up!", Assert.Single(game.Stage.FindAll<BattleMessage>()).label.Text);

        // The scheduler gives thousandths of a second, hence the factor.
        void WaitForSecond(int second) => game.Driver.WaitUntil(() => session.BattleScheduler.BattleElapsedTime() >= second * 1000, 60);
    }

    /// <summary>Seen from the other side the crowns change places; a draw has no winner, and only a defeat is tried again.</summary>
    [Theory]
    [InlineData(ResultStatus.Won, false, 2, 1, "Winner!", "", false)]
    [InlineData(ResultStatus.Lost, true, 1, 2, "", "Winner!", true)]
    [InlineData(ResultStatus.Draw, false, 2, 1, "", "", false)]
    public void Crowns_are_counted_after_the_battle(ResultStatus status, bool flipped, int own, int other, string ownTitle, string otherTitle, bool canRetry)
    {
        Begin("Knight1");
        // The result below is 2 to 1 in each row. Flipped sides exchange the two, so the second
        // row expects 1 for the player and 2 for the enemy.
        session.BattleLogic.Recording.FlippedSides = flipped;
        var battle = new PostBattleModel(session.BattleLogic.Recording, new PreBattleModel { MissionId = Mission });
        var continued = 0;
        game.Manager.WindowManager.OpenWindow("PostBattleWindow", new PostBattleController.Params(new BattleResult(status, 2, 1, battle)) { ContinueAction = () => continued++ });
        game.Driver.Wait(5);
        var (player, enemy) = (game.Stage.Find("playerScoreItem")!.Get<ScoreItem>()!, game.Stage.Find("enemyScoreItem")!.Get<ScoreItem>()!);
        Assert.Equal((own, other), (CrownsOf(player), CrownsOf(enemy)));
        Assert.Equal((ownTitle, otherTitle), (TitleOf(player), TitleOf(enemy)));
        Assert.Equal((canRetry, status == ResultStatus.Draw), (game.Stage.Find("rematchButton") is not null, game.Stage.Find("titleLabel") is not null));

        // Nobody knows yet what was won.
        game.Driver.Tap("okButton");
        game.Driver.Wait(1);
        Assert.Equal(0, continued);
        // The earlier tap on the button is remembered: once the reply arrives the window continues
        // by itself, exactly once, with no second tap.
        battle.Reply.Settle(new FinishMissionResponse());
        game.Driver.Wait(0.5f);
        Assert.Equal(1, continued);

        // A slot stays in place whether or not its crown was won; the crown is its first child,
        // and its being active is what counts.
        static int CrownsOf(ScoreItem item) => item.SlotsGos.Count(static slot => slot.Children[0].IsActive);

        // A hidden label may still hold text, so it is read as empty.
        static string TitleOf(ScoreItem item) => item.label.Object.IsActive ? item.label.Text : "";
    }

    [Fact]
    public void Lost_health_stays_visible_for_a_moment()
    {
        Begin("Knight1");
        var profile = hud.GameView.EnemyProfile;
        var health = session.BattleLogic.Lookup.Health;
        var avatar = session.BattleLogic.OpposingCharacter;
        var full = health[avatar];
        health[avatar] = full / 2;
        game.Driver.Wait(0.1f);
        // AnchorMin.X is the part of the bar that is empty. Halved health moves the main bar to
        // 0.5 at once, while the yellow one still stands at 0, catches up gradually and has
        // reached 0.5 after 1.6 s.
        Assert.Equal((0.5f, 0), (profile.fillImgTr.AnchorMin.X, profile.fillYellowImgTr.AnchorMin.X), Near);
        game.Driver.Wait(0.5f);
        Assert.InRange(profile.fillYellowImgTr.AnchorMin.X, 0.05f, 0.45f);
        game.Driver.Wait(1);
        Assert.Equal((0.5f, 0.5f), (profile.fillImgTr.AnchorMin.X, profile.fillYellowImgTr.AnchorMin.X), Near);

        // Adds both differences, so the two bars together may be off by less than 0.01.
        static bool Near((float, float) one, (float, float) other) => MathF.Abs(one.Item1 - other.Item1) + MathF.Abs(one.Item2 - other.Item2) < 0.01f;
    }

    [Fact]
    public void A_lesson_changes_what_is_seen_and_what_answers_for_as_long_as_it_likes()
    {
        Begin("Knight1", "Archer1");
        var stage = new LessonStage(game.Manager);
        var (camera, cards) = (session.BattleVisual.Context.BattleEnv.BattleCamera, game.Stage.Find("BtnUnit_0")!.AllInChildren<DragComponent>());
        // Both changes last as long as their using scope and are taken back at its end, which the
        // assertion after it checks. The name nobody matches nothing on the stage and must do no
        // harm.
        using (stage.ShowObjects(false, "BtnUnit_1", "nobody"))
        using (stage.Switch<DragComponent>("BtnUnit_0", on: false))
            Assert.Equal((false, false), (game.Stage.Find("BtnUnit_1") is not null, cards.Exists(static part => part.Enabled)));
        Assert.Equal((true, true), (game.Stage.Find("BtnUnit_1") is not null, cards.TrueForAll(static part => part.Enabled)));

        // The first call gives a function that takes a callback and returns the handle. As long as
        // the handle is held, here to the end of the test, a zoom by the player must leave the
        // width at 9.
        using var glide = stage.Battle.SetCameraRange(9, 0.5f)(static () => { });
        game.Driver.Wait(1);
        Assert.Equal(9, camera.Size.X, 0.01f);
        camera.ZoomBy(1, useLimits: true);
        Assert.Equal(9, camera.Size.X, 0.01f);
    }

    [Fact]
    public void A_card_that_a_lesson_wants_can_be_put_back_and_taken_again_and_is_played_by_key()
    {
        Begin("Knight1", "Archer1");
        var stage = new LessonStage(game.Manager);
        using (stage.Highlight("BtnUnit_0", null))
        {
            game.Driver.Wait(0.5f);
            // The sideways drag puts the card back in the hand. The lesson's highlight must
            // survive that, so the second drag can still play it.
            game.Driver.Drag("BtnUnit_0", new Vector2(150, 0));
            game.Driver.Wait(0.5f);
            Play(() => game.Driver.Drag("BtnUnit_0", OntoField));
        }

        using (stage.Highlight("BtnUnit_1", null))
        {
            game.Driver.Wait(0.5f);
            // Enter has no card number, so it must play the card that is highlighted.
            Play(() => game.Driver.Press(KeyboardKey.Enter));
        }
    }

    [Theory]
    [InlineData(KeyboardKey.Space)]
    [InlineData(KeyboardKey.Enter)]
    public void A_key_answers_each_line_of_a_lesson_once(KeyboardKey key)
    {
        Begin("Knight1", "Archer1");
        Play(() => game.Driver.Tap("BtnUnit_0"));
        // The hand is made ready on purpose: a key that got past the lesson could then play a
        // card, and the unit count at the end would show it.
        MakeReady();
        var units = OwnUnits;
        var heard = 0;
        var lesson = new Script(Lines(new LessonStage(game.Manager)), static error => Assert.Fail(error.Message));
        lesson.Start();
        // Before each press, heard must equal the number of presses so far. A press that answered
        // two lines would put it ahead, a lost one behind. The 1.5 s exceed the reading time of 1
        // s.
        for (var line = 0; line < 4; line++)
        {
            game.Driver.Wait(1.5f);
            Assert.Equal(line, heard);
            game.Driver.Press(key);
        }

        game.Driver.Wait(0.5f);
        Assert.Equal((4, true, units), (heard, lesson.HasEnded, OwnUnits));

        IEnumerable<Step> Lines(LessonStage stage)
        {
            // The pause belongs to the iterator, so the battle is held over all four lines and
            // released when the script runs to its end or is disposed.
            using var still = stage.Battle.Pause();
            foreach (var text in (string[])["STR_TUTORIAL_ENERGY1", "STR_TUTORIAL_ENERGY2"])
            {
                yield return stage.Explain(ObjectNames.Battle.LblEnergy, text, timeToRead: 1, besides: null, hopping: false);
                // Reached only when the script resumes the iterator, that is, after the line has
                // been answered.
                heard++;
            }

            foreach (var text in (string[])["STR_TUT_QUIET_ROAD", "STR_TUT_GOOD_PRICE"])
            {
                yield return stage.Say(NaratorEmotion.GOOD, text, NaratorType.UP_LEFT, about: null);
                heard++;
            }
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_aims_in_a_lesson_takes_it_back_with_the_same_key_and_is_not_held_when_nobody_is_left(bool isAnybodyLeft)
    {
        Begin("Knight1", "Lightning1");
        var battle = session.BattleLogic;
        // An enemy has to stand on the field before the lesson starts, as the lesson ends once
        // there is nobody left to aim at.
        battle.Factory.CreateUnit(battle.EnemyId, session.BattleConfig.Player.Team[0]);
        game.Driver.Wait(1);
        game.Driver.Press(KeyboardKey.Two);
        var lesson = new Script(new LessonStage(game.Manager).Aim(), static error => Assert.Fail(error.Message));
        lesson.Start();
        game.Driver.Wait(1);
        Assert.Equal((true, false, true), (hud.ExistsSpellCancel, lesson.HasEnded, session.BattleSpeedCoef < 1));

        // With the enemies gone the lesson ends and the speed returns to 1, but the player's
        // aiming goes on. In the other case it is the key below that ends both.
        if (!isAnybodyLeft)
        {
            battle.KillAllTeamUnits(player: false);
            game.Driver.Wait(0.5f);
            Assert.Equal((true, true, 1), (hud.ExistsSpellCancel, lesson.HasEnded, session.BattleSpeedCoef));
        }

        game.Driver.Press(KeyboardKey.Two);
        game.Driver.Wait(1);
        Assert.Equal((false, true, 1), (hud.ExistsSpellCancel, lesson.HasEnded, session.BattleSpeedCoef));
    }

    [Fact]
    public void Whoever_throws_his_first_spell_at_nobody_can_still_play_other_cards()
    {
        Begin("Knight1", "Archer1", "Goblin1", "Lightning1");
        var battle = session.BattleLogic;
        // Needs session.User, which Begin has set. NoFlags answers false to whatever flag the
        // lesson asks for.
        var context = new LessonContext(new LessonStage(game.Manager), session.User, new NoFlags(), Root.Instance.DataSaver, null!);
        var lesson = new Script(TutorialFactory.CreateTutPart(context, new() { Id = KXTutorial.Lightning })!.StartActions(), static error => Assert.Fail(error.Message));
        lesson.Start();
        battle.Factory.CreateUnit(battle.EnemyId, session.BattleConfig.Player.Team[0]);
        game.Driver.WaitUntil(() => game.Stage.Find<Highlight>() is not null, 30);
        game.Driver.Wait(1);
        // The spell is the fourth card of the deck.
        game.Driver.Press(KeyboardKey.Four);
        game.Driver.Wait(1);
        Assert.True(hud.ExistsSpellCancel);
        // The target vanishes while the spell is aimed, so the click that follows hits nobody. It
        // must still end the aiming and leave the first card playable.
        battle.KillAllTeamUnits(player: false);
        game.Driver.Wait(0.5f);
        game.Driver.Pointer = new Vector2(640, 330);
        game.Driver.Click();
        game.Driver.Wait(0.5f);
        Assert.False(hud.ExistsSpellCancel);
        Play(() => game.Driver.Press(KeyboardKey.One));
        lesson.Stop();
    }

    [Theory]
    [InlineData(true, 0)]
    [InlineData(false, 1000)]
    public void A_battle_waits_while_the_player_reads_what_he_agrees_to(bool waits, int time)
    {
        Begin("Knight1");
        var window = ConsentSettingsWindow.Open(new(UsercentricsPopupLayout.CenterPopup, waits, static (_, _) => { }))!;
        game.Driver.Wait(0.5f);
        // Half a second lets the window open first. A window that makes the battle wait allows no
        // play time in the second measured, the other about 1000, give or take 100.
        Assert.Equal(time, Run(), 100f);
        window.Close();
        game.Driver.Wait(0.5f);
        Assert.Equal(1000, Run(), 100f);

        float Run()
        {
            var before = session.BattleLogic.PlayTime;
            game.Driver.Wait(1);
            return session.BattleLogic.PlayTime - before;
        }
    }

    private void Begin(params string[] deck) => Begin("UiSceneGame", deck);

    /// <summary>
    /// The order matters: the player with his deck is put into the session before the display is
    /// shown, and hud can be fetched only once the battle runs. MakeReady needs both. Energy is set
    /// again at the end, so tests start from exactly 10.
    /// </summary>
    private void Begin(string display, string[] deck)
    {
        session = BattleTrial.Load(TestPlayer.World, Mission, level: 5);
        session.User = TestPlayer.Create(new NetActions(new SilentLine(), Root.Instance.DataSaver), [.. deck.Select(static id => (id, 5, 0))]);
        session.LoadFinishAction = null;
        BattleTrial.ShowDisplay(game.Manager, display);
        game.Driver.WaitUntil(() => session.BattleLogic is not null && session.BattleScheduler.BattleElapsedTime() > 0, 60);
        hud = game.Manager.GetController<GameSceneController>()!;
        session.BattleLogic.Lookup.Character[session.BattleLogic.LocalCharacter].Untouchable = true;
        MakeReady();
        game.Driver.Wait(1);
        Energy = 10;
    }

    /// <summary>The one who plays a card pays for it, and somebody comes.</summary>
    private void Play(Action how)
    {
        // Starting from full energy makes any payment visible as less than 10. The charge isn't
        // touched, so a card that was played before needs MakeReady first.
        Energy = 10;
        var units = OwnUnits;
        how();
        game.Driver.Wait(0.5f);
        Assert.True(OwnUnits > units && Energy < 10, $"{OwnUnits} units after {units}, {Energy} energy");
    }

    /// <summary>
    /// Fills energy and the charge of each card, then lets one step pass so that the screen takes
    /// it in.
    /// </summary>
    private void MakeReady()
    {
        Energy = 10;
        foreach (var card in hud.BattleUiModel.UnitButtons) session.BattleLogic.TutorialAccess.SetCharge(card, 1);
        game.Driver.Step();
    }

    /// <summary>
    /// Picks up a card and moves it by the given distance, in twenty steps so that the game sees a
    /// drag and not a jump. The pointer is still down on return; the caller has to release it.
    /// </summary>
    private void Hold(string card, Vector2 by)
    {
        game.Driver.Hold(card, 0);
        game.Driver.IsPointerDown = true;
        game.Driver.Step();
        for (var i = 0; i < 20; i++)
        {
            game.Driver.Pointer += by / 20;
            game.Driver.Step();
        }
    }

    /// <summary>
    /// Returns to the starting point by the same steps before letting go, so the release falls on
    /// the hand. The check in between proves that the spell had really been aimed.
    /// </summary>
    private void DragOutAndBack(string card)
    {
        Hold(card, OntoField);
        Assert.True(hud.ExistsSpellCancel);
        for (var i = 0; i < 20; i++)
        {
            game.Driver.Pointer -= OntoField / 20;
            game.Driver.Step();
        }

        game.Driver.IsPointerDown = false;
        game.Driver.Wait(0.3f);
    }

    private sealed class NoFlags : IExperimentation
    {
        public bool Passes(string? name) => false;
    }
}
