using System.Numerics;
using Trillium.Engine;

namespace Trillium.Tests;

public sealed class TweenTests
{
    readonly Game game = new();
    readonly Box box;
    readonly List<string> calls = [];

    public TweenTests() => box = game.Root.Add(new Box());

    void Wait(double seconds)
    {
        for (var frames = Math.Round(seconds / 0.05); frames > 0; frames--) game.Step(0.05);
    }

    [Fact]
    public void Delayed_tween_starts_from_the_position_at_the_end_of_its_delay()
    {
        box.MoveXTo(100, 1).With(Ease.Linear).After(0.5f).Then(() => calls.Add("there"));
        Wait(0.4);
        box.X = 50;
        Wait(0.6);
        Assert.Equal(75, box.X, 0.5f);
        Wait(0.6);
        Assert.Equal(100, box.X);
        Assert.Equal(["there"], calls);
    }

    [Fact]
    public void Killed_tween_runs_no_callback_and_a_completed_one_runs_all_at_once()
    {
        box.MoveXTo(10, 1).Then(() => calls.Add("killed"));
        box.KillTweens();
        box.Sequence().Append(box.MoveYTo(20, 1)).Call(() => calls.Add("first")).Wait(1).Append(box.FadeTo(0, 1)).Call(() => calls.Add("second"))
            .Then(() => calls.Add("done"));
        Wait(0.2);
        box.CompleteTweens();
        Assert.Equal(["first", "second", "done"], calls);
        Assert.Equal((20, 0), (box.Y, box.Alpha));
    }

    [Fact]
    public void Sequence_keeps_the_order_of_its_steps_and_callbacks_in_a_long_frame()
    {
        var sequence = new Sequence().Append(box.MoveXTo(10, 0.02f)).Append(box.MoveBy(new(5, 0), 0.02f)).Join(box.FadeTo(0.5f, 0.02f));
        sequence.CallAt(0.01f, () => calls.Add("early")).CallAt(0.03f, () => calls.Add("late")).CallAt(0, () => calls.Add("start"));
        box.Scope.Add(sequence);
        game.Step(0.1);
        Assert.Equal((15, 0.5f), (box.X, box.Alpha));
        Assert.Equal(["start", "early", "late"], calls);
    }

    [Theory]
    [InlineData("restart", 25)]
    [InlineData("to and fro", 75)]
    [InlineData("adding", 125)]
    public void Looping_tween_can_restart_reverse_or_accumulate(string kind, float expected)
    {
        var tween = box.MoveXTo(100, 1).With(Ease.Linear).Forever();
        if (kind == "to and fro") tween.PingPong();
        if (kind == "adding") tween.Accumulating();
        Wait(1.25);
        Assert.Equal(expected, box.X, 0.5f);
    }

    [Fact]
    public void Tween_at_half_rate_has_the_same_speed()
    {
        box.MoveXTo(100, 1).With(Ease.Linear).AtHalfFrameRate().OnStep(() => calls.Add("step"));
        Wait(0.8);
        Assert.Equal(80, box.X, 0.5f);
        Assert.Equal(8, calls.Count);
    }

    [Fact]
    public void Repeated_sequence_plays_from_its_start_again()
    {
        box.Sequence()
            .Append(box.MoveXTo(10, 0.5f).With(Ease.Linear)).Call(() => calls.Add("turn")).Append(box.MoveXTo(0, 0.5f).With(Ease.Linear))
            .Forever();
        Wait(2.25);
        Assert.Equal(2, calls.Count);
        Assert.Equal(5, box.X, 0.5f);
    }

    [Fact]
    public void Nested_sequence_runs_its_callbacks_in_every_loop()
    {
        var inner = new Sequence().Wait(0.1f).Call(() => calls.Add("inner")).Wait(0.1f);
        box.Sequence().Append(inner).Call(() => calls.Add("outer")).Times(2);
        Wait(1);
        Assert.Equal(["inner", "outer", "inner", "outer"], calls);
    }

    [Theory]
    [InlineData(0.01)]
    [InlineData(0.033)]
    [InlineData(0.1)]
    public void Reversing_sequence_runs_its_callbacks_only_on_the_way_forward(double frameSeconds)
    {
        box.Sequence().Call(() => calls.Add("start")).Append(box.MoveXTo(10, 0.25f)).Call(() => calls.Add("middle"))
            .Append(box.MoveXTo(20, 0.25f)).Call(() => calls.Add("end")).Times(4).PingPong();
        for (var time = 0.0; time < 2.5; time += frameSeconds) game.Step(frameSeconds);
        Assert.Equal(["start", "middle", "end", "start", "middle", "end"], calls);
        Assert.Equal(0, box.X);
    }

    [Theory]
    [InlineData(0.05)]
    [InlineData(0.1)]
    public void Sequence_can_be_completed_in_its_own_callbacks(double frameSeconds)
    {
        var inner = new Sequence().Append(box.MoveXTo(10, 0.01f)).Call(() =>
        {
            calls.Add("first");
            box.CompleteTweens();
            calls.Add("back");
        }).Append(box.MoveXTo(50, 0.08f)).Call(() => calls.Add("second"));
        box.Sequence().Append(inner).OnStep(box.CompleteTweens).Then(() => calls.Add("done"));
        for (var i = 0; i < 5; i++) game.Step(frameSeconds);
        Assert.Equal(["first", "second", "done", "back"], calls);
        Assert.Equal(50, box.X);
    }

    [Fact]
    public void Endless_loop_of_zero_length_runs_once_a_frame()
    {
        box.Sequence().Forever();
        var repeatedCall = game.Scope.Every(0, () => calls.Add("again"));
        Wait(0.15);
        repeatedCall.Kill();
        Wait(0.15);
        Assert.Equal(3, calls.Count);
    }

    [Fact]
    public void Tween_started_on_completion_is_not_completed_with_the_first()
    {
        box.MoveXTo(1, 0.2f).Then(() => box.MoveXTo(2, 0.2f));
        box.CompleteTweens();
        Assert.Equal(1, box.X);
        Wait(0.2);
        Assert.Equal(2, box.X);
    }

    [Fact]
    public void Rounding_errors_in_durations_do_not_prevent_the_completion_callback()
    {
        for (var seconds = 0.05f; seconds < 1; seconds += 0.05f)
        {
            box.MoveXTo(1, seconds).After(0.05f).Then(() => calls.Add("completed"));
            box.CompleteTweens();
            box.Sequence().Wait(0.05f).Append(box.MoveXTo(0, seconds).Then(() => calls.Add("last")));
            Wait(1.2);
            Assert.Equal(["completed", "last"], calls);
            calls.Clear();
        }
    }

    [Fact]
    public void Tween_ends_exactly_at_its_target()
    {
        var random = new Random(3);
        for (var i = 0; i < 100; i++)
        {
            box.X = random.NextSingle() * 1000;
            var target = random.NextSingle();
            box.MoveXTo(target, 0.05f);
            Wait(0.05);
            Assert.Equal(target, box.X);
        }
    }

    [Fact]
    public void Destroyed_node_cancels_its_tweens_without_callbacks()
    {
        var level = new Scope("level");
        box.MoveXTo(10, 0.5f).In(level).Then(() => calls.Add("never"));
        box.Scope.After(0.3f, () => calls.Add("never"));
        Wait(0.1);
        box.Destroy();
        Wait(1);
        Assert.Empty(calls);
    }

    [Fact]
    public void Flight_passes_its_points_and_ends_at_the_last()
    {
        box.FlyAlong(1, new Vector2(100, -50), new Vector2(200, 0)).With(Ease.Linear);
        Wait(0.5);
        Assert.Equal(100, box.X, 2f);
        Assert.Equal(-50, box.Y, 2f);
        Wait(0.6);
        Assert.Equal(new Vector2(200, 0), box.CanvasPosition);
    }

    [Fact]
    public void Interrupted_punch_animation_ends_at_the_original_size()
    {
        box.Zoom = 2;
        box.Punch(0.5f, 0.3f);
        Wait(0.15);
        Assert.NotEqual(2, box.Zoom);
        // Start another animation before the first one has ended.
        box.Punch(0.5f, 0.3f);
        Wait(0.45);
        Assert.Equal(2, box.Zoom);
    }
}
