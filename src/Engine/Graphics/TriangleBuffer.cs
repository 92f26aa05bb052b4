using System.Runtime.InteropServices;
using Ostrel.Engine.Graphics.Text;
using Raylib_cs;
using static Ostrel.Engine.Graphics.Batcher;

namespace Ostrel.Engine.Graphics;

/// <summary>The triangles of a frame in the graphics card's own memory, and how they are drawn from there.</summary>
internal sealed unsafe class TriangleBuffer
{
    private uint buffer;
    private uint layout;
    private int size;

    /// <summary>Takes a frame over and gets ready to draw it.</summary>
    /// <param name="vertices">With room for more, so that a frame that is a little larger finds room, too.</param>
    /// <param name="count">How many of them belong to the frame.</param>
    public void Begin(Vertex[] vertices, int count)
    {
        if (layout == 0)
        {
            layout = Rlgl.LoadVertexArray();
            var styles = TextStyle.ForShader();
            Shader.Text.SetUniform("styles", styles, ShaderUniformDataType.Vec4, styles.Length / 4);
        }

        Rlgl.EnableVertexArray(layout);
        if (count * sizeof(Vertex) > size) MakeRoom(vertices.Length * sizeof(Vertex));
        fixed (Vertex* data = vertices) Rlgl.UpdateVertexBuffer(buffer, data, count * sizeof(Vertex), 0);
        Rlgl.ActiveTextureSlot(0);
    }

    public void Draw(Pass pass)
    {
        if (pass.Runs.Count == 0) return;
        pass.Target?.Begin();
        var last = new Run { Blend = Blend.Over };
        foreach (ref readonly var run in CollectionsMarshal.AsSpan(pass.Runs))
        {
            if (run.Cut != last.Cut) Scissor(run.Cut);
            if (run.Blend != last.Blend)
            {
                Set(run.Blend);
                (last.Shader, last.Texture) = (null, 0);
            }

            if (run.Shader != last.Shader) Rlgl.EnableShader(run.Shader!.Program);
            if (run.Texture != last.Texture) Rlgl.EnableTexture(run.Texture);
            Rlgl.DrawVertexArray(run.First, run.Count);
            last = run;
        }

        if (last.Cut is not null) Scissor(null);
        if (last.Blend != Blend.Over) Set(Blend.Over);
        pass.Target?.End();
    }

    /// <summary>Leaves nothing of it in the way of others who draw.</summary>
    public static void End()
    {
        Rlgl.DisableVertexArray();
        Rlgl.DisableTexture();
        Rlgl.DisableShader();
    }

    private void MakeRoom(int bytes)
    {
        if (buffer != 0) Rlgl.UnloadVertexBuffer(buffer);
        size = bytes;
        buffer = Rlgl.LoadVertexBuffer(null, size, true);
        Attribute(0, 2, nameof(Vertex.Position));
        Attribute(1, 2, nameof(Vertex.Uv));
        Attribute(2, 4, nameof(Vertex.Color), isBytes: true);
        Attribute(3, 2, nameof(Vertex.Place));
        Attribute(4, 4, nameof(Vertex.Values));

        static void Attribute(uint index, int size, string field, bool isBytes = false)
        {
            var offset = (int)Marshal.OffsetOf<Vertex>(field);
            Rlgl.SetVertexAttribute(index, size, isBytes ? Rlgl.UNSIGNED_BYTE : Rlgl.FLOAT, isBytes, sizeof(Vertex), offset);
            Rlgl.EnableVertexAttribute(index);
        }
    }

    private void Set(Blend blend)
    {
        var (source, target) = blend switch
        {
            Blend.Replace => (Rlgl.ONE, Rlgl.ZERO),
            Blend.Mask => (Rlgl.ZERO, Rlgl.SRC_ALPHA),
            _ => (Rlgl.ONE, Rlgl.ONE_MINUS_SRC_ALPHA),
        };
        Rlgl.SetBlendFactors(source, target, Rlgl.FUNC_ADD);
        Rlgl.SetBlendMode(BlendMode.Custom);

        // The library draws its own empty batch at this point, and leaves no buffer, shader or texture in place.
        Rlgl.EnableVertexArray(layout);
    }

    private static void Scissor(Box? cut)
    {
        if (cut is not { } box)
        {
            Rlgl.DisableScissorTest();
            return;
        }

        var (low, high) = (Vector2.Round(box.Min), Vector2.Round(box.Max));
        Rlgl.EnableScissorTest();
        Rlgl.Scissor((int)low.X, (int)low.Y, (int)MathF.Max(0, high.X - low.X), (int)MathF.Max(0, high.Y - low.Y));
    }
}
