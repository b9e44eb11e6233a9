namespace Trillium.Events;

/// <summary>An opponent. Their results are generated from the seed, so no progress has to be stored.</summary>
/// <param name="Bot">Index of their kind in the group's list.</param>
public sealed record ParticipantData(string Name, string Country, int Bot, int Seed)
{
    const int MaxLevelsInRow = 6;

    /// <summary>Upper limit of the levels played in a race.</summary>
    const int MaxLevels = 10_000;

    /// <summary>Generates their won levels in a race: several levels in a row, then a longer break.</summary>
    /// <param name="winRate">Fraction of their levels that they win.</param>
    /// <returns>Time of each win in hours since the start of the race, and its points. Not sorted.</returns>
    public IEnumerable<(double Hour, int Points)> Play(BotConfigureForRemote bot, double hours, double levelsPerHour, double winRate)
    {
        var random = new Random(Seed);
        var remainingLevels = (int)Math.Min(MaxLevels, Math.Round(levelsPerHour * hours * GetRandomNumber(0.9, 1.1)));
        while (remainingLevels > 0)
        {
            var hour = hours * bot.GetTime(random.NextDouble());
            for (var levelsInRow = Math.Min(remainingLevels, random.Next(1, MaxLevelsInRow + 1)); levelsInRow > 0; levelsInRow--, remainingLevels--)
            {
                hour += GetRandomNumber(2, 8) / 60;
                var points = random.Next((int)bot.MinScore, (int)bot.MaxScore + 1);
                if (random.NextDouble() < winRate && hour <= hours) yield return (hour, points);
            }
        }

        double GetRandomNumber(double from, double to) => double.Lerp(from, to, random.NextDouble());
    }
}
