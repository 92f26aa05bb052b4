/*
 * Checks the life of a particle system by stepping a stage by hand, 0.1 seconds at a time, and
 * reading its living particles and IsPlaying. One test follows a burst until it dies out, then
 * switches its object off and on to get another; the other stops a steady stream. Neither opens a
 * window.
 */
using System.Numerics;
using Ostrel.Engine.Graphics.Effects;
using Ostrel.Engine.Scenes;

namespace Ostrel.Engine.Tests.Graphics;

public class ParticleTests
{
    private readonly Stage stage = new(new ListLog());

    [Fact]
    public void A_burst_flies_ends_and_starts_anew_with_its_object()
    {
        var spark = new SceneObject(stage, "spark");
        var particles = (ParticleSystem)spark.Add(new ParticleSystem
        {
            Burst = 5, Rate = 0, Loop = false, Duration = 0.1f, Life = 0.5f, Speed = 2, Direction = 0, Spread = 0, Gravity = new Vector2(0, -1),
        });
        stage.Step(0.1f);
        Assert.Equal((5, true), (particles.Particles.Length, particles.IsPlaying));
        for (var i = 0; i < 3; i++) stage.Step(0.1f);
        // Four steps of 0.1 at speed 2 make 0.8, so the step that throws the burst already moves
        // it.
        Assert.Equal(0.8f, particles.Particles[0].Place.X, 0.01f);
        Assert.True(particles.Particles[0].Place.Y < 0);
        for (var i = 0; i < 3; i++) stage.Step(0.1f);
        Assert.False(particles.IsPlaying);

        spark.ActiveSelf = false;
        spark.ActiveSelf = true;
        stage.Step(0.1f);
        Assert.Equal(5, particles.Particles.Length);
    }

    [Fact]
    public void Stopped_it_throws_no_more_and_lets_the_living_finish()
    {
        var particles = (ParticleSystem)new SceneObject(stage, "smoke").Add(new ParticleSystem { Rate = 100, Life = 0.3f });
        for (var i = 0; i < 10; i++) stage.Step(0.1f);
        // At 100 a second and 0.3 seconds of life, about 30 live at once.
        Assert.InRange(particles.Particles.Length, 19, 31);
        particles.Stop();
        stage.Step(0.1f);
        Assert.True(particles.IsPlaying);
        for (var i = 0; i < 3; i++) stage.Step(0.1f);
        Assert.False(particles.IsPlaying);
    }
}
