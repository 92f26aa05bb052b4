using Ostrel.Engine.Audio;
using Ostrel.Engine.Templates;

namespace Ostrel.Game.Battle.Figures.Prototypes;

/// <summary>How a card, an avatar, a spell or a projectile looks and sounds in battle. Read from its template, never from a copy.</summary>
public sealed class Prototype : Component
{
    /// <summary>Chooses among the points of a figure: "attack_Gold" before "attack". Empty: none.</summary>
    public string VisualPreset { get; set; } = "";

    public List<CustomData> CustomDatas { get; set; } = [];

    public List<StarsVisual> Stars { get; set; } = [];

    /// <summary>One of each list is heard, chosen anew each time.</summary>
    public List<AudioClip> AttackSfx { get; set; } = [];

    public List<AudioClip> ImpactSfx { get; set; } = [];

    public List<AudioClip> DeathSfx { get; set; } = [];

    public List<AudioClip> SummonSfx { get; set; } = [];

    /// <summary>What it shoots; null: an arrow.</summary>
    public Template? Projectile { get; set; }

    public Template? AttackEffect { get; set; }

    public Template? ImpactEffect { get; set; }

    public Template? SummonEffect { get; set; }

    public Template? AbilityEffect { get; set; }

    public float WalkSpeedMultiplier { get; set; } = 1;

    public List<StateEffect> StateEffects { get; set; } = [];

    /// <summary>The name of its file.</summary>
    public string Id => Object.Name;

    /// <summary>All that is heard of it.</summary>
    public IEnumerable<AudioClip> Sounds => [.. AttackSfx, .. ImpactSfx, .. DeathSfx, .. SummonSfx];

    /// <summary>The first entry of that key.</summary>
    public CustomData? GetCustomData(string key) => CustomDatas.Find(data => data.Key == key);

    /// <summary>The look at so many stars, or the first there is.</summary>
    public Template? GetBattleVisual(int stars) =>
        (Stars.Find(look => look.Stars == stars && look.BattleVisual is not null) ?? Stars.Find(static look => look.BattleVisual is not null))?.BattleVisual;
}

public sealed record CustomData(string Key, string Value);

public sealed record StarsVisual(int Stars, Template? BattleVisual);

/// <summary>Shown at a point of the figure as long as its animator is in that state.</summary>
public sealed record StateEffect(string State, string TransformName, Template EffectTemplate);
