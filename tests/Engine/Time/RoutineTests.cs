using Trillium.Engine;

namespace Trillium.Tests;

public sealed class RoutineTests
{
    readonly Game game = new();
    readonly List<string> calls = [];

    [Fact]
    public void It_runs_at_once_to_its_first_wait_and_then_as_its_waits_allow()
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
    public void Whatever_ends_it_its_cleaning_up_is_done()
    {
        var node = game.Root.Add(new Node());
        var level = new Scope("level");
        node.Run(Steps("node"));
        level.Run(Steps("level"));
        game.Scope.Run(CancelItself());

        node.Active = false;
        level.Cancel();
        level.After(0, () => calls.Add("too late"));
        game.Step(0.05);
        game.Step(0.05);
        Assert.Equal(["clean itself", "clean node", "clean level"], calls);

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

        IEnumerator<Wait> CancelItself()
        {
            try
            {
                var own = new Scope("own");
                own.Run(Steps("itself"));
                own.Cancel();
                yield return Wait.Frame;
            }
            finally
            {
                calls.Remove("never");
            }
        }
    }

    [Fact]
    public void One_that_throws_is_logged_and_ends_alone()
    {
        List<string> lines = [];
        using var _ = Log.Listen(lines.Add);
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
