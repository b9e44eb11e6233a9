using Trillium.Engine;

namespace Trillium.Tests;

public sealed class SortedCanvasTests
{
    readonly List<string> drawnNames = [];

    sealed class RecordingVisual(string name, List<string> drawnNames) : Visual(name)
    {
        protected internal override void Draw(Painter painter) => drawnNames.Add(Name);
    }

    RecordingVisual Create(string name, int? order = null, params Node[] children) => new(name, drawnNames) { Order = order, Children = children };

    [Fact]
    public void Visuals_are_drawn_by_order_and_those_without_one_after_their_parent()
    {
        var game = new Game();
        game.Root.Add(new Canvas
        {
            IsSorted = true,
            Children =
            [
                Create("high", 5, Create("its face"), Create("its shade", -5)),
                Create("first of equals", 1), Create("ground"), Create("second of equals", 1, Create("its mark")),
            ],
        });
        game.Step(0.1, painter: new Painter());
        Assert.Equal(["its shade", "ground", "first of equals", "second of equals", "its mark", "high", "its face"], drawnNames);
    }
}
