using System.Diagnostics;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;
using Trillium.Social;

namespace Trillium.Tools;

/// <summary>Benchmark tasks for <see cref="CloudBench"/>. Each runs in a process of its own.</summary>
static class CloudTasks
{
    const double FrameSeconds = 1 / 60.0;

    /// <summary>Reports the longest frame while the user signs in, and the longest while leaderboards are read, both in milliseconds.</summary>
    public static int MeasureFrames(string[] args)
    {
        using var folder = new TemporaryFolder();
        var (game, cloud) = Open(folder.Path, neighbourCount: 400);
        using (cloud)
        {
            AutoLogin.Start();
            var longestWhileSigningIn =
                MeasureLongestFrame(game, () => LoginManager.IsLoggedIn && !LoginManager.IsLoggingIn && UserManager.I.CurrentUser is not null);
            var answerCount = 0;
            var longestWhileReading = 0.0;
            for (var i = 1; i <= 30; i++)
            {
                LeaderboardManager.I.Caching.Clear();
                LeaderboardManager.I.GetTopRanks(Leaderboards.Players, callback: _ => answerCount++);
                LeaderboardManager.I.GetAroundRanks(Leaderboards.Players, 20, callback: _ => answerCount++);
                longestWhileReading = Math.Max(longestWhileReading, MeasureLongestFrame(game, () => answerCount == i * 2));
            }
            return BenchProcess.Report(longestWhileSigningIn, longestWhileReading);
        }
    }

    /// <summary>Increments a number in the cloud repeatedly. Reports the number afterwards, followed by the milliseconds that each change
    /// took.</summary>
    public static int MeasureWrites(string[] args)
    {
        var changeCount = int.Parse(args[1]);
        var (game, cloud) = Open(args[0], neighbourCount: 0);
        using (cloud)
        {
            AutoLogin.Start();
            MeasureLongestFrame(game, () => LoginManager.IsLoggedIn && !LoginManager.IsLoggingIn);
            var path = $"UserJourneys/{LoginManager.CurrentUser!.Id}";
            var times = new List<double>();
            for (var i = 0; i < changeCount; i++)
            {
                var watch = Stopwatch.StartNew();
                var isDone = false;
                cloud.Documents.Transact(path, document =>
                    new() { ["steps"] = document.Fields.GetLong("steps") + 1 }, answer => isDone = answer.Succeeded);
                while (!isDone) Step(game);
                times.Add(watch.Elapsed.TotalMilliseconds);
            }
            // Other processes may still be writing, so the benchmark uses the highest value that any of them reports.
            var finalValue = 0L;
            cloud.Documents.Read(path, answer => finalValue = answer.Value!.Fields.GetLong("steps"));
            while (finalValue == 0) Step(game);
            return BenchProcess.Report([finalValue, .. times]);
        }
    }

    static (Game Game, LocalCloud Cloud) Open(string folder, int neighbourCount)
    {
        var game = new Game();
        game.Register(new DataFolder(folder));
        var cloud =
            new LocalCloud(
                Path.Combine(folder, "cloud"), DeviceKey.OpenOrCreate(Path.Combine(folder, "key")), new() { MaxNeighbours = neighbourCount });
        game.Register<ICloud>(cloud);
        return (game, cloud);
    }

    static double MeasureLongestFrame(Game game, Func<bool> isDone)
    {
        var longest = TimeSpan.Zero;
        while (!isDone())
        {
            var timeBefore = ProcessorTime.OfThread;
            game.Step(FrameSeconds);
            if (ProcessorTime.OfThread - timeBefore is var frameTime && frameTime > longest) longest = frameTime;
            Thread.Sleep(TimeSpan.FromSeconds(FrameSeconds));
        }
        return longest.TotalMilliseconds;
    }

    static void Step(Game game)
    {
        game.Step(0);
        Thread.Sleep(0);
    }
}
