using Trillium.Engine;

namespace Trillium.Tests;

public class PoolTests
{
    readonly Game game = new();
    readonly Template<Node> template = new("leaf", static () => new Node("leaf"));

    [Fact]
    public void The_last_copy_back_is_the_first_out_and_those_that_died_meanwhile_are_passed_over()
    {
        Node[] taken = [.. Enumerable.Range(0, 3).Select(_ => Pool.I.Take(template, game.Root))];
        foreach (var copy in taken) Pool.I.GiveBack(copy);
        Assert.All(taken, static copy => Assert.False(copy.IsActive));
        taken[2].Destroy();
        game.Step(0.1);
        Assert.Same(taken[1], Pool.I.Take(template, game.Root));
        Assert.True(taken[1].IsActive);
    }

    [Fact]
    public void One_given_back_twice_has_one_new_owner()
    {
        var copy = Pool.I.Take(template, game.Root);
        Pool.I.GiveBack(copy);
        Pool.I.GiveBack(copy);
        Assert.Same(copy, Pool.I.Take(template, game.Root));
        Assert.NotSame(copy, Pool.I.Take(template, game.Root));
        game.Step(0.1);
        Assert.True(copy.IsAlive);
    }

    [Fact]
    public void Of_several_templates_each_comes_as_often_as_its_weight_says()
    {
        Template<Node> rare = new("gold", static () => new Node("gold")), never = new("none", static () => new Node("none"));
        var taken = Enumerable.Range(0, 4000).Select(_ => Pool.I.Take([(never, 0), (template, 3), (rare, 1)], game.Root).Name).CountBy(name => name);
        Assert.Equal(["gold", "leaf"], taken.Select(kind => kind.Key).Order());
        Assert.InRange(taken.First(kind => kind.Key == "gold").Value, 850, 1150);
    }
}
