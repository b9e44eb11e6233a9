using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Shop;

namespace Trillium.Tools;

/// <summary>Lets a simulated player live with the real game for a month. Each evening the game's own numbers must be those that its screens
/// have promised.</summary>
static class MonthVerb
{
    const int FirstWeek = 7;

    /// <summary>How long a player stays with one device before they take up the other.</summary>
    const int DaysAtDevice = 3;

    /// <summary>Where the levels of a day are given the settings are the usual ones for so long, and change only then.</summary>
    const int QuietDays = 35;

    /// <summary>With fewer coins a player has no choice, and with more no wish.</summary>
    const int FewCoins = 300, ManyCoins = 3000;

    /// <summary>For whoever clicks on, half of the time.</summary>
    const double LongestWayOn = 5;

    public static int Run(string[] words)
    {
        var (days, seed, levels) = (31, 1, (int?)null);
        for (var i = 0; i + 1 < words.Length; i += 2)
        {
            if (words[i] == "--days") days = int.Parse(words[i + 1]);
            else if (words[i] == "--seed") seed = int.Parse(words[i + 1]);
            else if (words[i] == "--levels") levels = int.Parse(words[i + 1]);
            else return Usage();
        }
        if (words.Length % 2 == 1) return Usage();

        // Settings and networks that fail are part of the life.
        Log.Lowest = LogLevel.Error;
        using var player = new SimulatedPlayer(seed);
        var (wrong, collected, content, empty) = (0, 1, 0, 0);
        for (var day = 1; day <= days; day++)
        {
            var former = player.Ledger.Count;
            player.LiveADay(levels);
            if (day > FirstWeek && Stock.Coins.Count is >= FewCoins and <= ManyCoins) content++;
            if (!player.Ledger.HasGift(former)) empty++;
            var boosters = BoosterType.AllBoosters.Sum(booster => booster.Stock.Count);
            Console.WriteLine($"day {day,2}  level {GameData.GetCurrentLevel() + 1,3}  {Number.Group(Stock.Coins.Count),7} coins  "
                + $"{boosters,3} boosters  {player.Ledger.Owed("ladybirds"),3} ladybirds  {player.Ledger.Owed("pieces"),2} pieces  "
                + player.Ledger.Sources([Stock.Coins.Name], former) + player.Trouble + player.Owner.News);
            var pictures = ThemeManager.I.Items.Count(theme => theme.IsCollect);
            if (pictures > collected) Console.WriteLine($"        picture {pictures - 1} is complete");
            collected = pictures;
            foreach (var fault in player.Ledger.Audit().Concat(player.Owner.Missing()))
            {
                wrong++;
                Console.WriteLine($"        WRONG: {fault}");
            }
            player.Sleep(isRestless: levels is null || day > QuietDays);
            if (day % DaysAtDevice == 0) player.ChangeDevice();
        }
        Console.WriteLine($"coins a day:    {player.Ledger.Sources([Stock.Coins.Name], days: days)}");
        Console.WriteLine($"boosters a day: {player.Ledger.Sources([.. BoosterType.AllBoosters.Select(booster => booster.Title)], days: days)}");
        var wayOn = player.WaysOn.Order().ElementAtOrDefault(player.WaysOn.Count / 2);
        Console.WriteLine($"from the last tap to the next board: {wayOn:0.0} s, at most {LongestWayOn} s ({player.WaysOn.Count} wins)");
        foreach (var race in player.Races) Console.WriteLine($"race: {race}");
        Console.WriteLine($"races that paid: {player.Races.Count(race => race.Coins > 0)} of {player.Races.Count}");
        Console.WriteLine($"evenings after the first week with {FewCoins} to {ManyCoins} coins: {content} of {Math.Max(0, days - FirstWeek)}");
        Console.WriteLine($"days without a chest, a piece or a gift: {empty}");
        Console.WriteLine($"{days} days, {player.Ledger.Count} bookings, {wrong} wrong");
        return wrong == 0 && wayOn <= LongestWayOn ? 0 : 1;
    }

    static int Usage()
    {
        Console.Error.WriteLine("usage: ./tool month [--days N] [--levels A_DAY] [--seed S]");
        return 1;
    }
}
