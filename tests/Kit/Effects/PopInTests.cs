using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tests;

public sealed class PopInTests
{
    [Fact]
    public void Repeated_appear_animation_still_ends_at_the_full_size()
    {
        var game = new Game();
        var input = new InputSimulator(game);
        var sign = new Box { Zoom = 1.5f, Alpha = 0 };
        game.Root.Add(new Canvas { Children = [sign] });
        sign.FadeTo(1, 1);
        for (var time = 0; time < 3; time++)
        {
            sign.Appear();
            input.Wait(0.1f);
        }
        Assert.InRange(sign.Alpha, 0.1f, 0.9f);
        input.Wait(0.3f);
        Assert.Equal(new Vector2(1.5f), sign.Scale);
    }
}
