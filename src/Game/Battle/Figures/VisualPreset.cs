namespace Ostrel.Game.Battle.Figures;

/// <summary>Switches all sprites below it to the look of one name.</summary>
public sealed class VisualPresetController : Component
{
    private List<VisualPreset> presetsComponents = [];

    /// <summary>The names that the group knows.</summary>
    public List<string> PresetTypes { get; set; } = [];

    /// <summary>Each sprite gets a copy of its own, which its look may colour.</summary>
    public Material Material { get; set; } = Material.Find("Tint")!;

    public void SetPreset(string preset)
    {
        foreach (var sprite in presetsComponents) sprite.SetPreset(preset, Material);
    }

    public void AddPreset(string preset) => PresetTypes.Add(preset);

    protected override void OnCreated() => presetsComponents = [.. Object.AllInChildren<VisualPreset>(includeInactive: true)];
}

/// <summary>One sprite of such a group: under a name it may have another picture, another colour, or be away. What the name does not tell stays.</summary>
public sealed class VisualPreset : Component
{
    public List<Version> Versions { get; set; } = [];

    /// <param name="preset">The name of the look.</param>
    /// <param name="material">None leaves the sprite its own.</param>
    public void SetPreset(string preset, Material? material = null)
    {
        var sprite = Get<SpriteRenderer>();
        if (material is not null) sprite?.Material = material.Copy();
        if (Versions.Find(version => version.Preset == preset) is not { } wanted) return;
        if (wanted.Sprite is not null) sprite?.Sprite = wanted.Sprite;
        if (wanted.Enabled is { } enabled) Object.ActiveSelf = enabled;
        if (wanted.Color is not { } color || sprite?.Material is not { } own || material is null) return;
        (own["_RMod"], own["_GMod"], own["_BMod"]) = (color.R, color.G, color.B);
    }

    public sealed record Version
    {
        public string Preset { get; set; } = "";

        public Sprite? Sprite { get; set; }

        public Color? Color { get; set; }

        public bool? Enabled { get; set; }
    }
}
