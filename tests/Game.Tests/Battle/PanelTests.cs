/*
 * Runs interface components on the stage of a TestUi and checks what they have done after a given
 * time. A test puts its scene objects together, adds the component and lets Run step the stage
 * frame by frame. xUnit makes a new instance of the class for a test, so the TestUi and its stage
 * are fresh, and Dispose takes them down afterwards.
 */
using Ostrel.Game.Battle.Figures;
using Ostrel.Game.Battle.Figures.Panels;

namespace Ostrel.Game.Tests.Battle;

/// <summary>
/// Classes of one xUnit collection do not run at the same time, which matters here because
/// resources come from the static Root.Instance.
/// </summary>
[Collection(TestGame.Collection)]
public sealed class PanelTests : IDisposable
{
    private readonly TestUi ui = new();

    private Stage Stage => ui.Stage;

    public void Dispose() => ui.Dispose();

    [Theory]
    [InlineData(400, 1)]
    [InlineData(66, 0.4f)]
    [InlineData(0, 1)]
    public void A_figure_stands_in_a_panel_as_large_as_there_is_room(float height, float share)
    {
        var panel = new SceneObject(Stage, "Panel", isRect: true);
        panel.Rect.Size = new Vector2(200, height);
        var sprite = panel.Add<UiSprite>();
        var figure = Make("Knight1");
        sprite.InsertSprite(figure, destroyVisual: true, order: 60);
        // A height of 66 gives 0.4 * 100 = 40, while a height of 0 leaves the full 100 instead of
        // shrinking the figure to nothing.
        Assert.Equal(share * 100, figure.Transform.LocalScale.Y, 0.01f);
        Assert.Equal((Vector3.Zero, ObjectLayers.UI, 60), (figure.Transform.LocalPosition, figure.Layer, figure.Get<Visual>()!.SortingOrder));
        Assert.DoesNotContain(figure.AllInChildren<Renderer>(), static part => part is { IsRunning: true, SortingOrder: < 0 });

        // Putting in the figure that is already there must neither destroy it, in spite of
        // destroyVisual, nor scale it a second time.
        sprite.InsertSprite(figure, destroyVisual: true, order: 60);
        Assert.Equal((false, share * 100), (figure.IsDestroyed, MathF.Round(figure.Transform.LocalScale.Y)));

        var next = Make("Archer1");
        sprite.InsertSprite(next, destroyVisual: true, order: 60);
        Assert.True(figure.IsDestroyed);

        SceneObject Make(string card) => Root.Instance.Res.Instantiate($"Prefabs/Battle/Units/Prototypes/{card}");
    }

    [Fact]
    public void Every_coin_arrives_once_and_is_gone()
    {
        var arrived = 0;
        var target = new SceneObject(Stage, "Counter");
        target.Transform.Position = new Vector3(8, 3, 0);
        var pool = new SceneObject(Stage, "Coins").Add<CustomParticlePool>();
        (pool.ParticleContainerTemplate, pool.ParticleTemplate) = (Template("Flying"), Template("Coin"));
        (pool.ParticleCount, pool.EmitDelay, pool.DestinationTransformName) = (5, 0.1f, "Counter");
        pool.OnParticleFinish = () => arrived++;
        pool.Emit(destroyAfterEmit: true);
        Run(0.3f);
        // With 0.1 s between coins, 0.3 s is enough for more than one to be on its way but for
        // none to arrive.
        Assert.Equal((0, true), (arrived, target.Children.Count > 1));
        // The counter lies about 8.54 from the origin, so a coin beyond 10 is not on the straight
        // line between the two.
        Assert.Contains(target.Children, static coin => coin.Transform.Position.Length() > 10);
        Run(1.5f);
        Assert.Equal((5, 0, true), (arrived, target.Children.Count, pool.IsDestroyed));

        Engine.Templates.Template Template(string name) => Root.Instance.Res.LoadTemplate($"Prefabs/Ui/Components/Particles/{name}")!;
    }

    [Fact]
    public void A_light_runs_over_a_full_bar_and_a_picture_shines_while_the_game_stands_still()
    {
        var bar = new SceneObject(Stage, "Bar", isRect: true);
        bar.Rect.Size = new Vector2(100, 20);
        var light = new SceneObject(Stage, "Light", bar, isRect: true);
        light.Rect.Size = new Vector2(20, 20);
        var glow = bar.Add(new FullEnergyGlow { Speed = 60 }) as FullEnergyGlow;
        glow!.ActivateGlow();
        Run(1);
        // One second at speed 60 moves the light by 60; the tolerance of 1.5 covers a frame more
        // or less, which is worth 1.
        Assert.Equal(60, light.Rect.AnchoredPosition.X, 1.5f);
        glow.StopGlow();
        Run(1);
        Assert.Equal(0, light.Rect.AnchoredPosition.X);

        var picture = new SceneObject(Stage, "Picture", isRect: true);
        picture.Add<Image>();
        // With the clock at 0 the shine can only advance if it does not depend on scaled time.
        Stage.Clock.Scale = 0;
        picture.Add(new UIShineEffect { Loop = false, ShineRepeats = 1 });
        Run(1);
        Assert.Equal(0.55f, picture.Get<Image>()!.Material!["_ShineLocation"], 0.1f);
        Run(1);
        Assert.Equal(-1, picture.Get<Image>()!.Material!["_ShineLocation"]);
        Stage.Clock.Scale = 1;
    }

    [Fact]
    public void A_league_is_introduced_for_as_long_as_its_clip_lasts()
    {
        var intro = new SceneObject(Stage, "Intro", isRect: true);
        intro.Add(new Engine.Animation.Animator { Controller = Stage.Painter.Animations.LoadController("Animations/LeagueIntro"), StartState = "Open" });
        intro.Add(new LeagueIntro());
        // The clip has to end between 0.4 and 0.8 s for both checks to hold.
        Run(0.4f);
        Assert.False(intro.IsDestroyed);
        Run(0.4f);
        Assert.True(intro.IsDestroyed);
    }

    private void Run(float seconds)
    {
        // Counts a step as 1/60 s. The margin of 0.001 keeps rounding in the sum from adding a
        // frame, so 0.3 s is 18 steps.
        for (var time = 0f; time < seconds - 0.001f; time += 1 / 60f) Stage.Step();
    }
}
