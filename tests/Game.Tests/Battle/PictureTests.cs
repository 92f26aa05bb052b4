/*
 * Checks how pictures are chosen, animated, blurred and captured. The swapper and the animation
 * test change a component and step the stage, because the change shows only then; the blur and
 * capture tests call Utils directly and look at the pixels or the scene afterwards. The stage is
 * new for a test, as xUnit makes a new instance of the class.
 */
using Ostrel.Engine.Animation;
using Ostrel.Game.Battle.Figures;
using SkiaSharp;

namespace Ostrel.Game.Tests.Battle;

public class PictureTests
{
    private readonly Stage stage = TestStage.Create();

    [Fact]
    public void A_swapper_shows_the_sprite_of_its_whole_number_and_hides_for_an_empty_place()
    {
        var (open, closed) = (stage.Painter.Sprites.Load("Sprites/Ui/i-star"), stage.Painter.Sprites.Load("Sprites/Ui/i-lock"));
        var eyes = new SceneObject(stage, "eyes");
        var renderer = eyes.Add<SpriteRenderer>();
        var swapper = (SpriteSwapper)eyes.Add(new SpriteSwapper { Sprites = [open, closed, null], DefaultSpriteIndex = 1 });
        // The default index 1 already counts when the component is added, before the first step.
        Assert.Same(closed, renderer.Sprite);
        // The fraction is cut towards zero, so -0.5 still means 0 and 1.9 means 1. The empty place
        // 2, as well as 3 and -1 outside the list, hide the renderer, and the last case proves
        // that it comes back.
        foreach (var (index, expected, isShown) in new (float, Sprite?, bool)[]
            { (-0.5f, open, true), (1.9f, closed, true), (2, null, false), (3, null, false), (-1, null, false), (0, open, true) })
        {
            swapper.SpriteIndex = index;
            stage.Step();
            Assert.Equal((expected, isShown), (renderer.Sprite, renderer.Enabled));
        }

        swapper.RestoreOriginalSprite();
        stage.Step();
        Assert.Same(closed, renderer.Sprite);
        // The sprite on show comes first and is not repeated from the swapper's list, and the
        // empty place is left out.
        Assert.Equal([closed!, open!], Utils.GetSpritesIn(eyes));
    }

    [Fact]
    public void Decorations_move_at_their_own_pace()
    {
        var banner = new SceneObject(stage, "banner");
        var animator = (Animator)banner.Add(new Animator { Controller = stage.Painter.Animations.LoadController("Animations/Units") });
        var randomizer = (AnimationRandomizer)banner.Add(new AnimationRandomizer { Randomized = banner, SpeedUp = 1.5f });
        stage.Step();
        Assert.Equal(1.5f, animator.Speed);
        (randomizer.Variation, randomizer.Interval) = (1, 0.01f);
        // An interval of 0.01 s is shorter than a frame of 1/60 s, so one step is enough to draw a
        // new speed.
        stage.Step();
        Assert.InRange(animator.Speed, 0, 1);
    }

    [Fact]
    public void Blur_spreads_along_one_axis_and_keeps_even_areas()
    {
        using var picture = Utils.MakeTexture2D(5, 3, new Color(0, 0, 0));
        picture.SetPixel(2, 1, SKColors.White);
        // Column 1 takes 1, 2 and 1 again, so white is one of three: 85. Column 2 takes 2, 3, 2,
        // 1, two of four: 127. Column 3 takes 3, 4, 3, 2, one of four: 63.
        using var blurred = Utils.BlurImage(picture, 2, horizontal: true);

        // A pixel counts itself twice; the first column never counts backwards.
        Assert.Equal([0, 85, 127, 63, 0], Enumerable.Range(0, 5).Select(x => (int)blurred.GetPixel(x, 1).Red));
        Assert.Equal(0, blurred.GetPixel(2, 0).Red);
        using var small = Utils.FastBlur(picture, 3, 2, 2, 2);
        Assert.Equal((2, 2, 255), (small.Width, small.Height, small.GetPixel(0, 0).Alpha));
    }

    [Fact]
    public void Capturing_an_object_leaves_its_layers_and_the_scene_as_they_were()
    {
        // Parent and child start on different layers, so giving both the same one back would be
        // noticed.
        var unit = new SceneObject(stage, "unit") { Layer = ObjectLayers.UI };
        _ = new SceneObject(stage, "hat", unit);
        using var picture = Utils.RenderToTexture(unit);
        Assert.Equal((1280, 720), (picture.Width, picture.Height));
        Assert.Equal((ObjectLayers.UI, ObjectLayers.Default), (unit.Layer, unit.Children[0].Layer));
        Assert.Null(stage.Find("Ren2TextCamera"));
    }
}
