using Trillium.Cloud;
using Trillium.Engine;
using Housekeeping = Trillium.Cloud.Housekeeping;

namespace Trillium.Tools;

/// <summary>Measures what the cloud costs the game that hosts it, and how it copes with many players.</summary>
static class CloudBench
{
    const int Processes = 3, Changes = 300;
    const int RankedPlayers = 100_000, RankRequests = 200;

    public static IEnumerable<Measure> Run()
    {
        var frames = BenchProcess.Run("cloud-frames");
        yield return Measure.AtMost("cloud: ms of the longest frame while signing in", frames[0], 4);
        yield return Measure.AtMost("cloud: ms of the longest frame while reading rankings", frames[1], 4);
        foreach (var measure in MeasureSharedFile()) yield return measure;
        yield return Measure.AtMost("cloud: ms for a rank among 100,000", MeasureRank(), 20);
        foreach (var measure in Crowd.Run()) yield return measure;
        foreach (var measure in Rogues.Run()) yield return measure;
    }

    /// <summary>Several processes change one document in a shared file at the same time.</summary>
    static IEnumerable<Measure> MeasureSharedFile()
    {
        using var folder = new TemporaryFolder();
        // All processes use the device id of one player.
        _ = new DataFolder(folder.Path).DeviceId;
        var writers = Enumerable.Range(0, Processes)
            .Select(_ => Task.Run(() => BenchProcess.Run("cloud-writer", folder.Path, $"{Changes}"))).ToList();
        var times = writers.SelectMany(writer => writer.Result[1..]).Order().ToList();
        var steps = writers.Max(writer => writer.Result[0]);
        yield return Measure.AtLeast($"cloud: changes saved by {Processes} processes", steps, Processes * Changes);
        yield return Measure.AtMost("cloud: ms for an answer, median", times[times.Count / 2], 50);
        yield return Measure.AtMost("cloud: ms for an answer, longest", times[^1], 1000);
    }

    /// <summary>Returns the 99th percentile.</summary>
    static double MeasureRank()
    {
        using var folder = new TemporaryFolder();
        using var store = new Store(new SqliteDatabase(Path.Combine(folder.Path, "cloud.db")), TimeProvider.System);
        var random = new Random(1);
        store.Begin();
        Housekeeping.CreateLeaderboards(store);
        for (var i = 0; i < RankedPlayers; i++)
        {
            store.Write(Ranks.GetPath(Leaderboards.Players, $"g{i}"), new()
            {
                ["leaderboardId"] = Leaderboards.Players, ["uid"] = $"g{i}", ["value"] = random.Next(1000), ["pushedAt"] = Marker.Now,
            });
        }
        store.Commit();
        var times = new List<double>();
        for (var i = 0; i < RankRequests; i++)
        {
            var caller = new Caller(store, new(), $"g{random.Next(RankedPlayers)}");
            var start = TimeProvider.System.GetTimestamp();
            Ranks.GetRank(caller, new() { ["leaderboardId"] = Leaderboards.Players });
            times.Add(TimeProvider.System.GetElapsedTime(start).TotalMilliseconds);
        }
        return times.Order().ElementAt(RankRequests * 99 / 100);
    }
}
