using Trillium.Cloud;
using Trillium.Engine;
using Housekeeping = Trillium.Cloud.Housekeeping;

namespace Trillium.Tools;

/// <summary>What the cloud costs the game that runs it, and how it bears many players.</summary>
static class CloudBench
{
    const int Processes = 3, Changes = 300;
    const int Ranked = 100_000, Asked = 200;

    public static IEnumerable<Measure> Run()
    {
        var frames = Child.Run("cloud-frames");
        yield return Measure.AtMost("cloud: ms of the longest frame while signing in", frames[0], 4);
        yield return Measure.AtMost("cloud: ms of the longest frame while reading rankings", frames[1], 4);
        foreach (var measure in Share()) yield return measure;
        yield return Measure.AtMost("cloud: ms for a rank among 100,000", Rank(), 20);
        foreach (var measure in Crowd.Run()) yield return measure;
        foreach (var measure in Rogues.Run()) yield return measure;
    }

    /// <summary>Several games change one document in one file at the same time.</summary>
    static IEnumerable<Measure> Share()
    {
        using var folder = new TemporaryFolder();
        // They are one player's, who has played before.
        _ = new DataFolder(folder.Path).DeviceId;
        var writers = Enumerable.Range(0, Processes).Select(_ => Task.Run(() => Child.Run("cloud-writer", folder.Path, $"{Changes}"))).ToList();
        var times = writers.SelectMany(writer => writer.Result[1..]).Order().ToList();
        var steps = writers.Max(writer => writer.Result[0]);
        yield return Measure.AtLeast($"cloud: changes that {Processes} processes kept of {Processes * Changes}", steps, Processes * Changes);
        yield return Measure.AtMost("cloud: ms for an answer, median", times[times.Count / 2], 50);
        yield return Measure.AtMost("cloud: ms for an answer, longest", times[^1], 1000);
    }

    /// <summary>All but the slowest in a hundred take at most this long.</summary>
    static double Rank()
    {
        using var folder = new TemporaryFolder();
        using var store = new Store(new SqliteDatabase(Path.Combine(folder.Path, "cloud.db")), TimeProvider.System);
        var random = new Random(1);
        store.Begin();
        Housekeeping.Prepare(store);
        for (var i = 0; i < Ranked; i++)
        {
            store.Write(Ranks.PathOf(Boards.Players, $"g{i}"), new()
            {
                ["leaderboardId"] = Boards.Players, ["uid"] = $"g{i}", ["value"] = random.Next(1000), ["pushedAt"] = Marker.Now,
            });
        }
        store.Commit();
        var times = new List<double>();
        for (var i = 0; i < Asked; i++)
        {
            var caller = new Caller(store, new(), $"g{random.Next(Ranked)}");
            var start = TimeProvider.System.GetTimestamp();
            Ranks.GetRank(caller, new() { ["leaderboardId"] = Boards.Players });
            times.Add(TimeProvider.System.GetElapsedTime(start).TotalMilliseconds);
        }
        return times.Order().ElementAt(Asked * 99 / 100);
    }
}
