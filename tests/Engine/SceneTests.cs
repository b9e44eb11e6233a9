using Trillium.Engine;

namespace Trillium.Tests;

public class SceneTests
{
    readonly Game game = new();
    readonly InputSimulator input;

    public SceneTests() => input = new(game);

    sealed class TestScene(string name, Func<IEnumerator<float>>? prepare = null, Func<Node>? build = null) : Scene(name)
    {
        protected internal override IEnumerator<float> Prepare() => prepare?.Invoke() ?? base.Prepare();
        protected internal override Node Build() => build is null ? new Node(Name) : build();
    }

    static IEnumerator<float> PreparationSteps()
    {
        yield return 0.5f;
        yield return 1;
    }

    [Fact]
    public void Held_scene_is_prepared_but_does_not_replace_the_current_one()
    {
        game.Load(new TestScene("first"));
        input.Wait();
        var load = game.Load(new TestScene("second", PreparationSteps), isHeld: true);
        Assert.Equal(0.45f, load.Progress);
        input.Wait(1);
        Assert.Equal(0.9f, load.Progress);
        Assert.NotNull(game.Root.Find<Node>("first"));

        load.IsHeld = false;
        input.Wait();
        Assert.True(load.IsDone);
        Assert.Null(game.Root.Find<Node>("first"));
        Assert.NotNull(game.Root.Find<Node>("second"));
    }

    public static TheoryData<string, Scene> Failures => new()
    {
        { "at once", new TestScene("bad", static () => throw new IOException("no art")) },
        { "when it is built", new TestScene("bad", PreparationSteps, static () => throw new IOException("no art")) },
    };

    [Theory]
    [MemberData(nameof(Failures))]
    public void Scene_that_fails_to_load_reports_the_error_and_keeps_the_current_one(string scenario, Scene failingScene)
    {
        List<string> lines = [];
        using var _ = Log.Capture(lines.Add);
        game.Load(new TestScene("first"));
        input.Wait();
        var load = game.Load(failingScene);
        input.Wait(1);
        Assert.True(load.Error is IOException, scenario);
        Assert.False(load.IsDone);
        Assert.Single(lines);
        Assert.NotNull(game.Root.Find<Node>("first"));
    }
}
