using System.Text;
using Raylib_cs;

namespace Ostrel.Engine.Graphics;

/// <summary>A small program that colours pixels, with up to four numbers that a material sets.</summary>
internal sealed unsafe class Shader(string name, params string[] parameters)
{
    public static readonly Shader Plain = new("plain");
    public static readonly Shader Grey = new("grey", "_EffectAmount");
    public static readonly Shader Tint = new("tint", "_RMod", "_GMod", "_BMod", "_EffectAmount");
    public static readonly Shader Shine = new("shine", "_ShineLocation", "_ShineWidth");
    public static readonly Shader Blur = new("blur");
    public static readonly Shader Text = new("text");

    private uint program;

    public uint Program => program == 0 ? program = Build() : program;

    /// <summary>The place of a parameter among the four numbers; -1 when it has none of that name.</summary>
    public int Find(string parameter) => Array.IndexOf(parameters, parameter);

    public void SetUniform(string uniform, ReadOnlySpan<float> values, ShaderUniformDataType type, int count)
    {
        Rlgl.EnableShader(Program);
        fixed (byte* text = Encoding.UTF8.GetBytes(uniform + '\0'))
        fixed (float* data = values)
        {
            Rlgl.SetUniform(Rlgl.GetLocationUniform(Program, (sbyte*)text), data, (int)type, count);
        }
    }

    /// <summary>A closed window took its programs with it.</summary>
    public static void ForgetAll()
    {
        foreach (var shader in (ReadOnlySpan<Shader>)[Plain, Grey, Tint, Shine, Blur, Text]) shader.program = 0;
    }

    private uint Build()
    {
        fixed (byte* vertex = Read("vertex"))
        fixed (byte* pixel = Read(name))
        {
            return Rlgl.LoadShaderCode((sbyte*)vertex, (sbyte*)pixel);
        }
    }

    private static byte[] Read(string name)
    {
        using var file = typeof(Shader).Assembly.GetManifestResourceStream($"{name}.glsl")!;
        var text = new byte[file.Length + 1];
        file.ReadExactly(text, 0, text.Length - 1);
        return text;
    }
}
