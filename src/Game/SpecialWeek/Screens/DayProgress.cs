using Trillium.Engine;

namespace Trillium.SpecialWeek;

/// <summary>Shown after a game of a feast: the chest of the day, and how many of the day's games are won.</summary>
sealed class DayProgress : Box
{
    /// <summary>Number of games on each day.</summary>
    const int GamesPerDay = SpecialWeekMasterData.GamesPerLevel;

    public DayProgress(SpecialWeekArt art, SpecialWeekUserData progress, bool isWon)
    {
        Size = new(700, 390);
        // When the last game of a day is won, the stored progress already refers to the next day.
        var (day, game) = progress.CurrentLevel;
        var wins = isWon && game == 0 ? GamesPerDay : game;
        DayStop dayStop = new(art, wins == GamesPerDay ? day - 1 : day, wins, isOpen: true, isCurrent: wins < GamesPerDay)
        {
            Anchor = Anchor.Center, Y = 70, Zoom = 1.9f,
        };
        Add(dayStop);
        if (isWon) Game.Scope.After(0.4f, () => dayStop.Marks[wins - 1].Punch(0.4f, 0.5f));
    }
}
