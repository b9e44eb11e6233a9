using Trillium.SpecialWeek;

namespace Trillium.Tools;

/// <summary>Plays all games of the seasonal events on the real table. Repeats lost games.</summary>
static class HolidayVerb
{
    /// <summary>The number of hearts of a player.</summary>
    const int MaxAttempts = 5;

    public static int Run(string[] feasts)
    {
        int won = 0, all = 0;
        foreach (var type in SpecialWeekType.All.Where(type => feasts.Length == 0 || feasts.Contains(type.OriginName)))
        {
            var games = Enumerable.Range(0, SpecialWeekChest.All.Count * SpecialWeekMasterData.GamesPerLevel).AsParallel().AsOrdered()
                .Select(game => Play(type, game)).ToList();
            var lost = games.Where(game => game.Result.Outcome != "won")
                .Select(game => $"  day {game.Day + 1}, game {game.Game + 1}: {game.Result.Outcome}");
            Console.WriteLine($"{type.OriginName,-14} won {games.Count(game => game.Result.Outcome == "won")} of {games.Count}"
                + $"  at once {games.Count(game => game is { Try: 1, Result.Outcome: "won" })}"
                + $"  longest {games.Max(game => game.Result.Seconds):0} s");
            foreach (var line in lost) Console.WriteLine(line);
            won += games.Count(game => game.Result.Outcome == "won");
            all += games.Count;
        }
        Console.WriteLine($"won {won} of {all}");
        return won == all ? 0 : 1;
    }

    static (int Day, int Game, int Try, TableGame.Result Result) Play(SpecialWeekType type, int number)
    {
        var data = new SpecialWeekUserData { CurrentProgressLevel = number, StartObjectIndex = number * 10 };
        var setup = SpecialWeekGames.Build(type, data);
        var (day, game) = data.CurrentLevel;
        for (var attempt = 1; ; attempt++)
        {
            var result = new TableGame(setup, attempt).Play();
            if (result.Outcome == "won" || attempt == MaxAttempts) return (day, game, attempt, result);
        }
    }
}
