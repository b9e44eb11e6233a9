using System.Runtime.CompilerServices;
using Trillium.Engine;

namespace Trillium.Tests;

public sealed class LifeTests
{
    readonly Game game = new();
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

        game.Root.Add(parent);
        Assert.Equal("create a, create b, create c, enable a, enable b, enable c", Calls());
        game.Step(0.1);
        Assert.Equal("start a, start b, start c, frame a, frame b, frame c", Calls());

        parent.Destroy();
        Assert.True(parent.IsAlive);
        game.Step(0.1);
        Assert.Equal("frame a, frame b, frame c, disable c, disable b, disable a, destroy c, destroy b, destroy a", Calls());
        Assert.False(parent.IsAlive);
    }

    [Fact]
    public void A_node_switched_off_is_created_when_it_is_first_switched_on()
    {
        var child = Make("child");
        child.Active = false;
        game.Root.Add(Make("parent", child));
        game.Step(0.1);
        Calls();

        child.Active = true;
        Assert.Equal("create child, enable child", Calls());
        child.Active = false;
        game.Step(0.1);
        Assert.Equal("disable child, frame parent", Calls());
    }

    sealed class Waking(Node other) : Node
    {
        protected override void OnFrame() => other.Active = true;
    }

    /// <summary>Else what is thrown from a pool would be a frame ahead of what is thrown for the first time.</summary>
    [Fact]
    public void Whoever_comes_back_to_life_takes_part_from_the_next_frame_on()
    {
        var child = Make("child");
        game.Root.Add(new Waking(child));
        game.Root.Add(child);
        game.Step(0.1);
        child.Active = false;
        Calls();

        game.Step(0.1);
        Assert.Equal("enable child", Calls());
        game.Step(0.1);
        Assert.Equal("frame child", Calls());
    }

    [Fact]
    public void A_child_moved_out_before_the_end_of_the_frame_outlives_its_parent()
    {
        var child = Make("child");
        var parent = game.Root.Add(Make("parent", child));
        parent.Destroy();
        game.Root.Add(child);
        game.Step(0.1);
        Assert.True(child.IsAlive && child.IsActive);
    }

    sealed class Restless(string name, Action<Node> move) : Node(name)
    {
        protected override void OnCreate() => move(this);
        protected override void OnDisable() => move(this);
    }

    public static TheoryData<string, Action<Node>> Moves => new()
    {
        { "comes to the front", static node => node.BringToFront() },
        { "goes to the back", static node => node.SendToBack() },
        { "leaves", static node => node.Leave() },
        { "is destroyed", static node => node.Destroy() },
    };

    [Theory]
    [MemberData(nameof(Moves))]
    public void Whoever_moves_about_in_its_own_calls_keeps_the_others_from_none(string how, Action<Node> move)
    {
        Node[] others = [Make("a"), Make("b"), Make("c")];
        var parent = game.Root.Add(Make("parent", new Restless("first", move), others[0], new Restless("second", move), others[1], others[2]));
        Assert.True(others.All(node => node.IsActive), $"one that {how} hides others");
        game.Step(0.1);
        parent.Active = false;
        foreach (var name in new[] { "a", "b", "c" })
        {
            Assert.Equal([$"create {name}", $"enable {name}", $"start {name}", $"frame {name}", $"disable {name}"],
                calls.Where(call => call.EndsWith($" {name}")));
        }
    }

    [Fact]
    public void Whoever_comes_to_the_front_while_it_is_taken_elsewhere_stands_there_alone()
    {
        var restless = new Restless("restless", static node => node.BringToFront());
        var former = game.Root.Add(new Node { Children = [restless, Make("other")] });
        var spare = new Node { Children = [restless] };
        Assert.Equal((1, 1), (former.Children.Count, spare.Children.Count));
    }

    sealed class Builder(Action build) : Node
    {
        protected override void OnStart() => build();
    }

    [Fact]
    public void What_is_built_at_a_start_is_in_its_place_before_it_starts()
    {
        var seen = 0f;
        var last = new Box { Size = new(100, 10) };
        last.Add(new Builder(() => seen = last.CanvasPosition.X));
        var canvas = game.Root.Add(new Canvas());
        canvas.Add(new Builder(() => canvas.Add(new Row { Children = [new Box { Size = new(100, 10) }, last] })));
        game.Step(0.1);
        Assert.Equal(590, seen);
    }

    [Fact]
    public void What_was_destroyed_does_not_come_back()
    {
        var node = game.Root.Add(Make("node"));
        node.Destroy();
        game.Step(0.1);
        Assert.Throws<InvalidOperationException>(() => game.Root.Add(node));
        Assert.False(node.IsActive);
    }

    sealed class Broken : Node
    {
        protected override void OnFrame() => throw new InvalidOperationException("frame");
    }

    sealed class Undrawable : Box
    {
        protected internal override void Draw(Painter painter) => throw new InvalidOperationException("drawing");
    }

    sealed class Untidy : Row
    {
        public override void Arrange() => throw new InvalidOperationException("layout");
    }

    [Fact]
    public void A_node_that_throws_is_named_and_stops_alone()
    {
        List<string> lines = [];
        using var _ = Log.Listen(lines.Add);
        game.Root.Add(new Canvas { Children = [new Broken(), new Undrawable(), new Untidy(), Make("other")] });
        game.Step(0.1, painter: new());
        game.Step(0.1, painter: new());
        Assert.Equal(["Untidy", "Broken", "Undrawable"], lines.Select(line => line.Split(' ')[0]));
        Assert.Equal(2, calls.Count(call => call == "frame other"));
    }

    /// <summary>Else the game would grow, and slow down, with every hour that it is played.</summary>
    [Fact]
    public void Nobody_holds_on_to_what_has_gone()
    {
        var gone = Live();
        game.Step(0.1);
        GC.Collect();
        Assert.False(gone.IsAlive);

        [MethodImpl(MethodImplOptions.NoInlining)]
        WeakReference Live()
        {
            var control = new Control();
            game.Root.Add(new Canvas { Children = [control] });
            control.MoveXTo(9, 0.1f);
            control.Run(Steps(control));
            for (var i = 0; i < 3; i++) game.Step(0.1);
            control.Above<Canvas>()!.Destroy();
            game.Step(0.1);
            return new(control);
        }

        static IEnumerator<Wait> Steps(Control control)
        {
            yield return Wait.Frame;
            control.Y = 9;
        }
    }
}
