using Trillium.Engine;

namespace Trillium.Tests;

public sealed class SmallMotionFilterTests
{
    readonly SmallMotionFilter filter = new();

    /// <summary>Returns where the filter draws a square that belongs at <paramref name="x"/>.</summary>
    float ApplyFilter(float x, bool isSeparate = true)
    {
        Span<Vertex> corners = stackalloc Vertex[4];
        for (var i = 0; i < 4; i++) corners[i] = new(new(x + i % 2, i / 2), default, 0);
        filter.Begin();
        filter.Apply(corners, hash: 7, isSeparate);
        return corners[0].Position.X;
    }

    [Fact]
    public void Slow_movement_is_drawn_in_small_steps()
    {
        Assert.Equal([10, 10, 10, 10.2f, 10.2f, 10.2f], new[] { 10, 10.1f, 10.1f, 10.2f, 10.3f, 10.3f }.Select(x => ApplyFilter(x)));
        Assert.Equal(10.4f, ApplyFilter(10.4f, isSeparate: false));
    }

    [Fact]
    public void Stopped_object_is_soon_drawn_at_its_exact_position()
    {
        ApplyFilter(10);
        Assert.Equal(10, ApplyFilter(10.1f));
        Assert.Equal(10.1f, Enumerable.Range(0, 20).Select(_ => ApplyFilter(10.1f)).Last());
    }
}
