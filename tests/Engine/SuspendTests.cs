using Trillium.Engine;

namespace Trillium.Tests;

/// <summary>Tests nested games: while a second game runs in front, such as a full-screen ad, the first one stands still.</summary>
public sealed class SuspendTests
{
    readonly Game game = new();
    readonly InputSimulator input;
    readonly Control button = new("button") { Position = new(0, 500), Size = new(200, 100) };
    readonly List<string> calls = [];

    public SuspendTests()
    {
        input = new(game);
        game.Root.Add(new Canvas { Children = [button] });
        game.Paused += isPaused => calls.Add($"{(isPaused ? "left" : "back")} {Game.Current == game}");
        button.Clicked += () => calls.Add("click");
        input.Wait();
    }

    [Fact]
    public void Suspended_game_stands_still_and_runs_callbacks_only_after_it_resumes()
    {
        button.MoveXTo(100, 1).With(Ease.Linear);
        input.Wait(0.5f);
        var (x, time) = (button.X, game.Clock.Real);

        var nestedGame = game.Suspend();
        Assert.Same(nestedGame, game.Suspend());
        game.Post(() => calls.Add("answer"));
        input.Wait(3);
        input.Tap(button);
        game.RaisePaused(true);
        game.RaisePaused(false);
        nestedGame.Post(game.Resume);
        Assert.Equal((x, time), (button.X, game.Clock.Real));
        Assert.Equal(["left True"], calls);

        input.Wait(2 * InputSimulator.FrameSeconds);
        Assert.Equal(["left True", "back True", "answer"], calls);
        Assert.InRange(button.X, x, x + 5);
    }

    sealed class RecordingNode(List<string> calls) : Node
    {
        protected override void OnDisable() => calls.Add("disable");
        protected override void OnDestroy() => calls.Add("destroy");
    }

    [Fact]
    public void Nodes_of_a_nested_game_are_disabled_and_destroyed_before_the_outer_one_resumes()
    {
        var nestedGame = game.Suspend();
        nestedGame.Post(() => nestedGame.Root.Add(new RecordingNode(calls)));
        input.Wait();
        game.Resume();
        input.Wait();
        Assert.Equal(["left True", "disable", "destroy", "back True"], calls);
    }

    [Fact]
    public void Double_click_that_closes_a_nested_game_does_not_reach_the_outer_one()
    {
        var nestedGame = game.Suspend();
        nestedGame.Post(() => nestedGame.Root.Add(new Canvas
        {
            Children = [new Control { Position = button.Position, Size = button.Size, OnClick = game.Resume }],
        }));
        input.Wait();
        input.Tap(button);
        input.Tap(button);
        Assert.Equal(["left True", "back True"], calls);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Touch_interrupted_by_a_nested_game_or_a_minimized_window_does_not_block_the_next_click(bool isMinimized)
    {
        input.Send(button.CanvasArea.Center, FingerPhase.Began);
        if (isMinimized)
        {
            game.RaisePaused(true);
            game.RaisePaused(false);
        }
        else
        {
            game.Suspend();
            input.Send(button.CanvasArea.Center, FingerPhase.Ended);
            game.Resume();
            input.Wait();
        }
        Assert.False(button.IsPressed);
        input.Tap(button);
        Assert.Equal("click", calls[^1]);
    }
}
