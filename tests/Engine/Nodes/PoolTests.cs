using Trillium.Engine;

namespace Trillium.Tests;

public class PoolTests
{
    readonly Game game = new();
    readonly Template<Node> template = new("leaf", static () => new Node("leaf"));

    [Fact]
    public void Last_returned_copy_is_reused_first_and_destroyed_copies_are_skipped()
    {
        Node[] copies = [.. Enumerable.Range(0, 3).Select(_ => Pool.I.Take(template, game.Root))];
        foreach (var copy in copies) Pool.I.Return(copy);
        Assert.All(copies, static copy => Assert.False(copy.IsActive));
        copies[2].Destroy();
        game.Step(0.1);
        Assert.Same(copies[1], Pool.I.Take(template, game.Root));
        Assert.True(copies[1].IsActive);
    }

    [Fact]
    public void Copy_returned_twice_is_reused_once()
    {
        var copy = Pool.I.Take(template, game.Root);
        Pool.I.Return(copy);
        Pool.I.Return(copy);
        Assert.Same(copy, Pool.I.Take(template, game.Root));
        Assert.NotSame(copy, Pool.I.Take(template, game.Root));
        game.Step(0.1);
        Assert.True(copy.IsAlive);
    }

    [Fact]
    public void Templates_are_chosen_by_weight()
    {
        Template<Node> rare = new("gold", static () => new Node("gold")), never = new("none", static () => new Node("none"));
        var counts = Enumerable.Range(0, 4000).Select(_ => Pool.I.Take([(never, 0), (template, 3), (rare, 1)], game.Root).Name).CountBy(name => name);
        Assert.Equal(["gold", "leaf"], counts.Select(kind => kind.Key).Order());
        Assert.InRange(counts.First(kind => kind.Key == "gold").Value, 850, 1150);
    }
}
