using Trillium.SpecialWeek;

namespace Trillium.Tools;

/// <summary>What a player knows of the weeks of the feasts: the games won in each, and that the third one of a day brings its chest.</summary>
sealed class FeastDiary(SimulatedPlayer player)
{
    const string Games = "games of feasts";

    /// <summary>A wrong clock may lead to a feast of another year.</summary>
    static readonly SpecialWeekMasterData[] weeks =
        [.. SpecialWeekType.All.SelectMany(type => Enumerable.Range(2025, 3).Select(year => new SpecialWeekMasterData(type, type.FirstDay(year))))];

    readonly Dictionary<string, int> won = [];

    public static readonly Tally Tally = new(Games, () => weeks.Sum(week => SpecialWeekManager.GetUserData(week).CurrentProgressLevel));

    /// <summary>The game died without a word, perhaps before the last win was kept.</summary>
    public void Recall()
    {
        foreach (var week in weeks) won[week.StartDateString] = SpecialWeekManager.GetUserData(week).CurrentProgressLevel;
    }

    public void OnWin()
    {
        var week = SpecialWeekGameModeController.I.Week!.StartDateString;
        var games = won[week] = won.GetValueOrDefault(week) + 1;
        player.Note(Games, 1, "won");
        if (games % SpecialWeekMasterData.GamesPerLevel > 0) return;
        foreach (var reward in SpecialWeekChest.RewardsOf(games / SpecialWeekMasterData.GamesPerLevel - 1))
            player.Note(SimulatedPlayer.NameOf(reward.Kind)!, reward.Quantity, "feast");
    }
}
