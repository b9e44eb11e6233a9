using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>Lets players live with one garden on two devices, and audits what they have in the end.</summary>
static class DevicesVerb
{
    public static int Run(string[] words)
    {
        var (lives, seed) = (100, 1);
        for (var i = 0; i + 1 < words.Length; i += 2)
        {
            if (words[i] == "--lives") lives = int.Parse(words[i + 1]);
            if (words[i] == "--seed") seed = int.Parse(words[i + 1]);
        }
        // Lines that fail are what this is about.
        Log.Lowest = LogLevel.Error;
        var wrong = 0;
        Parallel.For(seed, seed + lives, new() { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount / 2) }, life =>
        {
            using var player = new TwoDevices(life);
            player.Live();
            if (player.Wrong.Count == 0) return;
            Interlocked.Increment(ref wrong);
            lock (words)
            {
                foreach (var fault in player.Wrong.Distinct().Take(4)) Console.WriteLine($"life {life}: {fault}");
                if (lives == 1) foreach (var line in player.Diary) Console.WriteLine(line);
            }
        });
        Console.WriteLine($"{lives} lives, {wrong} wrong");
        return wrong == 0 ? 0 : 1;
    }
}
