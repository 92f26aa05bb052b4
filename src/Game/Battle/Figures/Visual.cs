using Ostrel.Engine.Animation;
using Ostrel.Engine.Animation.Rigs;
using Ostrel.Engine.Graphics.Effects;
using Ostrel.Frame.Resources;
using Ostrel.Game.Battle.Field;
using Ostrel.Game.Battle.Figures.Addons;
using Ostrel.Game.Battle.Figures.Prototypes;
using Ostrel.Game.Battle.Figures.Reactors;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Components;

namespace Ostrel.Game.Battle.Figures;

/// <summary>What is seen of a unit, an avatar or a projectile. The battle says where it stands, how it fares and what it does.</summary>
public class Visual : PoolableSceneObject, IVisualUnit
{
    /// <summary>Whoever moves farther at once has been put there.</summary>
    private const float LongestGlide = 2;

    private readonly FigurePoints points;
    private readonly List<Addon> addons = [];
    private readonly List<IValueChangeReactor> reactors = [];

    // Those who strike the same opponent stand beside each other, not behind.
    private readonly float aside = (Random.Shared.NextSingle() - 0.5f) * 0.45f;

    private Animator? animator;
    private Vector2 figureScale = Vector2.One;
    private BattleEnv? path;
    private float overPath;
    private float position;
    private float positionBefore;
    private float sinceStep;
    private bool isPlaced;
    private float logicSpeed = 1;
    private int facingAway;
    private int knownHealth;
    private bool ignoresStates;
    private bool liesBeaten;
    private bool wasVisible;

    public Visual() => points = new FigurePoints(this);

    public enum VisType
    {
        Unit = 0,
        Character = 1,
        Projectile = 2,
    }

    /// <summary>Hit: health left, 0 to 1.</summary>
    public event Action<Visual, float>? OnVisualHit;

    /// <summary>No health left, or its side has lost.</summary>
    public event Action<Visual>? OnVisualDamaged;

    public event Action<Visual>? BecameVisibleAction;

    public event Action<Visual>? BecameInvisibleAction;

    public int Id { get; set; }

    public VisType Type { get; set; }

    /// <summary>What it was made from; null outside of battles.</summary>
    public Prototype? Prototype { get; set; }

    /// <summary>Of the card that it shows, which wears what it has earned.</summary>
    public int Stars
    {
        get;
        set
        {
            if (field != value) StarDress.Dress(this, value);
            field = value;
        }
    } = 1;

    public CombatSide Side { get; private set; }

    /// <summary>Where it faces: away from its side when it flees.</summary>
    public CombatSide VisualSide { get; private set; }

    /// <summary>Whose colours it wears.</summary>
    public CombatSide FightsFor
    {
        get;
        set
        {
            field = value;
            GetAddon<Bar>()?.Recolour();
        }
    }

    public int Health { get; set; }

    public int MaxHealth { get; set; }

    public int Level { get; set; }

    public bool UseHealthBar { get; set; }

    /// <summary>The bar stays while nothing changes.</summary>
    public bool PermanentBar { get; set; }

    /// <summary>Width and height at its own size, for touches and effects.</summary>
    public Vector2 BoxDef { get; set; } = new(0.9f, 1);

    /// <summary>The same for panels of the user interface; 0: no other.</summary>
    public Vector2 UiBoxDef { get; set; }

    /// <summary>The player can fire something by touching the unit.</summary>
    public bool HasManualPerkActive { get; private set; }

    /// <summary>How far in front it is drawn.</summary>
    public int SortingOrder
    {
        get => Get<SortingOffset>()?.Offset ?? 0;
        set => Object.GetOrAdd<SortingOffset>().Offset = value;
    }

    /// <summary>How much of it is there: nothing before it appears, less and less after its death.</summary>
    public float Presence
    {
        get;
        set
        {
            field = value;
            Blend();
        }
    } = 1;

    /// <summary>How well it can be seen while it is there: stealth takes half.</summary>
    public float Clarity
    {
        get;
        set
        {
            field = value;
            Blend();
        }
    } = 1;

    /// <summary>Of the figure as a whole.</summary>
    public float Alpha => Get<DrawGroup>()?.Alpha ?? 1;

    public CommonSpriteData CommonReset { get; private set; } = null!;

    /// <summary>The last thing it was told to do.</summary>
    public string AnimatorTrigger { get; private set; } = "";

    /// <summary>The clip of its death says when it begins to fade.</summary>
    public bool FadesWhenDying { get; private set; }

    /// <summary>Off while something else is shown in its place.</summary>
    public bool IsFigureShown
    {
        get => Rig?.Enabled ?? true;
        set => Rig?.Enabled = value;
    }

    /// <summary>On the lane. It glides there until the battle's next step.</summary>
    public float Position
    {
        get => position;
        set
        {
            var leaps = !isPlaced || MathF.Abs(value - position) > LongestGlide;
            if (leaps) LastLeap = isPlaced ? MathF.Abs(value - ShownPosition) : 0;
            (positionBefore, position, sinceStep, isPlaced) = (leaps ? value : ShownPosition, value, 0, true);
            if (leaps) Place(value);
        }
    }

    /// <summary>How far it was put ahead when it last did not glide.</summary>
    public float LastLeap { get; private set; }

    public float PositionY
    {
        get => Transform.Position.Y;
        set => Transform.SetPositionY(value);
    }

    /// <summary>From now on it keeps as far from the path as it is, uphill and downhill.</summary>
    public void SetPath(BattleEnv env) => (path, overPath) = (env, PositionY);

    /// <summary>How steep the ground is where it is seen: 1 is as much up as on.</summary>
    public float Slope => path is null ? 0 : (path.HillAt(Transform.Position.X + 0.2f) - path.HillAt(Transform.Position.X - 0.2f)) / 0.4f;

    /// <summary>Menus show figures, too.</summary>
    public bool IsInBattle => Context is not null;

    protected internal Context? Context { get; private set; }

    /// <summary>On the lane, on its way to <see cref="Position"/>.</summary>
    protected float ShownPosition { get; private set; }

    /// <summary>0 while the battle is paused.</summary>
    protected float BattleSpeed => Context?.BattleSession.VisualSpeed ?? 1;

    internal RigRenderer? Rig => Get<RigRenderer>();

    /// <summary>Enters a battle. Whoever makes the figure has said by then what it is.</summary>
    public void Init(Context context)
    {
        Context = context;
        (logicSpeed, isPlaced, AnimatorTrigger) = (1, false, "");
        if (Type == VisType.Unit) Bar.Add(this, context.ResourceManager);
        StartReactors();
    }

    // Points

    /// <summary>A point that moves with the figure, to hang things on: one of its drawing, or an object of that name. Null: it has none.</summary>
    public Transform? Poi(string name) => points.Find(name);

    public Transform Center() => Poi(Defs.Poi.Center) ?? Transform;

    public Transform UiCenter() => Poi(Defs.Poi.UiCenter) ?? Center();

    /// <summary>A point and the way to its end point ("attack" to "attackEnd"); any of "attack[0]", "attack[1]" … if there are several.</summary>
    public (Vector2 Start, Vector2 Way)? PoiPair(string name) => points.FindPair(name);

    /// <summary>What a touch must hit, in the world.</summary>
    public Box Box(bool ui = false)
    {
        var isUi = ui && UiBoxDef != Vector2.Zero;
        var size = Vector2.Abs((isUi ? UiBoxDef : BoxDef) * new Vector2(Transform.LocalScale.X, Transform.LocalScale.Y));
        return new Box((isUi ? UiCenter() : Center()).World.Translation - size / 2, size);
    }

    /// <summary>Whole percent; whoever lives has at least one.</summary>
    public int HealthInPercentage() => MaxHealth == 0 || Health <= 0 ? 0 : Math.Max(1, (int)(100f * Health / MaxHealth));

    // Add-ons and effects

    public T? GetAddon<T>() where T : class
    {
        foreach (var addon in addons)
        {
            if (addon is T found) return found;
        }

        return null;
    }

    public void InsertAddon(Addon addon) => addons.Add(addon);

    public void RemoveAddon<T>() where T : class => addons.Remove(addons.Find(static addon => addon is T)!);

    /// <summary>Switches off whatever the figure throws: it is dying.</summary>
    public void DisableAllParticleEffects()
    {
        foreach (var particles in Object.AllInChildren<ParticleSystem>()) particles.Stop();
    }

    /// <summary>Marks that the player can fire something by touching the unit.</summary>
    public void ActivateManualPerk()
    {
        if (HasManualPerkActive || Poi(Defs.Poi.BottomCenter) is not { } place) return;
        HasManualPerkActive = true;
        Context?.ResourceManager.LoadTemplate("Prefabs/Battle/ManualPerk")?.Make(place.Object, "ManualPerk");
    }

    public void DeactivateManualPerk()
    {
        HasManualPerkActive = false;
        Object.FindDeep("ManualPerk")?.Destroy();
    }

    // Sides

    public void SetTeam(CombatSide side)
    {
        (Side, VisualSide, facingAway) = (side, side, 0);
        FightsFor = side;
        Face(side);
    }

    /// <summary>Lets it face as that side does. Turned away twice it must be turned back twice.</summary>
    public void SetVisualTeam(CombatSide side)
    {
        facingAway = Math.Min(0, facingAway + (side == Side ? 1 : -1));
        VisualSide = facingAway < 0 ? Opposite(Side) : Side;
        Face(VisualSide);
    }

    public void OnFearApplied()
    {
        SetVisualTeam(Opposite(Side));
        SetAnimationState(AnimationStates.ToRunning);
    }

    public void OnFearRemoved() => SetVisualTeam(Side);

    // What it does

    public void SetAnimationState(AnimationStates state)
    {
        if (ignoresStates || animator is null) return;
        var trigger = state switch
        {
            AnimationStates.ToIdle => Defs.Triggers.Idle,
            AnimationStates.ToRunning => Defs.Triggers.Move,
            AnimationStates.ToStunned => Defs.Triggers.Daze,
            AnimationStates.ToDying => Defs.Triggers.Die,
            AnimationStates.ToAttacking => Defs.Triggers.Attack,
            AnimationStates.CharacterCast => Defs.Triggers.Cast,
            AnimationStates.CharacterSummon => Defs.Triggers.Summon,
            _ => null,
        };
        if (trigger is null) return;
        if (trigger == Defs.Triggers.Move) animator.SetFloat("walkMultiplier", Prototype?.WalkSpeedMultiplier ?? 1);
        if (trigger == Defs.Triggers.Die) GetAddon<Bar>()?.Empty();
        AnimatorTrigger = Get<AnimationTriggerModifier>()?.GetModifiedTrigger(trigger) ?? trigger;
        animator.SetTrigger(AnimatorTrigger);
    }

    public void TriggerAnimState(string trigger) => animator?.SetTrigger(trigger);

    /// <summary>How fast the battle lets it move and strike; 1 is normal.</summary>
    public void SetAnimatorSpeed(float speed) => logicSpeed = speed;

    public void SetIdleSpeedMultiplier(float multiplier) => animator?.SetFloat("idleMultiplier", multiplier);

    /// <summary>The battle is over and it still stands.</summary>
    public void Rest(bool hasWon)
    {
        if (Health <= 0) return;
        SetAnimationState(AnimationStates.ToIdle);
        if (hasWon) TriggerAnimState(Defs.Triggers.Win);
        ignoresStates = true;
    }

    /// <summary>Its side has lost.</summary>
    public void KillAfterLostBattle()
    {
        SetAnimationState(AnimationStates.ToDying);
        ignoresStates = true;
        GetAddon<Bar>()?.Hide();
        Context?.Effects.OnDeath(this);
        OnVisualDamaged?.Invoke(this);
    }

    // What happens to it

    /// <summary>The battle shows it from now on.</summary>
    public virtual void OnAdd()
    {
        GetAddon<Bar>()?.InitBar();
        TellReactors();
    }

    public void OnDamage(int amount)
    {
        if (amount > 0)
        {
            GetAddon<Bar>()?.OnDamage();
            animator?.PlayOver("hit");
        }

        OnVisualHit?.Invoke(this, HealthInPercentage() / 100f);
        if (Health < 1)
        {
            Context?.Effects.OnDeath(this);
            OnVisualDamaged?.Invoke(this);
            if (Type == VisType.Character) SetAnimationState(AnimationStates.ToDying);
        }

        TellReactors();
    }

    /// <summary>Returns what it has won.</summary>
    public int OnHealed()
    {
        GetAddon<Bar>()?.OnHealed();
        var won = Health - knownHealth;
        TellReactors();
        return won;
    }

    /// <summary>The clip of its death has come to where it fades. A leader stays where he fell, for all to see.</summary>
    internal void Vanish()
    {
        if (Type == VisType.Character) liesBeaten = true;
        else Context?.BattleVis.BattleHandler.OnUnitVanishing(this);
    }

    /// <summary>Squashes or pushes the figure, without what hangs on it.</summary>
    public void Squash(Vector2 scale, Vector2 offset)
    {
        if (Rig is { } rig) (rig.Scale, rig.Offset) = (figureScale * scale, offset);
    }

    public override void Reset()
    {
        Leave();
        CommonReset.Reset();
        (Presence, Clarity) = (1, 1);
        (ignoresStates, liesBeaten, path) = (false, false, null);
        SetTeam(CombatSide.Player);
        GetAddon<Bar>()?.Hide();
        GetAddon<ColorFilterAddon>()?.SetOriginal();
        GetAddon<Icon>()?.Remove();
        DeactivateManualPerk();
        SetIdleSpeedMultiplier(1);
        animator?.Enabled = true;
        Squash(Vector2.One, Vector2.Zero);
        IsFigureShown = true;
    }

    /// <summary>Where in the world it is seen at that place of the lane.</summary>
    protected virtual float ModifyPositionX(float x) => x + aside;

    /// <summary>Its height when it is seen there.</summary>
    protected virtual float ModifyPositionY(float x) => path is { } way ? way.HillAt(x) + overPath : PositionY;

    protected override void OnCreated()
    {
        animator = Get<Animator>();
        CommonReset = new CommonSpriteData(Object);
        figureScale = Rig?.Scale ?? Vector2.One;
        FadesWhenDying = animator?.Clips.Any(static clip => clip.Events.Any(static happening => happening.Name == FigureClips.DeathFade)) == true;
        if (animator is not null) Object.Add<FigureClips>();
    }

    protected override void OnUpdate()
    {
        animator?.Speed = liesBeaten ? 0 : logicSpeed * BattleSpeed;
        if (ShownPosition != position)
        {
            sinceStep += Clock.Delta * BattleSpeed * 1000;
            Place(positionBefore + (position - positionBefore) * MathF.Min(1, sinceStep / BattleLogic.FRAME_LIMIT_MS));
        }

        var isVisible = Rig?.IsVisible == true;

        // Nobody sees how they walk out there, but everybody strikes and falls.
        if (IsInBattle) animator?.Enabled = isVisible || AnimatorTrigger is not (Defs.Triggers.Idle or Defs.Triggers.Move);
        if (isVisible == wasVisible) return;
        wasVisible = isVisible;
        if (isVisible) Event.Send(Types.BecameVisible, Object.Name);
        (isVisible ? BecameVisibleAction : BecameInvisibleAction)?.Invoke(this);
    }

    protected override void OnDestroyed() => Leave();

    private static CombatSide Opposite(CombatSide side) => side == CombatSide.Player ? CombatSide.Enemy : CombatSide.Player;

    private void Place(float x)
    {
        ShownPosition = x;
        var shown = ModifyPositionX(x);
        Transform.Position = Transform.Position with { X = shown, Y = ModifyPositionY(shown) };
    }

    private void Blend() => Object.GetOrAdd<DrawGroup>().Alpha = Presence * Clarity;

    private void StartReactors()
    {
        reactors.Clear();
        Object.AllInChildren(reactors, includeInactive: true);
        foreach (var reactor in reactors) reactor.Init(HealthInPercentage(), this, Context!.Effects);
    }

    private void TellReactors()
    {
        knownHealth = Health;
        foreach (var reactor in reactors) reactor.ValueChanged(HealthInPercentage());
    }

    private void Leave()
    {
        Context?.Effects.OnGone(this);
        (Context, OnVisualDamaged, OnVisualHit) = (null, null, null);
    }

    private void Face(CombatSide side)
    {
        var width = MathF.Abs(Transform.LocalScale.X);
        Transform.SetScaleX(side == CombatSide.Enemy ? -width : width);
    }
}
