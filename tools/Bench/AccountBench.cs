using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;
using Trillium.Social;

namespace Trillium.Tools;

/// <summary>Measures the main thread's time for signing in and reading a leaderboard, while the cloud runs on its own thread.</summary>
static class AccountBench
{
    const int Rounds = 10, Neighbours = 400, MaxFrames = 20_000;

    public static IEnumerable<Measure> Run()
    {
        using var folder = new TemporaryFolder();
        // Take the best round: the first ones include JIT compilation, and other processes interfere.
        yield return Measure.AtMost("account: longest frame, in ms", Enumerable.Range(0, Rounds).Min(_ => MeasureLongestFrame(folder.Path)), 4);
    }

    static double MeasureLongestFrame(string folder)
    {
        var game = new Game();
        var data = game.Register(new DataFolder(folder));
        using var cloud = new LocalCloud(data.File("cloud"), DeviceKey.OpenOrCreate(data.File("key")), new() { Neighbours = Neighbours });
        game.Register<ICloud>(cloud);
        var isRead = false;
        SocialListener.I.OnLoggedIn += _ =>
            LeaderboardManager.I.GetTopRanks(Leaderboards.Players, callback: answer => isRead = answer.Value is { Count: > 0 });
        AutoLogin.Start();
        var longest = TimeSpan.Zero;
        for (var frames = 0; !isRead; frames++)
        {
            if (frames == MaxFrames) return double.PositiveInfinity;
            var before = ProcessorTime.OfThread;
            game.Step(InputSimulator.Frame);
            var frame = ProcessorTime.OfThread - before;
            if (frame > longest) longest = frame;
            Thread.Sleep(1);
        }
        return longest.TotalMilliseconds;
    }
}
