using Trillium.Engine;

namespace Trillium.Tests;

public class SceneTests
{
    readonly Game game = new();
    readonly Hand hand;

    public SceneTests() => hand = new(game);

    sealed class Told(string name, Func<IEnumerator<float>>? prepare = null, Func<Node>? build = null) : Scene(name)
    {
        protected internal override IEnumerator<float> Prepare() => prepare?.Invoke() ?? base.Prepare();
        protected internal override Node Build() => build is null ? new Node(Name) : build();
    }

    static IEnumerator<float> Steps()
    {
        yield return 0.5f;
        yield return 1;
    }

    [Fact]
    public void While_held_it_is_ready_but_the_former_one_stays()
    {
        game.Load(new Told("first"));
        hand.Wait();
        var load = game.Load(new Told("second", Steps), held: true);
        Assert.Equal(0.45f, load.Progress);
        hand.Wait(1);
        Assert.Equal(0.9f, load.Progress);
        Assert.NotNull(game.Root.Find<Node>("first"));

        load.IsHeld = false;
        hand.Wait();
        Assert.True(load.IsDone);
        Assert.Null(game.Root.Find<Node>("first"));
        Assert.NotNull(game.Root.Find<Node>("second"));
    }

    public static TheoryData<string, Scene> Failures => new()
    {
        { "at once", new Told("bad", static () => throw new IOException("no art")) },
        { "when it is built", new Told("bad", Steps, static () => throw new IOException("no art")) },
    };

    [Theory]
    [MemberData(nameof(Failures))]
    public void One_that_fails_says_why_and_leaves_the_former_one(string when, Scene bad)
    {
        List<string> lines = [];
        using var _ = Log.Listen(lines.Add);
        game.Load(new Told("first"));
        hand.Wait();
        var load = game.Load(bad);
        hand.Wait(1);
        Assert.True(load.Error is IOException, when);
        Assert.False(load.IsDone);
        Assert.Single(lines);
        Assert.NotNull(game.Root.Find<Node>("first"));
    }
}
