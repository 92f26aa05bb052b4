/*
 * Shows the time left in a battle and puts large messages in the middle of the screen. Init stores
 * the session and has the battle's scheduler call UpdateTimer repeatedly; each run works out the
 * remaining seconds afresh, and a flag apiece lets the countdown, the last-minute sound and the
 * energy boost happen once. Show makes a BattleMessage from a template and opens it, and the
 * countdown message then asks a delegate for the time in its own update. Finish also works when
 * Init was not called.
 */
using System.Globalization;
using Ostrel.Engine.Animation;
using Ostrel.Engine.Templates;
using Ostrel.Game.Battle;

namespace Ostrel.Game.Ui.BattleHud;

/// <summary>The time that is left in a battle on time, and the messages that belong to it. It follows the battle's own clock.</summary>
public sealed class BattleTimer : UiComponent
{
    private const int LastMinute = 60;

    private IBattleSession? session;
    private NewEnergyBar energyBar = null!;
    private float battleDurationSec;
    private bool lastMinuteHasBegun;
    private bool boostMessageDisplayed;
    private bool countDownMessageDisplayed;

    public Label timer = null!;

    /// <summary>Where the messages appear.</summary>
    public SceneObject gameSceneCenterTr = null!;

    /// <summary>From so many seconds on they are counted in the middle of the screen.</summary>
    public int CountDownSeconds { get; set; } = 10;

    public Template BoostMessagePrefab { get; set; } = null!;

    public Template CountDownMessagePrefab { get; set; } = null!;

    public Color BoostEnergyBarColor { get; set; } = Color.White;

    /// <summary>
    /// Whole seconds, as the integer division drops the rest: 59999 ms give 59. It needs the
    /// session, so nothing may read it before Init.
    /// </summary>
    private int ElapsedSec => session!.BattleScheduler.BattleElapsedTime() / 1000;

    private float RemainingSec => battleDurationSec - ElapsedSec;

    public void Init(IBattleSession session, NewEnergyBar energyBar)
    {
        (this.session, this.energyBar) = (session, energyBar);
        battleDurationSec = session.BattleConfig.GlobalParams.TimeLimits.MatchDuration / 1000f;
        session.BattleScheduler.Schedule(UpdateTimer, 1, repeat: true);
        // Fills the label at once instead of leaving it as it was until the scheduler's first run.
        UpdateTimer();
    }

    /// <summary>Holds the crowns in battles for some.</summary>
    public CrownStatusSlots playerSlots = null!;

    /// <summary>An empty box goes with the clock.</summary>
    public void SetTimerActive(bool active)
    {
        timer.Object.Parent!.ActiveSelf = active;
        Get<Image>()!.Enabled = active || playerSlots.Object.ActiveSelf;
    }

    /// <summary>The battle is decided, perhaps by its time.</summary>
    public void Finish()
    {
        SetTimerActive(false);
        // Old messages are closed before the last one is made, or the loop would close that one
        // too.
        foreach (var message in gameSceneCenterTr.AllInChildren<BattleMessage>()) message.Close();
        if (session is not null && session.BattleLogic.PlayTime > battleDurationSec * 1000) Show(BoostMessagePrefab, Root.Instance.Text.GetText("STR_BATTLE_ENDED"));
    }

    private void UpdateTimer()
    {
        // The scheduler can still call when the object is gone, and a decided battle needs no more
        // announcements.
        if (!Object.Alive() || session!.BattleLogic.GameOver) return;
        timer.Enabled = RemainingSec > 0;
        timer.Text = TimeUtils.FormatTime(RemainingSec, TimeUtils.TimeMode.DIGITAL_BATTLE);
        // Compares with <= and a flag, so a skipped second does no harm: with a limit of 10, the
        // countdown starts at 9 as well.
        if (!countDownMessageDisplayed && RemainingSec <= CountDownSeconds)
        {
            countDownMessageDisplayed = true;
            ((BattleCountDownTimeMessage)Show(CountDownMessagePrefab, "")).SecRemaining = () => RemainingSec;
            SetTimerActive(false);
        }

        // A battle of 60 seconds or less would be in its last minute from the start, so it gets no
        // signal.
        if (!lastMinuteHasBegun && RemainingSec <= LastMinute && battleDurationSec > LastMinute)
        {
            lastMinuteHasBegun = true;
            session.BattleVisual.SoundHandler.OnLastMinute();
        }

        if (!boostMessageDisplayed && ElapsedSec > session.BattleCustomSettings.TimePhases!.BoostStart)
        {
            boostMessageDisplayed = true;
            Show(BoostMessagePrefab, Root.Instance.Text.GetText("STR_ENERGY_BOOST"));
            energyBar.ActivateGlow(BoostEnergyBarColor);
        }
    }

    private BattleMessage Show(Template template, string text)
    {
        var message = template.Make(gameSceneCenterTr).Get<BattleMessage>()!;
        message.Open(text);
        return message;
    }
}

/// <summary>Large words over the battlefield, which go after a while.</summary>
public class BattleMessage : UiComponent
{
    public Label label = null!;

    /// <summary>Seconds; 0 stays.</summary>
    public float Duration { get; set; }

    public void Open(string text)
    {
        label.Text = text;
        if (Duration > 0) After(Duration, Close);
    }

    public void Close()
    {
        // The object must outlive the closing animation, so it is destroyed by a callback near the
        // animation's end.
        Get<Animator>()!.Play("MessageClose");
        Object.Add(new AnimatorStateProgressCallback { Progress = 0.99f, Callback = Object.Destroy });
    }
}

/// <summary>Counts the last seconds.</summary>
public sealed class BattleCountDownTimeMessage : BattleMessage
{
    private int shown;

    public Func<float>? SecRemaining { get; set; }

    protected override void OnUpdate()
    {
        // The cast cuts the fraction, so 3.5 counts as 3, and the label, animation and sound react
        // only when that number changes.
        if (SecRemaining is null || (int)SecRemaining() is var seconds && seconds == shown) return;
        shown = seconds;
        label.Text = seconds < 1 ? "" : seconds.ToString(CultureInfo.InvariantCulture);
        Get<Animator>()!.SetTrigger("Tick");
        if (seconds > 0) Root.Instance.Sound.PlaySfx("ProgressLevel");
    }
}
