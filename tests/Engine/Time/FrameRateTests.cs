using Trillium.Engine;

namespace Trillium.Tests;

/// <summary>What asks for all frames that a screen can show, and what makes do with few.</summary>
public sealed class BusyTests
{
    readonly Game game = new();
    readonly Hand hand;
    readonly Box box;

    public BusyTests()
    {
        hand = new(game);
        box = game.Root.Add(new Canvas()).Add(new Box());
    }

    [Fact]
    public void Only_what_comes_to_an_end_keeps_the_game_busy()
    {
        box.MoveXTo(100, 1).Forever().ToAndFro();
        box.Scope.After(0.5f, () => box.FadeTo(0, 1));
        hand.Wait(0.4f);
        Assert.False(game.IsBusy);
        hand.Wait(0.3f);
        Assert.True(game.IsBusy);
        hand.Wait(1);
        Assert.False(game.IsBusy);
    }

    [Fact]
    public void A_flight_has_all_frames_also_when_the_last_tap_is_long_ago()
    {
        box.MoveXTo(100, 1);
        hand.Wait(0.5f);
        Assert.Equal(0, Pause());
        hand.Wait(1);
        Assert.InRange(Pause(), 0.02, 0.05);

        double Pause() => WindowLoop.ShortestFrame(game, isAwake: false, isFocused: true, isStill: false);
    }

    [Fact]
    public void A_burst_does_so_until_the_last_spark_is_gone_but_not_what_is_always_in_the_air()
    {
        box.Add(new Particles(new Emitter("effects/mote") { PerSecond = 5 }));
        hand.Wait(1);
        Assert.False(game.IsBusy);
        box.Add(new Particles(new Emitter("effects/sparkle") { Burst = 5, Life = 0.5f }));
        hand.Wait(0.4f);
        Assert.True(game.IsBusy);
        hand.Wait(0.3f);
        Assert.False(game.IsBusy);
    }

    [Fact]
    public void What_has_come_to_lie_on_the_ground_stays_and_moves_nothing()
    {
        var petals = box.Add(new Particles(new Emitter("effects/petal") { Burst = 5, Pull = new(0, 400), Ground = (100, 200) }));
        hand.Wait(0.5f);
        Assert.True(game.IsBusy);
        hand.Wait(5);
        Assert.False(game.IsBusy);
        Assert.True(petals.IsAlive);
    }

    [Fact]
    public void Behind_a_guest_only_the_guest_counts()
    {
        box.MoveXTo(100, 1);
        hand.Wait();
        game.Suspend();
        Assert.False(game.IsBusy);
    }
}
