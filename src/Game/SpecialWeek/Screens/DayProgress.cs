using Trillium.Engine;

namespace Trillium.SpecialWeek;

/// <summary>Shown after a game: the chest of the day, and how many of its games are won.</summary>
sealed class DayProgress : Box
{
    /// <summary>Number of games on each day.</summary>
    const int Games = SpecialWeekMasterData.GamesPerLevel;

    public DayProgress(SpecialWeekArt art, SpecialWeekUserData data, bool isWon)
    {
        Size = new(700, 390);
        // After the last game of a day, the data already refer to the next day.
        var (day, game) = data.CurrentLevel;
        var won = isWon && game == 0 ? Games : game;
        DayStop stop = new(art, won == Games ? day - 1 : day, won, isOpen: true, isCurrent: won < Games)
        {
            Anchor = Anchor.Center, Y = 70, Zoom = 1.9f,
        };
        Add(stop);
        if (isWon) Game.Scope.After(0.4f, () => stop.Marks[won - 1].Punch(0.4f, 0.5f));
    }
}
