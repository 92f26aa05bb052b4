/*
 * Checks how AsyncResourceFactory brings sprites, portraits and figures to the scene. The
 * constructor writes a few small SVG files to a temporary folder and puts the resource manager,
 * the factory and an Image on a test stage. Requests are answered through callbacks while the
 * stage steps, so the tests ask first, then call Step, then look at the collected answers.
 */
using Ostrel.Engine.Audio;
using Ostrel.Engine.Templates;
using Ostrel.Frame.Resources;
using Ostrel.Game.Battle.Figures;

namespace Ostrel.Game.Tests.Resources;

public sealed class AsyncResourceFactoryTests : IDisposable
{
    private readonly TestFolder folder = new();
    private readonly Stage stage = TestStage.Create();
    /// <summary>
    /// With fading on, an image may need several frames to reach its full opacity, so the test of
    /// the alpha steps on before it compares.
    /// </summary>
    private readonly Experimentation flags = new() { Data = new() { [Experimentation.SpritesFade] = true } };
    private readonly SoundLibrary sounds;
    private readonly AsyncResourceFactory factory;
    private readonly Image image;

    public AsyncResourceFactoryTests()
    {
        foreach (var name in new[] { "Knight1_1", "Knight1_4", "Freeze1_1", "Placeholder1_square" })
        {
            var file = Path.Combine(folder, "Sprites", "CardPortraits", $"img_{name}.svg");
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            File.WriteAllText(file, "<svg viewBox=\"0 0 10 10\"/>");
        }

        var content = ContentFolder.OfProgram;
        sounds = new SoundLibrary(content, folder, stage.Log, silent: true);
        var templates = new TemplateLibrary(stage, content.Open, Features.Code);
        // Templates can refer to sounds, so the library is told how to read an AudioClip before
        // the resource manager gets to use it.
        templates.Read<AudioClip>(sounds.Load);
        var resources = new ResourceManager(templates, content, folder);
        new SceneObject(stage, "Resources").Add(resources);
        factory = new SceneObject(stage, "Factory").Add<AsyncResourceFactory>();
        factory.Init(resources, flags);
        image = new SceneObject(stage, "Image", isRect: true).Add<Image>();
    }

    public void Dispose()
    {
        sounds.Dispose();
        folder.Dispose();
    }

    /// <summary>
    /// Knight1 has the portraits 1 and 4: three stars show 4, and seven, for which there is no
    /// file, show 1. Freeze1 has only 1 and shows it for four stars. An id without portraits gets
    /// the placeholder when a square picture is wanted and null otherwise.
    /// </summary>
    [Theory]
    [InlineData("Knight1", 3, false, "img_Knight1_4")]
    [InlineData("Knight1", 7, false, "img_Knight1_1")]
    [InlineData("Freeze1", 4, false, "img_Freeze1_1")]
    [InlineData("Nobody1", 2, true, "img_Placeholder1_square")]
    [InlineData("Nobody1", 2, false, null)]
    public void A_card_shows_the_portrait_of_its_stars_or_the_next_there_is(string id, int stars, bool squared, string? portrait)
    {
        stage.Painter.UseContent(new ContentFolder(folder));
        var answers = new List<string?>();
        factory.StartTask(factory.Ui.GetCardPortrait(id, stars, sprite => answers.Add(sprite?.Name), image, squared));
        // The image is hidden from the request until the sprite arrives, and stays hidden when the
        // answer is null.
        Assert.False(image.Enabled);
        stage.Step();
        Assert.Equal([portrait], answers);
        Assert.Equal(portrait is not null, image.Enabled);
    }

    [Fact]
    public void Sprites_are_answered_in_order_and_a_bad_listener_holds_nobody_up()
    {
        stage.Painter.UseContent(new ContentFolder(folder));
        var answers = new List<string>();
        factory.LoadSprite("Sprites/CardPortraits/img_Knight1_1", sprite => answers.Add(sprite!.Name));
        // This listener throws whatever it is given: a null fails at Name, a sprite at
        // Assert.Fail. The request after it must still be answered.
        factory.LoadSprite("Sprites/CardPortraits/missing", static sprite => Assert.Fail(sprite!.Name));
        factory.Ui.GetItemIcon("missing", sprite => answers.Add(sprite?.Name ?? "none"), image);
        Assert.Empty(answers);
        Assert.False(image.Enabled);
        for (var i = 0; i < 15; i++) stage.Step();
        Assert.Equal(["img_Knight1_1", "none"], answers);

        image.Color = image.Color.WithAlpha(0.8f);
        factory.EnableImageRenderer(image, true);
        stage.Step();
        // The second call comes one frame after the first, when a fade may still be under way. The
        // image must end at its own alpha of 0.8, not at a value caught in between.
        factory.EnableImageRenderer(image, true);
        for (var i = 0; i < 15; i++) stage.Step();
        Assert.Equal(0.8f, image.Color.A, 3);
    }

    [Theory]
    [InlineData("Archer1")]
    [InlineData("NobodyKnows1")]
    public void Cards_have_figures_for_the_menus(string id)
    {
        SceneObject? figure = null;
        // An id such as NobodyKnows1 must also yield a figure that bears its name and has a
        // prototype to draw.
        factory.StartTask(factory.CreateUnit(new UnitDefinition { PrototypeId = id }, 1, made => figure = made));
        stage.Step();
        Assert.Equal(id, figure?.Name);
        Assert.NotNull(figure!.Get<Visual>()!.Prototype);
    }
}
