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
            var (steps, fault) = Play(seed);
            Interlocked.Add(ref stepCount, steps.Count);
            if (fault is not null) Interlocked.Increment(ref faultCount);
            else if (lifeCount > 1) return;
            lock (args)
            {
                foreach (var step in steps.TakeLast(lifeCount > 1 ? PrintedStepCount : int.MaxValue)) Console.WriteLine(step);
                if (fault is not null) Console.WriteLine($"WRONG: {fault}\n    Repeat it with ./tool monkey --lives 1 --seed {seed}\n");
            }
        });
        Console.WriteLine(
            $"{lifeCount} lives from seed {firstSeed}, {stepCount} steps, {watch.Elapsed.TotalSeconds:0} s, {faultCount} with faults");
        return faultCount == 0 ? 0 : 1;
    }

    /// <summary>Plays one life. An exception is a fault of this life and does not end the others.</summary>
    static (IReadOnlyList<string> Steps, string? Fault) Play(int seed)
    {
        IReadOnlyList<string> steps = [];
        try
        {
            using var monkey = new Monkey(seed);
            steps = monkey.Steps;
            return (steps, monkey.Play());
        }
        catch (Exception error)
        {
            return (steps, $"{error}");
        }
    }
}
