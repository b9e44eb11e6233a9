namespace Trillium.Events;

/// <summary>An opponent in a race. The seed always generates the same results, so none have to be stored.</summary>
/// <param name="Bot">Index of the opponent's kind in <see cref="GroupBotForConfig.BotConfigs"/>.</param>
public sealed record ParticipantData(string Name, string Country, int Bot, int Seed)
{
    const int MaxLevelsPerSession = 6;

    /// <summary>Upper limit of the levels played in a race.</summary>
    const int MaxLevels = 10_000;

    /// <summary>Generates the levels that the opponent wins in a race.</summary>
    /// <param name="winRate">Fraction of the played levels that the opponent wins.</param>
    /// <returns>Time of each win in hours since the start of the race, and its points. Not sorted.</returns>
    public IEnumerable<(double Hour, int Points)> Play(BotConfigureForRemote opponentKind, double raceHours, double levelsPerHour, double winRate)
    {
        var random = new Random(Seed);
        var remainingLevels = (int)Math.Min(MaxLevels, Math.Round(levelsPerHour * raceHours * GetRandomNumber(0.9, 1.1)));
        while (remainingLevels > 0)
        {
            var hour = raceHours * opponentKind.GetTime(random.NextDouble());
            var levelsInRow = Math.Min(remainingLevels, random.Next(1, MaxLevelsPerSession + 1));
            for (; levelsInRow > 0; levelsInRow--, remainingLevels--)
            {
                hour += GetRandomNumber(2, 8) / 60;
                var points = random.Next((int)opponentKind.MinScore, (int)opponentKind.MaxScore + 1);
                if (random.NextDouble() < winRate && hour <= raceHours) yield return (hour, points);
            }
        }

        double GetRandomNumber(double from, double to) => double.Lerp(from, to, random.NextDouble());
    }
}
