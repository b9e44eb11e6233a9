namespace Trillium.Events;

/// <summary>An opponent. All that they will ever win follows from their seed, so that nothing has to be kept of how far they are.</summary>
/// <param name="Bot">Their kind: its place in the list of their group.</param>
public sealed record ParticipantData(string Name, string Country, int Bot, int Seed)
{
    const int LongestSitting = 6;

    /// <summary>More levels than anybody plays in a race.</summary>
    const int Most = 10_000;

    /// <summary>What they win in a race of this many hours: some levels at a sitting, then nothing for a while.</summary>
    /// <param name="winRate">How many of their levels they win, between 0 and 1.</param>
    /// <returns>When, in hours from its beginning, and how many points. Not in order.</returns>
    public IEnumerable<(double Hour, int Points)> Play(BotConfigureForRemote bot, double hours, double levelsPerHour, double winRate)
    {
        var random = new Random(Seed);
        var left = (int)Math.Min(Most, Math.Round(levelsPerHour * hours * Between(0.9, 1.1)));
        while (left > 0)
        {
            var hour = hours * bot.MomentOf(random.NextDouble());
            for (var sitting = Math.Min(left, random.Next(1, LongestSitting + 1)); sitting > 0; sitting--, left--)
            {
                hour += Between(2, 8) / 60;
                var points = random.Next((int)bot.MinScore, (int)bot.MaxScore + 1);
                if (random.NextDouble() < winRate && hour <= hours) yield return (hour, points);
            }
        }

        double Between(double from, double to) => double.Lerp(from, to, random.NextDouble());
    }
}
