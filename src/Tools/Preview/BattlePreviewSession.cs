/*
 * Takes the place of a battle session so that the game's visuals can show figures without a fight.
 * Init sets the user, the settings and the level, then starts Load, which builds the visuals step
 * by step and raises IsReady at the end. AddUnit and AddCharacter need those visuals, so a caller
 * has to wait for that flag. The methods for pausing, quitting, autoplay and speed do nothing, and
 * the matching properties keep fixed values.
 */
using System.Globalization;
using Ostrel.Game.Battle;
using Ostrel.Game.Battle.Figures;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Battle.Engine.Setup;

namespace Ostrel.Tools.Preview;

/// <summary>A battlefield without a battle, on which figures are placed by hand to be looked at.</summary>
public sealed class BattlePreviewSession : BehaviourBase, IBattleSession
{
    /// <summary>All figures have the same id: nothing here tells them apart by it.</summary>
    private const int Id = 1;
    private const int DefaultLength = 15;
    /// <summary>
    /// Reach to either side of the middle: characters land between -5 and 5.
    /// </summary>
    private const float AvatarSpace = 5;

    public Action? QuitAction { get; set; }

    public Action? LoadFinishAction { get; set; }

    public Action<int>? LoadStepAction { get; set; }

    public IUser User { get; private set; } = null!;

    /// <summary>
    /// There is no mission here and readers do get null; the mark only quiets the compiler. The
    /// same goes for BattleLogic and BattleParams.
    /// </summary>
    public Mission CurrentMission => null!;

    public BattleConfig BattleConfig { get; private set; } = null!;

    public CustomSettings BattleCustomSettings { get; private set; } = null!;

    public BattleLogic BattleLogic => null!;

    public BattleModes BattleMode => BattleModes.Pve;

    public BattleVisual BattleVisual { get; private set; } = null!;

    public BattleSessionScheduler BattleScheduler { get; } = new();

    public PreBattleModel BattleParams => null!;

    public float BattleSpeedCoef => 1;

    public float VisualSpeed => 1;

    public bool IsPaused => false;

    public bool IsHeldUp => false;

    /// <summary>The battlefield is there.</summary>
    public bool IsReady { get; private set; }

    /// <param name="user">Whose definitions count.</param>
    /// <param name="cheat">"Env" names the battlefield, "Length" how long its lane is.</param>
    public void Init(IUser user, IReadOnlyDictionary<string, string> cheat)
    {
        User = user;
        BattleCustomSettings = user.Data.Utils.SelectBattleSettings(new BattleRequest(BattleMode, null, null));
        BattleConfig = new BattleConfig(user, BattleCustomSettings);
        // Throws when "Env" is missing, so the caller checks for it first, as BattlePreview.Run
        // does.
        BattleConfig.Level.EnvironmentId = cheat["Env"];
        // Without "Length" it is 15, and "24" gives 24. Only plain digits pass: "-3", "2.5", an
        // empty text or a number too big for an int gives 0.
        BattleConfig.Level.Distance = !cheat.TryGetValue("Length", out var length) ? DefaultLength
            : int.TryParse(length, NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? number : 0;
        // Comes last, because the visuals are built on this session and its level must be filled
        // in by then.
        StartTask(Load());
    }

    /// <summary>Puts a unit somewhere on its side of the lane.</summary>
    public Visual AddUnit(string prototype, byte stars, CombatSide side)
    {
        var unit = (Visual)BattleVisual.Factory.CreateUnit(new UnitStats { Id = prototype, Stars = stars }, Id, side);
        // A share of the lane from 0.1 to just under 0.5: on a lane of 20 that is 2 to 10 from the
        // middle, negative for the player's side.
        var place = (0.1f + 0.4f * Random.Shared.NextSingle()) * BattleVisual.Context.BattleEnv.LaneLength;
        return Add(unit, side == CombatSide.Player ? -place : place, side);
    }

    /// <summary>Puts an avatar or a boss somewhere around the middle.</summary>
    public Visual AddCharacter(string prototype, CombatSide side) =>
        Add((Visual)BattleVisual.Factory.CreateCharacter(new CharacterStats { Id = prototype }, Id), (Random.Shared.NextSingle() * 2 - 1) * AvatarSpace, side);

    public void Pause(string owner, bool logicOnly = false)
    {
    }

    public void Resume(string owner)
    {
    }

    public void Quit()
    {
    }

    public void QuitEventBattle()
    {
    }

    public void SetAutoplay(bool enable)
    {
    }

    public void SetBattleSpeed(float? speed)
    {
    }

    protected override void OnUpdate()
    {
        // Before that the visuals are null or only partly loaded.
        if (IsReady) BattleVisual.Update();
    }

    protected override void OnDestroyed()
    {
        // The visuals are still null if the session goes before Load has begun. QuitAction is
        // called even when the program is quitting.
        if (!Root.IsQuitting) BattleVisual?.OnRelease();
        QuitAction?.Invoke();
    }

    private Visual Add(Visual figure, float place, CombatSide side)
    {
        // Side, place and state are set before the manager gets the figure, so it never holds one
        // without them.
        figure.SetTeam(side);
        figure.Position = place;
        figure.SetAnimationState(AnimationStates.ToIdle);
        BattleVisual.Manager.Add(figure);
        return figure;
    }

    private IEnumerator<Wait> Load()
    {
        BattleVisual = new BattleVisual(this, Root.Instance, hud: null);
        // Waits for the inner task to end; the environment used in the next step comes from it.
        yield return Wait.For(StartTask(BattleVisual.Load()));
        BattleVisual.Context.BattleEnv.SetInitialView();
        // Set before the callback, so that a listener can add figures at once.
        IsReady = true;
        LoadFinishAction?.Invoke();
    }
}
