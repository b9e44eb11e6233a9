using Trillium.SpecialWeek;

namespace Trillium.Tools;

/// <summary>Tracks how many games the player has won in each feast (seasonal event).</summary>
sealed class FeastTracker(SimulatedPlayer player)
{
    const string Games = "games of feasts";

    /// <summary>The feasts of several years, because a wrong clock may begin one of another year.</summary>
    static readonly SpecialWeekMasterData[] weeks =
        [.. SpecialWeekType.All.SelectMany(type => Enumerable.Range(2025, 3).Select(year => new SpecialWeekMasterData(type, type.FirstDay(year))))];

    readonly Dictionary<string, int> winsByStartDate = [];

    public static readonly TrackedAmount TrackedAmount =
        new(Games, () => weeks.Sum(week => SpecialWeekManager.GetUserData(week).CurrentProgressLevel));

    /// <summary>Called after a crash. Reads the stored numbers, because the last win may not have been saved.</summary>
    public void OnCrashed()
    {
        foreach (var week in weeks) winsByStartDate[week.StartDateString] = SpecialWeekManager.GetUserData(week).CurrentProgressLevel;
    }

    public void OnWin()
    {
        var startDate = SpecialWeekGameModeController.I.Week!.StartDateString;
        var winCount = winsByStartDate[startDate] = winsByStartDate.GetValueOrDefault(startDate) + 1;
        player.Record(Games, 1, "won");
        if (winCount % SpecialWeekMasterData.GamesPerLevel > 0) return;
        foreach (var reward in SpecialWeekChest.GetRewards(winCount / SpecialWeekMasterData.GamesPerLevel - 1))
            player.Record(SimulatedPlayer.GetName(reward.Kind)!, reward.Quantity, "feast");
    }
}
