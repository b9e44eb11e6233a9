using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>Simulates many players who share a cloud, and checks its database: over unreliable connections and with attackers, for months, or with a
/// server that is killed repeatedly.</summary>
static class TownVerb
{
    public static int Run(string[] args)
    {
        var (days, months, servedMinutes, seed) = (30, 0, 0, 1);
        for (var i = 0; i + 1 < args.Length; i += 2)
        {
            if (args[i] == "--days") days = int.Parse(args[i + 1]);
            if (args[i] == "--months") months = int.Parse(args[i + 1]);
            if (args[i] == "--served") servedMinutes = int.Parse(args[i + 1]);
            if (args[i] == "--seed") seed = int.Parse(args[i + 1]);
        }
        using var folder = new TemporaryFolder();
        // Rejected requests are expected, so do not log them.
        using var logCapture = Log.Capture(_ => { });
        var log = new AuditLog();
        var random = new Random(seed);
        var summary = servedMinutes > 0 ? ServedTown.Run(servedMinutes, folder.Path, random, log)
            : months > 0 ? TownMonths.Run(months, folder.Path, random, log)
            : SimulatedTown.Run(days, folder.Path, random, log);
        foreach (var error in log.Errors.Distinct().Take(20)) Console.WriteLine($"! {error}");
        Console.WriteLine($"{log.SentMessages.Count} messages, {log.PaidGifts.Count} gifts, {log.FailedRequestCount} requests rejected");
        Console.WriteLine($"{summary}, {log.RequestCount} requests, {log.Errors.Count} errors");
        return log.Errors.Count == 0 ? 0 : 1;
    }
}
