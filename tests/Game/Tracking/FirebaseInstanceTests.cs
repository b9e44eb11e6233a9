using Trillium.Engine;
using Trillium.Ports;
using Trillium.Tracking;

namespace Trillium.Tests;

public sealed class FirebaseInstanceTests
{
    readonly Game game = new();
    readonly Cloud cloud = new();
    readonly List<string> called = [];

    sealed class Cloud : UnreachableCloud
    {
        public bool IsAvailable;
        public int Tries;

        public override void Connect(Action<bool> connected)
        {
            Tries++;
            Game.Current.Post(() => connected(IsAvailable));
        }
    }

    [Fact]
    public void Whoever_waits_for_the_cloud_is_called_once_and_in_order_however_long_it_takes()
    {
        using var listening = Log.Listen(_ => { });
        game.Register<ICloud>(cloud);
        foreach (var name in new[] { "first", "second" }) FirebaseInstance.CheckAndTryInit(() => called.Add(name));
        game.Step(0);
        Assert.Equal((1, false), (cloud.Tries, FirebaseInstance.HasInstance));

        cloud.IsAvailable = true;
        FirebaseInstance.CheckAndTryInit(() => throw new InvalidOperationException("one that breaks"));
        FirebaseInstance.CheckAndTryInit(() => called.Add("last"));
        game.Step(0);
        Assert.Equal(["first", "second", "last"], called);
        FirebaseInstance.CheckAndTryInit(() => called.Add("late"));
        Assert.Equal("late", called[^1]);
        Assert.Equal(2, cloud.Tries);
    }
}
