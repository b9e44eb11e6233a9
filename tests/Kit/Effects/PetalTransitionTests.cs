using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tests;

public sealed class PetalTransitionTests
{
    [Fact]
    public void Screen_changes_behind_closed_petals_and_then_accepts_input_again()
    {
        var game = new Game();
        var hand = new Hand(game);
        var (changed, clicked) = (0, 0);
        var button = new Control { Y = 900, Size = new(200, 200), OnClick = () => clicked++ };
        game.Root.Add(new Canvas { Children = [button] });
        var transition = game.Root.Add(new PetalTransition { Layer = 800 });

        transition.Play(() => changed++);
        hand.Wait(PetalTransition.CoverTime - 0.05f);
        Assert.Equal(0, changed);
        hand.Wait(0.1f);
        Assert.Equal(1, changed);
        hand.Tap(button);
        Assert.Equal(0, clicked);

        hand.Wait(PetalTransition.Length - PetalTransition.CoverTime);
        Assert.False(transition.IsPlaying);
        hand.Tap(button);
        Assert.Equal(1, clicked);
    }
}
