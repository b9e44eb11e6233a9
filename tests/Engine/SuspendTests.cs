using Trillium.Engine;

namespace Trillium.Tests;

public sealed class GuestTests
{
    readonly Game game = new();
    readonly Hand hand;
    readonly Control button = new("button") { Position = new(0, 500), Size = new(200, 100) };
    readonly List<string> calls = [];

    public GuestTests()
    {
        hand = new(game);
        game.Root.Add(new Canvas { Children = [button] });
        game.Paused += isAside => calls.Add($"{(isAside ? "left" : "back")} {Game.Current == game}");
        button.Clicked += () => calls.Add("click");
        hand.Wait();
    }

    [Fact]
    public void Behind_a_guest_a_player_stands_still_and_hears_nothing()
    {
        button.MoveXTo(100, 1).With(Ease.Linear);
        hand.Wait(0.5f);
        var (x, time) = (button.X, game.Clock.Real);

        var guest = game.Suspend();
        Assert.Same(guest, game.Suspend());
        game.Post(() => calls.Add("answer"));
        hand.Wait(3);
        hand.Tap(button);
        game.Pause(true);
        game.Pause(false);
        guest.Post(game.Resume);
        Assert.Equal((x, time), (button.X, game.Clock.Real));
        Assert.Equal(["left True"], calls);

        hand.Wait(2 * Hand.Frame);
        Assert.Equal(["left True", "back True", "answer"], calls);
        Assert.InRange(button.X, x, x + 5);
    }

    sealed class Told(List<string> calls) : Node
    {
        protected override void OnDisable() => calls.Add("disable");
        protected override void OnDestroy() => calls.Add("destroy");
    }

    [Fact]
    public void What_the_guest_showed_is_disabled_and_destroyed_like_everything_else()
    {
        var guest = game.Suspend();
        guest.Post(() => guest.Root.Add(new Told(calls)));
        hand.Wait();
        game.Resume();
        hand.Wait();
        Assert.Equal(["left True", "disable", "destroy", "back True"], calls);
    }

    [Fact]
    public void A_finger_that_was_down_when_the_guest_came_does_not_keep_the_next_one_from_clicking()
    {
        hand.Send(button.CanvasArea.Center, FingerPhase.Began);
        game.Suspend();
        hand.Send(button.CanvasArea.Center, FingerPhase.Ended);
        game.Resume();
        hand.Wait();
        Assert.False(button.IsPressed);
        hand.Tap(button);
        Assert.Equal("click", calls[^1]);
    }
}
