using System.Diagnostics;
using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>Lets many players use the complete game at random, on all cores. Prints the last steps before each broken rule, or all steps of a
/// single player.</summary>
static class MonkeyVerb
{
    const int PrintedStepCount = 12;

    public static int Run(string[] args)
    {
        var options = NumberOptions.Read(args, "--lives", "--seed");
        var (lifeCount, firstSeed) = (options.GetValueOrDefault("--lives", 100), options.GetValueOrDefault("--seed", 1));
        // Lost connections are part of the test, so log only errors.
        Log.MinLevel = LogLevel.Error;
        var watch = Stopwatch.StartNew();
        var (faultCount, stepCount) = (0, 0);
        Parallel.For(firstSeed, firstSeed + lifeCount, new() { MaxDegreeOfParallelism = Environment.ProcessorCount }, seed =>
        {
            using var monkey = new Monkey(seed);
            var fault = monkey.Play();
            Interlocked.Add(ref stepCount, monkey.Steps.Count);
            if (fault is not null) Interlocked.Increment(ref faultCount);
            else if (lifeCount > 1) return;
            lock (args)
            {
                foreach (var step in monkey.Steps.TakeLast(lifeCount > 1 ? PrintedStepCount : int.MaxValue)) Console.WriteLine(step);
                if (fault is not null) Console.WriteLine($"WRONG: {fault}\n    Repeat it with ./tool monkey --lives 1 --seed {seed}\n");
            }
        });
        Console.WriteLine(
            $"{lifeCount} lives from seed {firstSeed}, {stepCount} steps, {watch.Elapsed.TotalSeconds:0} s, {faultCount} with faults");
        return faultCount == 0 ? 0 : 1;
    }
}
