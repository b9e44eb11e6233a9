using System.Diagnostics;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Ports;
using Trillium.Social;

namespace Trillium.Tools;

/// <summary>Games with nothing but the cloud in them, each in a process of its own.</summary>
static class CloudTasks
{
    const double Frame = 1 / 60.0;

    /// <summary>Milliseconds of the longest frame until somebody has signed in, and until rankings were read a number of times.</summary>
    public static int Frames(string[] words)
    {
        using var folder = new TemporaryFolder();
        var (game, cloud) = Open(folder.Path, neighbours: 400);
        using (cloud)
        {
            AutoLogin.Start();
            var signIn = Longest(game, () => LoginManager.IsLoggedIn && !LoginManager.IsLoggingIn && UserManager.I.CurrentUser is not null);
            var answers = 0;
            var reading = 0.0;
            for (var i = 1; i <= 30; i++)
            {
                LeaderboardManager.I.Caching.Clear();
                LeaderboardManager.I.GetTopRanks(Boards.Players, callback: _ => answers++);
                LeaderboardManager.I.GetAroundRanks(Boards.Players, 20, callback: _ => answers++);
                reading = Math.Max(reading, Longest(game, () => answers == i * 2));
            }
            return Child.Tell(signIn, reading);
        }
    }

    /// <summary>Adds to one number again and again. Answers where it stands at last, and the milliseconds that each step took.</summary>
    public static int Write(string[] words)
    {
        var changes = int.Parse(words[1]);
        var (game, cloud) = Open(words[0], neighbours: 0);
        using (cloud)
        {
            AutoLogin.Start();
            Longest(game, () => LoginManager.IsLoggedIn && !LoginManager.IsLoggingIn);
            var path = $"UserJourneys/{LoginManager.CurrentUser!.Id}";
            var figures = new List<double>();
            for (var i = 0; i < changes; i++)
            {
                var watch = Stopwatch.StartNew();
                var isDone = false;
                cloud.Documents.Transact(path, journey =>
                    new() { ["steps"] = journey.Fields.Whole("steps") + 1 }, answer => isDone = answer.Succeeded);
                while (!isDone) Step(game);
                figures.Add(watch.Elapsed.TotalMilliseconds);
            }
            // The others may not be through yet: what counts is the last one's word.
            var steps = 0L;
            cloud.Documents.Read(path, answer => steps = answer.Value!.Fields.Whole("steps"));
            while (steps == 0) Step(game);
            return Child.Tell([steps, .. figures]);
        }
    }

    static (Game Game, LocalCloud Cloud) Open(string folder, int neighbours)
    {
        var game = new Game();
        game.Register(new DataFolder(folder));
        var cloud = new LocalCloud(Path.Combine(folder, "cloud"), DeviceKey.Open(Path.Combine(folder, "key")), new() { Neighbours = neighbours });
        game.Register<ICloud>(cloud);
        return (game, cloud);
    }

    static double Longest(Game game, Func<bool> isThere)
    {
        var longest = TimeSpan.Zero;
        while (!isThere())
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
