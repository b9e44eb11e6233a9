using Trillium.Engine;

namespace Trillium.Tests;

/// <summary>Tests which animations need the full frame rate.</summary>
public sealed class FrameRateTests
{
    readonly Game game = new();
    readonly InputSimulator input;
    readonly Box box;

    public FrameRateTests()
    {
        input = new(game);
        box = game.Root.Add(new Canvas()).Add(new Box());
    }

    [Fact]
    public void Only_finite_animations_need_the_full_frame_rate()
    {
        box.MoveXTo(100, 1).Forever().PingPong();
        box.Scope.After(0.5f, () => box.FadeTo(0, 1));
        input.Wait(0.4f);
        Assert.False(game.IsBusy);
        input.Wait(0.3f);
        Assert.True(game.IsBusy);
        input.Wait(1);
        Assert.False(game.IsBusy);
    }

    [Fact]
    public void Animation_has_the_full_frame_rate_even_long_after_the_last_tap()
    {
        box.MoveXTo(100, 1);
        input.Wait(0.5f);
        Assert.Equal(0, GetMinFrameTime());
        input.Wait(1);
        Assert.InRange(GetMinFrameTime(), 0.02, 0.05);

        double GetMinFrameTime() => WindowLoop.GetMinFrameSeconds(game, isActive: false, isFocused: true, isStill: false);
    }

    [Fact]
    public void Particle_burst_needs_the_full_frame_rate_but_continuous_particles_do_not()
    {
        box.Add(new Particles(new Emitter("effects/mote") { PerSecond = 5 }));
        input.Wait(1);
        Assert.False(game.IsBusy);
        box.Add(new Particles(new Emitter("effects/sparkle") { Burst = 5, Lifetime = 0.5f }));
        input.Wait(0.4f);
        Assert.True(game.IsBusy);
        input.Wait(0.3f);
        Assert.False(game.IsBusy);
    }

    [Fact]
    public void Particles_on_the_ground_stay_without_needing_the_full_frame_rate()
    {
        var petals = box.Add(new Particles(new Emitter("effects/petal") { Burst = 5, Acceleration = new(0, 400), Ground = (100, 200) }));
        input.Wait(0.5f);
        Assert.True(game.IsBusy);
        input.Wait(5);
        Assert.False(game.IsBusy);
        Assert.True(petals.IsAlive);
    }

    [Fact]
    public void Animations_of_a_suspended_game_do_not_need_the_full_frame_rate()
    {
        box.MoveXTo(100, 1);
        input.Wait();
        game.Suspend();
        Assert.False(game.IsBusy);
    }
}
