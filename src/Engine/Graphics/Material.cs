using System.Collections.Concurrent;
using System.Globalization;

namespace Ostrel.Engine.Graphics;

/// <summary>
/// How a renderer colours its picture. One object may serve many renderers; a copy has parameters of its own.
/// Written as its name, with parameters in brackets: "Grey", "Tint(_EffectAmount 1)".
/// </summary>
public sealed class Material
{
    private Vector4 values;

    private Material(string name, Shader shader, Vector4 values = default)
    {
        Name = name;
        Shader = shader;
        this.values = values;
    }

    public static Material Plain { get; } = new("Plain", Shader.Plain);

    /// <summary>Without colour: what is switched off or not owned yet.</summary>
    public static Material Grey { get; } = new("Grey", Shader.Grey, Vector4.UnitX);

    /// <summary>Adds its light to what is behind it.</summary>
    public static Material Add { get; } = new("Add", Shader.Plain) { Adds = true };

    internal static Material Blur { get; } = new("Blur", Shader.Blur);

    internal static Material Text { get; } = new("Text", Shader.Text);

    private static readonly ConcurrentDictionary<string, Material> Shared = new(StringComparer.OrdinalIgnoreCase)
    {
        ["Plain"] = Plain,
        ["Grey"] = Grey,
        ["Tint"] = new("Tint", Shader.Tint, Vector4.UnitX + Vector4.UnitY + Vector4.UnitZ),
        ["Shine"] = new("Shine", Shader.Shine, new Vector4(-1, 0.12f, 0, 0)),
        ["Add"] = Add,
    };

    public string Name { get; }

    internal Shader Shader { get; }

    internal ref readonly Vector4 Values => ref values;

    internal bool Adds { get; private init; }

    /// <summary>A parameter of its shader: "_EffectAmount", "_RMod", "_GMod", "_BMod", "_ShineLocation", "_ShineWidth".</summary>
    public float this[string parameter]
    {
        get => Shader.Find(parameter) is >= 0 and var at ? values[at] : 0;
        set
        {
            if (Shader.Find(parameter) is >= 0 and var at) values[at] = value;
        }
    }

    /// <summary>The shared material of that name; null when there is none.</summary>
    public static Material? Find(string name) => Shared.GetValueOrDefault(name);

    /// <summary>Makes a material known under another name of the game's own.</summary>
    public static Material Share(string name, Material like) => Shared[name] = like.Copy(name);

    public static Material Parse(string text, IFormatProvider? culture = null)
    {
        var open = text.IndexOf('(');
        var name = open < 0 ? text : text[..open];
        var found = Find(name) ?? throw new FormatException($"one of {string.Join(", ", Shared.Keys.Order())}");
        if (open < 0) return found;
        var own = found.Copy(name);
        foreach (var part in text[(open + 1)..].TrimEnd(')').Split(','))
        {
            if (part.Split(' ', StringSplitOptions.RemoveEmptyEntries) is not [var parameter, var value] || own.Shader.Find(parameter) < 0)
            {
                throw new FormatException($"parameters of {name} with their values");
            }

            own[parameter] = float.Parse(value, culture ?? CultureInfo.InvariantCulture);
        }

        return own;
    }

    public Material Copy(string? name = null) => new(name ?? Name, Shader, values) { Adds = Adds };

    public override string ToString() => Name;
}
