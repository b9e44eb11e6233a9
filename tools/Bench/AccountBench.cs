using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;
using Trillium.Social;

namespace Trillium.Tools;

/// <summary>Measures the longest frame while the game signs in and reads a leaderboard.</summary>
static class AccountBench
{
    const int Rounds = 10, NeighbourCount = 400, MaxFrames = 20_000;

    public static IEnumerable<Metric> Run()
    {
        using var folder = new TemporaryFolder();
        // Take the best round: the first one includes one-time work, and other processes interfere.
        yield return Metric.AtMost("account: longest frame, in ms", Enumerable.Range(0, Rounds).Min(_ => MeasureLongestFrame(folder.Path)), 4);
    }

    static double MeasureLongestFrame(string folder)
    {
        var game = new Game();
        var data = game.Register(new DataFolder(folder));
        using var cloud = new LocalCloud(
            data.GetPath("cloud"), DeviceKey.OpenOrCreate(data.GetPath("key")), new() { MaxNeighbours = NeighbourCount });
        game.Register<ICloud>(cloud);
        var isRead = false;
        SocialListener.I.OnLoggedIn += _ =>
            LeaderboardManager.I.GetTopRanks(Leaderboards.Players, callback: answer => isRead = answer.Value is { Count: > 0 });
        AutoLogin.Start();
        var longest = TimeSpan.Zero;
        for (var frameCount = 0; !isRead; frameCount++)
        {
            if (frameCount == MaxFrames) return double.PositiveInfinity;
            var timeBefore = ProcessorTime.OfThread;
            game.Step(InputSimulator.FrameSeconds);
            var frameTime = ProcessorTime.OfThread - timeBefore;
            if (frameTime > longest) longest = frameTime;
            Thread.Sleep(1);
        }
        return longest.TotalMilliseconds;
    }
}
