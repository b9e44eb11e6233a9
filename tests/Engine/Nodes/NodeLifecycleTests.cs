using System.Runtime.CompilerServices;
using Trillium.Engine;

namespace Trillium.Tests;

public sealed class NodeLifecycleTests
{
    readonly Game game = new();
    readonly List<string> calls = [];

    sealed class RecordingNode(string name, List<string> calls) : Node(name)
    {
        protected override void OnCreate() => calls.Add($"create {Name}");
        protected override void OnEnable() => calls.Add($"enable {Name}");
        protected override void OnStart() => calls.Add($"start {Name}");
        protected override void OnFrame() => calls.Add($"frame {Name}");
        protected override void OnDisable() => calls.Add($"disable {Name}");
        protected override void OnDestroy() => calls.Add($"destroy {Name}");
    }

    RecordingNode Create(string name, params Node[] children) => new(name, calls) { Children = children };

    string TakeCalls()
    {
        var taken = string.Join(", ", calls);
        calls.Clear();
        return taken;
    }

    [Fact]
    public void Nodes_are_created_before_any_starts_and_are_destroyed_children_first()
    {
        var parent = Create("a", Create("b"), Create("c"));
        Assert.Equal("", TakeCalls());

        game.Root.Add(parent);
        Assert.Equal("create a, create b, create c, enable a, enable b, enable c", TakeCalls());
        game.Step(0.1);
        Assert.Equal("start a, start b, start c, frame a, frame b, frame c", TakeCalls());

        parent.Destroy();
        Assert.True(parent.IsAlive);
        game.Step(0.1);
        Assert.Equal("frame a, frame b, frame c, disable c, disable b, disable a, destroy c, destroy b, destroy a", TakeCalls());
        Assert.False(parent.IsAlive);
    }

    [Fact]
    public void Inactive_node_is_created_on_its_first_activation()
    {
        var child = Create("child");
        child.Active = false;
        game.Root.Add(Create("parent", child));
        game.Step(0.1);
        TakeCalls();

        child.Active = true;
        Assert.Equal("create child, enable child", TakeCalls());
        child.Active = false;
        game.Step(0.1);
        Assert.Equal("disable child, frame parent", TakeCalls());
    }

    sealed class ActivatingNode(Node nodeToActivate) : Node
    {
        protected override void OnFrame() => nodeToActivate.Active = true;
    }

    [Fact]
    public void Reactivated_node_is_updated_from_the_next_frame_on()
    {
        var child = Create("child");
        game.Root.Add(new ActivatingNode(child));
        game.Root.Add(child);
        game.Step(0.1);
        child.Active = false;
        TakeCalls();

        game.Step(0.1);
        Assert.Equal("enable child", TakeCalls());
        game.Step(0.1);
        Assert.Equal("frame child", TakeCalls());
    }

    [Fact]
    public void Child_moved_out_before_the_end_of_the_frame_outlives_its_parent()
    {
        var child = Create("child");
        var parent = game.Root.Add(Create("parent", child));
        parent.Destroy();
        game.Root.Add(child);
        game.Step(0.1);
        Assert.True(child.IsAlive && child.IsActive);
    }

    sealed class MovingNode(string name, Action<Node> move) : Node(name)
    {
        protected override void OnCreate() => move(this);
        protected override void OnDisable() => move(this);
    }

    public static TheoryData<string, Action<Node>> Moves => new()
    {
        { "comes to the front", static node => node.BringToFront() },
        { "goes to the back", static node => node.SendToBack() },
        { "leaves", static node => node.RemoveFromParent() },
        { "is destroyed", static node => node.Destroy() },
    };

    [Theory]
    [MemberData(nameof(Moves))]
    public void Node_that_moves_during_its_callbacks_does_not_skip_callbacks_of_others(string description, Action<Node> move)
    {
        Node[] others = [Create("a"), Create("b"), Create("c")];
        var parent = game.Root.Add(Create("parent", new MovingNode("first", move), others[0], new MovingNode("second", move), others[1], others[2]));
        Assert.True(others.All(node => node.IsActive), $"a node that {description} hides others");
        game.Step(0.1);
        parent.Active = false;
        foreach (var name in new[] { "a", "b", "c" })
        {
            Assert.Equal([$"create {name}", $"enable {name}", $"start {name}", $"frame {name}", $"disable {name}"],
                calls.Where(call => call.EndsWith($" {name}")));
        }
    }

    [Fact]
    public void Node_that_moves_to_the_front_while_changing_its_parent_has_one_parent()
    {
        var moving = new MovingNode("restless", static node => node.BringToFront());
        var previousParent = game.Root.Add(new Node { Children = [moving, Create("other")] });
        var newParent = new Node { Children = [moving] };
        Assert.Equal((1, 1), (previousParent.Children.Count, newParent.Children.Count));
    }

    sealed class CallbackNode(Action onStart) : Node
    {
        protected override void OnStart() => onStart();
    }

    [Fact]
    public void Nodes_added_in_OnStart_are_laid_out_before_their_own_OnStart()
    {
        var positionInOnStart = 0f;
        var lastBox = new Box { Size = new(100, 10) };
        lastBox.Add(new CallbackNode(() => positionInOnStart = lastBox.CanvasPosition.X));
        var canvas = game.Root.Add(new Canvas());
        canvas.Add(new CallbackNode(() => canvas.Add(new Row { Children = [new Box { Size = new(100, 10) }, lastBox] })));
        game.Step(0.1);
        Assert.Equal(590, positionInOnStart);
    }

    sealed class RecordingVisual(List<string> calls) : Visual
    {
        protected override void OnStart() => calls.Add("start");
        protected internal override void Draw(Painter painter) => calls.Add("draw");
    }

    [Fact]
    public void Nodes_added_late_in_a_frame_start_before_they_are_drawn()
    {
        game.Scope.After(0, () => game.Root.Add(new Canvas { Children = [new RecordingVisual(calls)] }));
        for (var frame = 0; frame < 2; frame++) game.Step(0.1, painter: new());
        Assert.StartsWith("start, draw", TakeCalls());
    }

    [Fact]
    public void Destroyed_node_cannot_be_added_again()
    {
        var node = game.Root.Add(Create("node"));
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

    /// <summary>Fails when its children are arranged.</summary>
    sealed class Untidy : Row
    {
        public override void Arrange() => throw new InvalidOperationException("layout");
    }

    [Fact]
    public void Failing_node_is_logged_by_name_and_does_not_stop_others()
    {
        List<string> lines = [];
        using var _ = Log.Capture(lines.Add);
        game.Root.Add(new Canvas { Children = [new Broken(), new Undrawable(), new Untidy(), Create("other")] });
        game.Step(0.1, painter: new());
        game.Step(0.1, painter: new());
        Assert.Equal(["Untidy", "Broken", "Undrawable"], lines.Select(line => line.Split(' ')[0]));
        Assert.Equal(2, calls.Count(call => call == "frame other"));
    }

    [Fact]
    public void Destroyed_nodes_are_garbage_collected()
    {
        var reference = CreateAndDestroy();
        game.Step(0.1);
        GC.Collect();
        Assert.False(reference.IsAlive);

        [MethodImpl(MethodImplOptions.NoInlining)]
        WeakReference CreateAndDestroy()
        {
            var control = new Control();
            game.Root.Add(new Canvas { Children = [control] });
            control.MoveXTo(9, 0.1f);
            control.Run(Steps(control));
            for (var i = 0; i < 3; i++) game.Step(0.1);
            control.FindParent<Canvas>()!.Destroy();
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
