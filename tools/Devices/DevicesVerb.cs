using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>Simulates players who use one account on two or three devices, and checks that their progress is merged correctly.</summary>
static class DevicesVerb
{
    public static int Run(string[] args)
    {
        var options = NumberOptions.Read(args, "--lives", "--seed");
        var (playerCount, seed) = (options.GetValueOrDefault("--lives", 100), options.GetValueOrDefault("--seed", 1));
        var failedPlayerCount = 0;
        Parallel.For(seed, seed + playerCount, new() { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) }, playerSeed =>
        {
            using var simulation = new MultiDeviceSimulation(playerSeed);
            // Lost connections are part of the test, so only errors count.
            using var logSubscription = Log.Capture(simulation.Errors.Add, LogLevel.Error);
            SafeCall.Try("The simulation", simulation.Run);
            if (simulation.Errors.Count == 0) return;
            Interlocked.Increment(ref failedPlayerCount);
            lock (args)
            {
                foreach (var error in simulation.Errors.Distinct().Take(4)) Console.WriteLine($"player {playerSeed}: {error}");
                if (playerCount == 1) foreach (var action in simulation.Actions) Console.WriteLine(action);
            }
        });
        Console.WriteLine($"{playerCount} players, {failedPlayerCount} with errors");
        return failedPlayerCount == 0 ? 0 : 1;
    }
}
