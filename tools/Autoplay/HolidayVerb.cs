using Trillium.SpecialWeek;

namespace Trillium.Tools;

/// <summary>Simulates the 3D games of the feasts, which are seasonal events, and reports the results.</summary>
static class HolidayVerb
{
    /// <summary>A player starts with five hearts, and each lost game costs one.</summary>
    const int MaxAttempts = 5;

    public static int Run(string[] feastNames)
    {
        var allNames = SpecialWeekType.All.Select(feast => feast.OriginName).ToList();
        if (feastNames.Except(allNames).FirstOrDefault() is { } unknown)
            throw new UsageException($"There is no feast \"{unknown}\", only {string.Join(", ", allNames)}.");
        int wonCount = 0, gameCount = 0;
        foreach (var feast in SpecialWeekType.All.Where(feast => feastNames.Length == 0 || feastNames.Contains(feast.OriginName)))
        {
            var games = Enumerable.Range(0, SpecialWeekChest.All.Count * SpecialWeekMasterData.GamesPerLevel).AsParallel().AsOrdered()
                .Select(game => Play(feast, game)).ToList();
            var lostGameLines = games.Where(game => game.Result.Outcome != "won")
                .Select(game => $"  day {game.Day + 1}, game {game.GameOfDay + 1}: {game.Result.Outcome}");
            Console.WriteLine($"{feast.OriginName,-14} won {games.Count(game => game.Result.Outcome == "won")} of {games.Count}"
                + $"  at once {games.Count(game => game is { Attempt: 1, Result.Outcome: "won" })}"
                + $"  longest {games.Max(game => game.Result.Seconds):0} s");
            foreach (var line in lostGameLines) Console.WriteLine(line);
            wonCount += games.Count(game => game.Result.Outcome == "won");
            gameCount += games.Count;
        }
        Console.WriteLine($"won {wonCount} of {gameCount}");
        return wonCount == gameCount ? 0 : 1;
    }

    static (int Day, int GameOfDay, int Attempt, TableGame.Result Result) Play(SpecialWeekType feast, int gameIndex)
    {
        var progress = new SpecialWeekUserData { CurrentProgressLevel = gameIndex, StartObjectIndex = gameIndex * 10 };
        var setup = SpecialWeekGames.Build(feast, progress);
        var (day, gameOfDay) = progress.CurrentLevel;
        for (var attempt = 1; ; attempt++)
        {
            var result = new TableGame(setup, attempt).Play();
            if (result.Outcome == "won" || attempt == MaxAttempts) return (day, gameOfDay, attempt, result);
        }
    }
}
