using System.Diagnostics;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;
using Trillium.Social;

namespace Trillium.Tools;

/// <summary>Tasks that run in processes of their own, with a game that contains only the cloud.</summary>
static class CloudTasks
{
    const double Frame = 1 / 60.0;

    /// <summary>Reports the longest frame in milliseconds: until the user has signed in, and while leaderboards are read.</summary>
    public static int MeasureFrames(string[] args)
    {
        using var folder = new TemporaryFolder();
        var (game, cloud) = Open(folder.Path, neighbours: 400);
        using (cloud)
        {
            AutoLogin.Start();
            var signIn =
                MeasureLongestFrame(game, () => LoginManager.IsLoggedIn && !LoginManager.IsLoggingIn && UserManager.I.CurrentUser is not null);
            var answers = 0;
            var reading = 0.0;
            for (var i = 1; i <= 30; i++)
            {
                LeaderboardManager.I.Caching.Clear();
                LeaderboardManager.I.GetTopRanks(Leaderboards.Players, callback: _ => answers++);
                LeaderboardManager.I.GetAroundRanks(Leaderboards.Players, 20, callback: _ => answers++);
                reading = Math.Max(reading, MeasureLongestFrame(game, () => answers == i * 2));
            }
            return BenchProcess.Report(signIn, reading);
        }
    }

    /// <summary>Increments a number repeatedly. Reports its last value and the milliseconds of each step.</summary>
    public static int MeasureWrites(string[] args)
    {
        var changes = int.Parse(args[1]);
        var (game, cloud) = Open(args[0], neighbours: 0);
        using (cloud)
        {
            AutoLogin.Start();
            MeasureLongestFrame(game, () => LoginManager.IsLoggedIn && !LoginManager.IsLoggingIn);
            var path = $"UserJourneys/{LoginManager.CurrentUser!.Id}";
            var figures = new List<double>();
            for (var i = 0; i < changes; i++)
            {
                var watch = Stopwatch.StartNew();
                var isDone = false;
                cloud.Documents.Transact(path, journey =>
                    new() { ["steps"] = journey.Fields.GetLong("steps") + 1 }, answer => isDone = answer.Succeeded);
                while (!isDone) Step(game);
                figures.Add(watch.Elapsed.TotalMilliseconds);
            }
            // Other processes may still be writing. The highest value counts.
            var steps = 0L;
            cloud.Documents.Read(path, answer => steps = answer.Value!.Fields.GetLong("steps"));
            while (steps == 0) Step(game);
            return BenchProcess.Report([steps, .. figures]);
        }
    }

    static (Game Game, LocalCloud Cloud) Open(string folder, int neighbours)
    {
        var game = new Game();
        game.Register(new DataFolder(folder));
        var cloud =
            new LocalCloud(Path.Combine(folder, "cloud"), DeviceKey.OpenOrCreate(Path.Combine(folder, "key")), new() { Neighbours = neighbours });
        game.Register<ICloud>(cloud);
        return (game, cloud);
    }

    static double MeasureLongestFrame(Game game, Func<bool> isDone)
    {
        var longest = TimeSpan.Zero;
        while (!isDone())
        {
            var before = ProcessorTime.OfThread;
            game.Step(Frame);
            if (ProcessorTime.OfThread - before is var time && time > longest) longest = time;
            Thread.Sleep(TimeSpan.FromSeconds(Frame));
        }
        return longest.TotalMilliseconds;
    }

    static void Step(Game game)
    {
        game.Step(0);
        Thread.Sleep(0);
    }
}
