using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tests;

public sealed class PopInTests
{
    [Fact]
    public void Repeated_appear_animation_ends_at_the_original_size()
    {
        var game = new Game();
        var input = new InputSimulator(game);
        var box = new Box { Zoom = 1.5f, Alpha = 0 };
        game.Root.Add(new Canvas { Children = [box] });
        box.FadeTo(1, 1);
        for (var i = 0; i < 3; i++)
        {
            box.Appear();
            input.Wait(0.1f);
        }
        Assert.InRange(box.Alpha, 0.1f, 0.9f);
        input.Wait(0.3f);
        Assert.Equal(new Vector2(1.5f), box.Scale);
    }
}
