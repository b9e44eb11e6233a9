using Trillium.Events;

namespace Trillium.Tools;

/// <summary>Result of a race.</summary>
/// <param name="Coins">Coins that the result screen has shown.</param>
sealed record FinishedRace(Standing[] Standings, int Coins)
{
    public override string ToString()
    {
        var own = Standings.First(standing => standing.IsUser);
        return $"place {own.Place,2} with {own.Score,3}  first {GetScore(1),3}  third {GetScore(3),3}  tenth {GetScore(10),3}  {Coins,4} coins";
    }

    int GetScore(int place) => Standings[place - 1].Score;
}
