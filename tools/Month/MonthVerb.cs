using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Shop;

namespace Trillium.Tools;

/// <summary>Simulates a player, by default for a month. Each evening, checks that the amounts in the game match the rewards and expenses. Then checks
/// that a player with a certain habit misses nothing.</summary>
static class MonthVerb
{
    /// <summary>Days at the beginning that do not count when the balance of coins is judged.</summary>
    const int WarmUpDays = 7;

    /// <summary>Days after which the player changes to the other device.</summary>
    const int DaysPerDevice = 3;

    /// <summary>With --levels, the settings only change after this number of days.</summary>
    const int DaysWithFixedSettings = 35;

    /// <summary>Limits for a balanced number of coins: enough to choose what to buy, but not to buy everything.</summary>
    const int MinBalancedCoins = 300, MaxBalancedCoins = 3000;

    /// <summary>Maximum median of the seconds between winning a level and the next board, if the player continues directly.</summary>
    const double MaxSecondsToNextLevel = 5;

    public static int Run(string[] args)
    {
        var options = NumberOptions.Read(args, "--days", "--levels", "--seed", "--habits");
        var (days, seed) = (options.GetValueOrDefault("--days", 31), options.GetValueOrDefault("--seed", 1));
        if (options.TryGetValue("--habits", out var habitCount)) return HabitCheck.Run(seed, habitCount) ? 0 : 1;
        int? levelsPerDay = options.TryGetValue("--levels", out var levels) ? levels : null;

        var (errorCount, previousPictureCount, balancedEvenings, daysWithoutGift) = (0, 1, 0, 0);
        // Invalid settings and lost connections are part of the simulation, so only errors count.
        using var logCapture = Log.Capture(ReportError, LogLevel.Error);
        using var player = new SimulatedPlayer(seed);
        for (var day = 1; day <= days; day++)
        {
            var firstEntryIndex = player.Ledger.EntryCount;
            player.PlayDay(levelsPerDay);
            if (day > WarmUpDays && Stock.Coins.Count is >= MinBalancedCoins and <= MaxBalancedCoins) balancedEvenings++;
            if (!player.Ledger.HasGift(firstEntryIndex)) daysWithoutGift++;
            var boosterCount = BoosterType.AllBoosters.Sum(booster => booster.Stock.Count);
            Console.WriteLine($"day {day,2}  level {GameData.LevelNumber,3}  {NumberLabel.GroupThousands(Stock.Coins.Count),7} coins  "
                + $"{boosterCount,3} boosters  {player.Ledger.GetExpected("ladybirds"),3} ladybirds  {player.Ledger.GetExpected("pieces"),2} pieces  "
                + player.Ledger.DescribeSources([Stock.Coins.Name], firstEntryIndex) + player.SimulatedErrors + player.Configuration.LastChange);
            var completePictureCount = ThemeManager.I.Items.Count(theme => theme.IsCollect);
            if (completePictureCount > previousPictureCount) Console.WriteLine($"        picture {completePictureCount - 1} is complete");
            previousPictureCount = completePictureCount;
            foreach (var error in player.Ledger.Audit().Concat(player.Configuration.FindMissingEvents())) ReportError(error);
            player.Sleep(mayChangeSettings: levelsPerDay is null || day > DaysWithFixedSettings);
            if (day % DaysPerDevice == 0) player.ChangeDevice();
        }
        Console.WriteLine($"coins a day:    {player.Ledger.DescribeSources([Stock.Coins.Name], days: days)}");
        Console.WriteLine(
            $"boosters a day: {player.Ledger.DescribeSources([.. BoosterType.AllBoosters.Select(booster => booster.Title)], days: days)}");
        var secondsToNextLevel = player.SecondsToNextLevel.Order().ElementAtOrDefault(player.SecondsToNextLevel.Count / 2);
        Console.WriteLine(
            $"from last tap to next board: {secondsToNextLevel:0.0} s, at most {MaxSecondsToNextLevel} s ({player.SecondsToNextLevel.Count} wins)");
        foreach (var race in player.Races) Console.WriteLine($"race: {race}");
        Console.WriteLine($"races that paid: {player.Races.Count(race => race.Coins > 0)} of {player.Races.Count}");
        Console.WriteLine($"evenings after the first week with {MinBalancedCoins} to {MaxBalancedCoins} coins: {balancedEvenings} of "
            + $"{Math.Max(0, days - WarmUpDays)}");
        Console.WriteLine($"days without a chest, a piece or a gift: {daysWithoutGift}");
        Console.WriteLine($"{days} days, {player.Ledger.EntryCount} entries, {errorCount} errors");
        return HabitCheck.Run(seed, habitCount: 1) && errorCount == 0 && secondsToNextLevel <= MaxSecondsToNextLevel ? 0 : 1;

        void ReportError(string error)
        {
            errorCount++;
            Console.WriteLine($"        WRONG: {error}");
        }
    }
}
