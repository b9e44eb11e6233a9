using Trillium.Engine;

namespace Trillium.Tests;

public sealed class RoutineTests
{
    readonly Game game = new();
    readonly List<string> calls = [];

    [Fact]
    public void Routine_runs_to_its_first_wait_at_once_and_resumes_after_each_wait()
    {
        var isReady = false;
        game.Scope.Run(Steps());
        Assert.Equal(["begun"], calls);

        game.Step(0.05);
        Assert.Equal(["begun", "frame"], calls);
        game.Step(0.05);
        game.Step(0.03);
        Assert.Equal(2, calls.Count);
        game.Step(0.03);
        Assert.Equal("seconds", calls[^1]);
        game.Step(0.05);
        Assert.Equal("seconds", calls[^1]);
        isReady = true;
        game.Step(0.05);
        Assert.Equal(["begun", "frame", "seconds", "inner", "ready", "frame end"], calls);

        IEnumerator<Wait> Steps()
        {
            calls.Add("begun");
            yield return Wait.Frame;
            calls.Add("frame");
            yield return Wait.Seconds(0.1f);
            calls.Add("seconds");
            yield return Wait.For(Inner());
            calls.Add("ready");
            yield return Wait.FrameEnd;
            calls.Add("frame end");
        }

        IEnumerator<Wait> Inner()
        {
            yield return Wait.Until(() => isReady);
            calls.Add("inner");
        }
    }

    [Fact]
    public void Cancelled_routine_runs_its_finally_blocks()
    {
        var node = game.Root.Add(new Node());
        var level = new Scope("level");
        node.Run(Steps("node"));
        level.Run(Steps("level"));
        game.Scope.Run(CancelInnerScope());

        node.Active = false;
        level.Cancel();
        level.After(0, () => calls.Add("too late"));
        game.Step(0.05);
        game.Step(0.05);
        Assert.Equal(["clean inner", "clean node", "clean level"], calls);

        IEnumerator<Wait> Steps(string name)
        {
            try
            {
                yield return Wait.Until(() => false);
                calls.Add("never");
            }
            finally
            {
                calls.Add($"clean {name}");
            }
        }

        IEnumerator<Wait> CancelInnerScope()
        {
            try
            {
                var inner = new Scope("inner");
                inner.Run(Steps("inner"));
                inner.Cancel();
                yield return Wait.Frame;
            }
            finally
            {
                calls.Remove("never");
            }
        }
    }

    [Fact]
    public void Failing_routine_is_logged_and_does_not_stop_others()
    {
        List<string> lines = [];
        using var _ = Log.Capture(lines.Add);
        game.Scope.Run(Throw(), "thrower");
        game.Scope.After(0, () => throw new InvalidOperationException("call"));
        game.Scope.After(0, () => calls.Add("other"));
        game.Step(0.05);
        game.Step(0.05);
        Assert.Equal(2, lines.Count);
        Assert.Contains("thrower", lines[1]);
        Assert.Equal(["other"], calls);

        static IEnumerator<Wait> Throw()
        {
            yield return Wait.Frame;
            yield return Wait.Frame;
            throw new InvalidOperationException("routine");
        }
    }
}
