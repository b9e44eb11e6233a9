using System.Diagnostics;
using Trillium.Engine;
using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>Tests the board with random input until this number of taps is reached.</summary>
static class MonkeyVerb
{
    public static int Run(string[] args)
    {
        var minTaps = args.Length > 0 ? int.Parse(args[0]) : 1_000_000;
        var kinds = new LevelDatabase(Content.Folder).Tiles;
        var clock = Stopwatch.StartNew();
        int taps = 0, games = 0, won = 0, faults = 0;
        Parallel.For(0, Environment.ProcessorCount, worker =>
        {
            for (var seed = worker; Volatile.Read(ref taps) < minTaps && faults == 0; seed += Environment.ProcessorCount)
            {
                var random = new Random(seed);
                var monkey = new Monkey(RandomLevel.Create(random), kinds[..random.Next(1, 12)], seed);
                if (monkey.Play() is { } fault)
                {
                    Interlocked.Increment(ref faults);
                    Console.WriteLine($"game {seed}: {fault}");
                }
                Interlocked.Add(ref taps, monkey.Taps);
                Interlocked.Increment(ref games);
                if (monkey.IsWon) Interlocked.Increment(ref won);
            }
        });
        Console.WriteLine($"{taps} taps in {games} games, {won} won, in {clock.Elapsed.TotalSeconds:0} s");
        return faults;
    }
}
