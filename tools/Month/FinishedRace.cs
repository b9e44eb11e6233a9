using Trillium.Events;

namespace Trillium.Tools;

/// <summary>How a race of the simulated player ended.</summary>
/// <param name="Coins">What the podium promised.</param>
sealed record FinishedRace(Standing[] Standings, int Coins)
{
    public override string ToString()
    {
        var own = Standings.First(standing => standing.IsUser);
        return $"place {own.Place,2} with {own.Score,3}  first {ScoreOf(1),3}  third {ScoreOf(3),3}  tenth {ScoreOf(10),3}  {Coins,4} coins";
    }

    int ScoreOf(int place) => Standings[place - 1].Score;
}
