using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>Simulates many players who share a cloud, and checks its database.</summary>
static class TownVerb
{
    public static int Run(string[] args)
    {
        var options = NumberOptions.Read(args, "--days", "--months", "--served", "--seed");
        using var folder = new TemporaryFolder();
        // Rejected requests are expected, and so are warnings from other threads while a server is down.
        Log.MinLevel = LogLevel.Error;
        var log = new AuditLog();
        using var logCapture = Log.Capture(log.Errors.Add, LogLevel.Error);
        var random = new Random(options.GetValueOrDefault("--seed", 1));
        var summary = options.TryGetValue("--served", out var minutes) ? ServedTown.Run(minutes, folder.Path, random, log)
            : options.TryGetValue("--months", out var months) ? TownMonths.Run(months, folder.Path, random, log)
            : SimulatedTown.Run(options.GetValueOrDefault("--days", 30), folder.Path, random, log);
        foreach (var error in log.Errors.Distinct().Take(20)) Console.WriteLine($"! {error}");
        Console.WriteLine($"{log.SentMessages.Count} messages, {log.PaidGifts.Count} gifts, "
            + $"{log.FailedOrRogueRequestCount} failed requests, including those of attackers");
        Console.WriteLine($"{summary}, {log.RequestCount} requests, {log.Errors.Count} errors");
        return log.Errors.Count == 0 ? 0 : 1;
    }
}
