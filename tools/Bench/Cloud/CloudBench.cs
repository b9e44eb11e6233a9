using Trillium.Cloud;
using Trillium.Engine;
using Housekeeping = Trillium.Cloud.Housekeeping;

namespace Trillium.Tools;

/// <summary>Measures how much a cloud in the same process slows down the game, and how fast a cloud with many players responds.</summary>
static class CloudBench
{
    const int ProcessCount = 3, ChangesPerProcess = 300;
    const int RankedPlayers = 100_000, RankRequests = 200;

    public static IEnumerable<Metric> Run()
    {
        var longestFrames = BenchProcess.Run("cloud-frames");
        yield return Metric.AtMost("cloud: ms of the longest frame while signing in", longestFrames[0], 4);
        yield return Metric.AtMost("cloud: ms of the longest frame while reading rankings", longestFrames[1], 4);
        foreach (var metric in MeasureSharedFile()) yield return metric;
        yield return Metric.AtMost("cloud: ms for a rank among 100,000", MeasureRank(), 20);
        foreach (var metric in CrowdBench.Run()) yield return metric;
        foreach (var metric in RogueBench.Run()) yield return metric;
    }

    /// <summary>Lets several processes change the same document in a shared file at the same time. No change may be lost.</summary>
    static IEnumerable<Metric> MeasureSharedFile()
    {
        using var folder = new TemporaryFolder();
        // Create the device ID in advance, so that the processes do not create different ones.
        _ = new DataFolder(folder.Path).DeviceId;
        var writers = Enumerable.Range(0, ProcessCount)
            .Select(_ => Task.Run(() => BenchProcess.Run("cloud-writer", folder.Path, $"{ChangesPerProcess}"))).ToList();
        var times = writers.SelectMany(writer => writer.Result[1..]).Order().ToList();
        var savedChanges = writers.Max(writer => writer.Result[0]);
        yield return Metric.AtLeast($"cloud: changes saved by {ProcessCount} processes", savedChanges, ProcessCount * ChangesPerProcess);
        yield return Metric.AtMost("cloud: ms for an answer, median", times[times.Count / 2], 50);
        yield return Metric.AtMost("cloud: ms for an answer, longest", times[^1], 1000);
    }

    /// <summary>Returns the milliseconds in which 99 % of the requests for a player's rank are answered.</summary>
    static double MeasureRank()
    {
        using var folder = new TemporaryFolder();
        using var store = new Store(new SqliteDatabase(Path.Combine(folder.Path, "cloud.db")), TimeProvider.System);
        var random = new Random(1);
        store.Begin();
        Housekeeping.CreateLeaderboards(store);
        for (var i = 0; i < RankedPlayers; i++)
        {
            store.Write(Leaderboards.GetPath(Leaderboards.Players, $"g{i}"), new()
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
