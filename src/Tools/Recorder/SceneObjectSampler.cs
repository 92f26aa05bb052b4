/*
 * Films a figure: Run finds its drawing by name, sets it before a camera that draws into a
 * texture, and plays the states of its controller in turn. An AnimationSampler puts the pictures
 * of each chosen state into a folder of that state, and its callback hands the folder to the
 * converter if --convert was given. The result is 1 when the figure is unknown or a conversion
 * failed, otherwise 0.
 */
using Ostrel.Engine.Animation;
using Ostrel.Engine.Animation.Rigs;

namespace Ostrel.Tools.Recorder;

/// <summary>Records every movement of a figure.</summary>
public static class SceneObjectSampler
{
    public static int Run(ContentFolder content, ToolOptions asked)
    {
        var (wanted, outputDirectory) = (asked.Given[0], asked.Given[1]);
        // The name must be the whole last part of a rig's path, in upper or lower case; rigs under
        // a Kit folder are passed over.
        if (FindFigure(content, wanted) is not { } figure)
        {
            Console.Error.WriteLine($"there is no figure \"{wanted}\"");
            return 1;
        }

        var (framerate, size) = (asked.Number("--every", 40), asked.Number("--size", 600));
        var format = Enum.GetValues<ImageFormat>().FirstOrDefault(format => asked.Has($"--{format}".ToLowerInvariant()));
        var filters = asked.Find("--clips")?.Split(',') ?? [];
        var stage = new Stage(new GameLog());
        if (content != stage.Painter.Content) stage.Painter.UseContent(content);
        using var window = new NativeWindow(stage, $"Ostrel: {wanted}", (size, size));
        var camera = (Camera)new SceneObject(stage, "camera").Add(new Camera { Target = new RenderTexture(size, size) });
        var animator = Place(stage, figure);

        // Swords swing far, and the fallen lie beside their place.
        var height = animator.Get<RigRenderer>()!.Area.Size.Y;
        // A figure 2 high is seen from -0.9 to 2.7: 1.8 up and down from a centre at 0.9.
        camera.HalfHeight = height * 0.9f;
        camera.Transform.LocalPosition = new Vector3(0, height * 0.45f, 0);
        var name = Path.GetFileName(figure);
        var (converter, result) = (asked.Find("--convert") is { } command ? new ImageMagickConverter(command) : null, 0);
        // Without a converter the comparison is null == false, which does not hold, so the result
        // stays 0. A failure is remembered, but the other states are still recorded.
        var sampler = new AnimationSampler(camera, framerate, format, deleteImages: asked.Has("--moving"), folder =>
        {
            if (converter?.Convert(folder, $"{name}_{Path.GetFileName(folder)}", outputDirectory) == false) result = 1;
        });
        // One frame is drawn before IsBusy is first asked, and no picture is taken until the
        // painter has finished its work.
        do window.Frame();
        while (stage.Painter.IsBusy);

        foreach (var state in animator.Controller!.StateNames)
        {
            animator.Play(state);
            // Play must come first, as the clip looked at here is that of the state just started.
            if (animator.Clip is not { } clip || !MatchesFilter(state, filters)) continue;
            var count = sampler.Sample(animator, clip, Path.Combine(outputDirectory, name, state));
            Console.WriteLine($"{name} {state}: {count} pictures");
        }

        return result;
    }

    /// <summary>
    /// No filters let everything through; otherwise one match is enough, so "walk,att" takes
    /// "Attack".
    /// </summary>
    private static bool MatchesFilter(string clip, string[] filters) =>
        filters.Length == 0 || Array.Exists(filters, filter => clip.Contains(filter, StringComparison.OrdinalIgnoreCase));

    /// <summary>The drawing of that name.</summary>
    private static string? FindFigure(ContentFolder content, string name) => content.List("Rigs", ".svg")
        .Select(static file => file[..^".svg".Length])
        .FirstOrDefault(path => !path.Contains("/Kit/", StringComparison.Ordinal) && path.EndsWith("/" + name, StringComparison.OrdinalIgnoreCase));

    /// <summary>Nothing but the drawing and its movements.</summary>
    private static Animator Place(Stage stage, string figure)
    {
        var actor = new SceneObject(stage, Path.GetFileName(figure));
        var drawing = (RigRenderer)actor.Add(new RigRenderer { Rig = stage.Painter.Animations.LoadRig(figure) });
        drawing.SetOpacity("shadow", 0);
        var animator = actor.Add<Animator>();
        animator.Controller = stage.Painter.Animations.LoadController("Animations/Units");
        return animator;
    }
}
