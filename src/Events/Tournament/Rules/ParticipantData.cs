namespace Trillium.Events;

/// <summary>An opponent in a race. The results are not stored, but generated from the seed.</summary>
/// <param name="Bot">Index of the opponent's kind in <see cref="GroupBotForConfig.BotConfigs"/>.</param>
public sealed record ParticipantData(string Name, string Country, int Bot, int Seed)
{
    const int MaxLevelsPerSession = 6;

    /// <summary>Maximum number of levels played in one period.</summary>
    const int MaxLevels = 10_000;

    /// <summary>Generates the levels that the opponent wins in one period: the race after the player has joined, or an extension of it.</summary>
    /// <param name="winRate">Fraction of the played levels that the opponent wins.</param>
    /// <returns>Time of each win in hours since the start of the period, and its points. Not sorted.</returns>
    public IEnumerable<(double Hour, int Points)> Play(BotConfigureForRemote opponentKind, double periodHours, double levelsPerHour, double winRate)
    {
        var random = new Random(Seed);
        var remainingLevels = (int)Math.Min(MaxLevels, Math.Round(levelsPerHour * periodHours * GetRandomNumber(0.9, 1.1)));
        while (remainingLevels > 0)
        {
            var hour = periodHours * opponentKind.GetTime(random.NextDouble());
            var levelsInRow = Math.Min(remainingLevels, random.Next(1, MaxLevelsPerSession + 1));
            for (; levelsInRow > 0; levelsInRow--, remainingLevels--)
            {
                hour += GetRandomNumber(2, 8) / 60;
                var points = random.Next((int)opponentKind.MinScore, (int)opponentKind.MaxScore + 1);
                if (random.NextDouble() < winRate && hour <= periodHours) yield return (hour, points);
            }
        }

        double GetRandomNumber(double from, double to) => double.Lerp(from, to, random.NextDouble());
    }
}
