/*
 * Compares a frame of the engine with the same quads drawn by bare Raylib calls. OpenBattle builds
 * a battle scene, draws frames until the painter has settled, and copies the quads of the last
 * batch into a list. BareLibrary replays that list as the baseline, while Engine draws the whole
 * scene through the window. Both share the window that the setup opened and the cleanup closes.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;
using BenchmarkDotNet.Engines;
using Ostrel.Engine;
using Ostrel.Engine.Animation;
using Ostrel.Engine.Animation.Rigs;
using Ostrel.Engine.Graphics;
using Ostrel.Engine.Graphics.Scenery;
using Ostrel.Engine.Scenes;
using Ostrel.Tools.Gallery;
using Raylib_cs;

namespace Ostrel.Bench;

/// <summary>
/// A full battle on the screen: 60 moving characters, five layers and the battle display. It may take at most 1.3 times as
/// long as the bare library needs for the same quads, at most 16.7 ms with LIBGL_ALWAYS_SOFTWARE=1 on an idle machine,
/// and must not allocate. Needs a display: xvfb-run -a -s "-screen 0 1280x720x24" on a machine without one.
/// </summary>
[MemoryDiagnoser]
[SimpleJob(RunStrategy.Throughput, launchCount: 1, warmupCount: 3, iterationCount: 10)]
public class DrawingFrames : IDisposable
{
    private static readonly string[] Cast = ["Peasant1", "Knight1", "Archer1", "Orc1", "Blacksmith1", "Rust1", "Canoneer1", "Mage1"];
    private static readonly string[] Doings = ["Move", "Attack", "Idle", "Cast", "Dazed"];

    private readonly List<Quad> quads = [];
    private NativeWindow window = null!;

    [GlobalSetup]
    public void OpenBattle()
    {
        var stage = new Stage(new Silence());
        window = new NativeWindow(stage, "bench", NativeWindow.UsualSize) { IsPaced = false };
        Build(stage);
        // Draws at least 30 frames, and more for as long as the painter is busy. The quads are
        // taken from the batch afterwards, so stopping early could leave some out of the baseline.
        for (var i = 0; i < 30 || stage.Painter.IsBusy; i++) window.Frame();
        Remember(stage.Painter.Batch);
    }

    [GlobalCleanup]
    public void Dispose()
    {
        // The window is still null if the setup failed before it was made.
        window?.Dispose();
        GC.SuppressFinalize(this);
    }

    [Benchmark(Baseline = true)]
    public void BareLibrary()
    {
        Raylib.BeginDrawing();
        Raylib.BeginBlendMode(BlendMode.AlphaPremultiply);
        foreach (var quad in quads)
        {
            Rlgl.SetTexture(quad.Texture);
            Rlgl.Begin(DrawMode.Quads);
            // The colour is packed with red in the lowest byte: 0xFF000080 gives red 128, green 0,
            // blue 0 and alpha 255.
            Rlgl.Color4ub((byte)quad.Color, (byte)(quad.Color >> 8), (byte)(quad.Color >> 16), (byte)(quad.Color >> 24));
            Corner(quad.LowLeft, quad.Uv0);
            Corner(quad.LowRight, quad.Uv1);
            Corner(quad.HighRight, quad.Uv2);
            Corner(quad.HighLeft, quad.Uv3);
            Rlgl.End();
        }

        Raylib.EndBlendMode();
        Raylib.EndDrawing();

        static void Corner(Vector2 place, Vector2 uv)
        {
            Rlgl.TexCoord2f(uv.X, uv.Y);
            Rlgl.Vertex2f(place.X, place.Y);
        }
    }

    [Benchmark]
    public void Engine() => window.Frame();

    private static void Build(Stage stage)
    {
        new Gallery(ContentFolder.OfProgram, stage.Log).Open(stage, "Prefabs/Ui/UiScene/UiSceneGame");
        var world = stage.Find("World")!;
        new SceneObject(stage, "place", world).Add(new Landscape { File = "Sprites/Battle/Bg/forest/forest.layers" });
        for (var i = 0; i < 60; i++)
        {
            // Four rows of 15: unit 37 gets row 2 and column 7, and so stands at x 0.05 and y
            // -1.65. Columns 8 to 14 are mirrored by a negative scale, so that the two halves face
            // opposite ways.
            var (row, column) = (i / 15, i % 15);
            var unit = new SceneObject(stage, "unit", world);
            unit.Transform.LocalPosition = new Vector3(-5.9f + column * 0.85f, -1.35f - row * 0.15f, 0);
            unit.Transform.LocalScale = new Vector3(column > 7 ? -0.42f : 0.42f, 0.42f, 1);
            // Steps of five through eight names meet all of them within eight neighbours, as 5 and
            // 8 share no divisor. Unit 37 in row 2 gets (185 + 2) % 8 = 3, which is Orc1.
            unit.Add(new RigRenderer { Rig = stage.Painter.Animations.LoadRig($"Rigs/{Cast[(i * 5 + row) % Cast.Length]}"), SortingOrder = row * 50 });
            unit.Add(new Animator
            {
                StartState = Doings[i % Doings.Length],
                StartsAnywhere = true,
                Controller = stage.Painter.Animations.LoadController("Animations/Units"),
            });
        }
    }

    private void Remember(Batcher batch)
    {
        var vertices = batch.Vertices;
        foreach (var run in batch.ScreenRuns)
        {
            // Each quad lies in the batch as two triangles of six vertices, and its four corners
            // are the vertices 0, 1, 2 and 5.
            for (var i = run.First; i < run.First + run.Count; i += 6)
            {
                var (a, b, c, d) = (vertices[i], vertices[i + 1], vertices[i + 2], vertices[i + 5]);
                // The cross product of two edges is negative when the corners run clockwise, as in
                // a mirrored unit. Raylib culls such faces by default, so the corners are swapped
                // in pairs: (1,0), (0,0), (0,1), (1,1) becomes (0,0), (1,0), (1,1), (0,1).
                var isMirrored = (b.Position.X - a.Position.X) * (c.Position.Y - a.Position.Y) < (b.Position.Y - a.Position.Y) * (c.Position.X - a.Position.X);
                if (isMirrored) (a, b, c, d) = (b, a, d, c);
                quads.Add(new Quad(run.Texture, a.Color, At(a), a.Uv, At(b), b.Uv, At(c), c.Uv, At(d), d.Uv));
            }
        }

        // Turns clip space, from -1 to 1 with y upwards, into pixels of a 1280 by 720 screen with
        // y downwards: (-1, 1) becomes (0, 0), and (0, 0) becomes (640, 360).
        Vector2 At(Batcher.Vertex corner) => new((corner.Position.X + 1) * 640, (1 - corner.Position.Y) * 360);
    }

    private readonly record struct Quad(uint Texture, uint Color, Vector2 LowLeft, Vector2 Uv0, Vector2 LowRight, Vector2 Uv1, Vector2 HighRight, Vector2 Uv2, Vector2 HighLeft, Vector2 Uv3);
}
