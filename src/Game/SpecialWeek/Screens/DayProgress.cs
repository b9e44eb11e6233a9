using Trillium.Engine;

namespace Trillium.SpecialWeek;

/// <summary>On the card after a game: the chest of the day, and how many of its games are won.</summary>
sealed class DayProgress : Box
{
    const int Games = SpecialWeekMasterData.GamesPerLevel;

    public DayProgress(SpecialWeekArt art, SpecialWeekUserData data, bool isWon)
    {
        Size = new(700, 390);
        // Who has won the last game of a day is a day further already.
        var (day, game) = data.CurrentLevel;
        var won = isWon && game == 0 ? Games : game;
        DayStop stop = new(art, won == Games ? day - 1 : day, won, isOpen: true, isPresent: won < Games)
        {
            Anchor = Anchor.Center, Y = 70, Zoom = 1.9f,
        };
        Add(stop);
        if (isWon) Game.Scope.After(0.4f, () => stop.Marks[won - 1].Punch(0.4f, 0.5f));
    }
}
