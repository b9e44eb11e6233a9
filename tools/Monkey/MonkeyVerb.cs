using System.Diagnostics;
using Trillium.Engine;
using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>Tests random levels with random input on all cores, until the given number of taps is reached or an error is found.</summary>
static class MonkeyVerb
{
    public static int Run(string[] args)
    {
        var minTaps = args.Length > 0 ? int.Parse(args[0]) : 1_000_000;
        var kinds = new LevelDatabase(Content.Folder).Tiles;
        var watch = Stopwatch.StartNew();
        int tapCount = 0, gameCount = 0, wonCount = 0, errorCount = 0;
        Parallel.For(0, Environment.ProcessorCount, worker =>
        {
            for (var seed = worker; Volatile.Read(ref tapCount) < minTaps && errorCount == 0; seed += Environment.ProcessorCount)
            {
                var random = new Random(seed);
                var monkey = new Monkey(RandomLevel.Create(random), kinds[..random.Next(1, 12)], seed);
                if (monkey.Play() is { } error)
                {
                    Interlocked.Increment(ref errorCount);
                    Console.WriteLine($"game {seed}: {error}");
                }
                Interlocked.Add(ref tapCount, monkey.TapCount);
                Interlocked.Increment(ref gameCount);
                if (monkey.IsWon) Interlocked.Increment(ref wonCount);
            }
        });
        Console.WriteLine($"{tapCount} taps in {gameCount} games, {wonCount} won, in {watch.Elapsed.TotalSeconds:0} s");
        return errorCount;
    }
}
