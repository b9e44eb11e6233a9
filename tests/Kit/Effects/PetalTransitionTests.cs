using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tests;

public sealed class PetalTransitionTests
{
    [Fact]
    public void Screen_changes_behind_closed_petals_and_then_accepts_input_again()
    {
        var game = new Game();
        var input = new InputSimulator(game);
        var (changeCount, clickCount) = (0, 0);
        var button = new Control { Y = 900, Size = new(200, 200), OnClick = () => clickCount++ };
        game.Root.Add(new Canvas { Children = [button] });
        var transition = game.Root.Add(new PetalTransition { Layer = 800 });

        transition.Play(() => changeCount++);
        input.Wait(PetalTransition.CoverTime - 0.05f);
        Assert.Equal(0, changeCount);
        input.Wait(0.1f);
        Assert.Equal(1, changeCount);
        input.Tap(button);
        Assert.Equal(0, clickCount);

        input.Wait(PetalTransition.Duration - PetalTransition.CoverTime);
        Assert.False(transition.IsPlaying);
        input.Tap(button);
        Assert.Equal(1, clickCount);
    }
}
