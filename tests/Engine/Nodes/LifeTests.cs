using Trillium.Engine;

namespace Trillium.Tests;

public sealed class LifeTests
{
    readonly Player player = new();
    readonly List<string> calls = [];

    sealed class Told(string name, List<string> calls) : Node(name)
    {
        protected override void OnCreate() => calls.Add($"create {Name}");
        protected override void OnEnable() => calls.Add($"enable {Name}");
        protected override void OnStart() => calls.Add($"start {Name}");
        protected override void OnFrame() => calls.Add($"frame {Name}");
        protected override void OnDisable() => calls.Add($"disable {Name}");
        protected override void OnDestroy() => calls.Add($"destroy {Name}");
    }

    Told Make(string name, params Node[] children) => new(name, calls) { Children = children };

    string Calls()
    {
        var told = string.Join(", ", calls);
        calls.Clear();
        return told;
    }

    [Fact]
    public void Everything_is_created_before_anything_starts_and_ends_from_the_leaves()
    {
        var parent = Make("a", Make("b"), Make("c"));
        Assert.Equal("", Calls());

        player.Root.Add(parent);
        Assert.Equal("create a, create b, create c, enable a, enable b, enable c", Calls());
        player.Step(0.1);
        Assert.Equal("start a, start b, start c, frame a, frame b, frame c", Calls());

        parent.Destroy();
        Assert.True(parent.IsAlive);
        player.Step(0.1);
        Assert.Equal("frame a, frame b, frame c, disable c, disable b, disable a, destroy c, destroy b, destroy a", Calls());
        Assert.False(parent.IsAlive);
    }

    [Fact]
    public void A_node_switched_off_is_created_when_it_is_first_switched_on()
    {
        var child = Make("child");
        child.Active = false;
        player.Root.Add(Make("parent", child));
        player.Step(0.1);
        Calls();

        child.Active = true;
        Assert.Equal("create child, enable child", Calls());
        child.Active = false;
        player.Step(0.1);
        Assert.Equal("disable child, frame parent", Calls());
    }

    [Fact]
    public void A_child_moved_out_before_the_end_of_the_frame_outlives_its_parent()
    {
        var child = Make("child");
        var parent = player.Root.Add(Make("parent", child));
        parent.Destroy();
        player.Root.Add(child);
        player.Step(0.1);
        Assert.True(child.IsAlive && child.IsActive);
    }

    sealed class Broken : Node
    {
        protected override void OnFrame() => throw new InvalidOperationException("broken");
    }

    [Fact]
    public void A_node_that_throws_is_named_and_stops_alone()
    {
        List<string> lines = [];
        using var _ = Log.Listen(lines.Add);
        player.Root.Add(new Broken());
        player.Root.Add(Make("other"));
        player.Step(0.1);
        player.Step(0.1);
        Assert.Contains("Broken", Assert.Single(lines));
        Assert.Equal(2, calls.Count(call => call == "frame other"));
    }
}
