using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>Simulates players who use one account on two devices, and checks what they have in the end.</summary>
static class DevicesVerb
{
    public static int Run(string[] args)
    {
        var (lives, seed) = (100, 1);
        for (var i = 0; i + 1 < args.Length; i += 2)
        {
            if (args[i] == "--lives") lives = int.Parse(args[i + 1]);
            if (args[i] == "--seed") seed = int.Parse(args[i + 1]);
        }
        // Lost connections are part of the test, so log only errors.
        Log.MinLevel = LogLevel.Error;
        var failedLives = 0;
        Parallel.For(seed, seed + lives, new() { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) }, life =>
        {
            using var player = new TwoDeviceSimulation(life);
            player.Run();
            if (player.Errors.Count == 0) return;
            Interlocked.Increment(ref failedLives);
            lock (args)
            {
                foreach (var fault in player.Errors.Distinct().Take(4)) Console.WriteLine($"life {life}: {fault}");
                if (lives == 1) foreach (var line in player.Actions) Console.WriteLine(line);
            }
        });
        Console.WriteLine($"{lives} lives, {failedLives} wrong");
        return failedLives == 0 ? 0 : 1;
    }
}
