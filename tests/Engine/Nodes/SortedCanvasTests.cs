using Trillium.Engine;

namespace Trillium.Tests;

public sealed class SortedCanvasTests
{
    readonly List<string> drawn = [];

    sealed class Told(string name, List<string> drawn) : Visual(name)
    {
        protected internal override void Draw(Painter painter) => drawn.Add(Name);
    }

    Told Make(string name, int? order = null, params Node[] children) => new(name, drawn) { Order = order, Children = children };

    [Fact]
    public void It_draws_by_order_and_what_has_none_with_what_it_belongs_to()
    {
        var game = new Game();
        game.Root.Add(new Canvas
        {
            Sorted = true,
            Children =
            [
                Make("high", 5, Make("its face"), Make("its shade", -5)),
                Make("first of equals", 1), Make("ground"), Make("second of equals", 1, Make("its mark")),
            ],
        });
        game.Step(0.1, painter: new Painter());
        Assert.Equal(["its shade", "ground", "first of equals", "second of equals", "its mark", "high", "its face"], drawn);
    }
}
