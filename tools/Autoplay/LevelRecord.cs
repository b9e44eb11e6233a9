using Trillium.Levels;

namespace Trillium.Tools;

/// <summary>How the games of one level went. The closest call is the fullest dock in a game that was still won.</summary>
sealed record LevelRecord(int Number, int Games, int Won, double Taps, int ClosestCall)
{
    public double Share => (double)Won / Games;

    public static LevelRecord Play(int number, LevelData level, IEnumerable<TileData> kinds, int games)
    {
        var board = new PaperBoard(level);
        var dealt = kinds.Take(level.ElementsPerLevel).ToArray();
        var results = Enumerable.Range(1, games)
            .Select(seed => new SensiblePlayer(new BoardTable(board, dealt, new Random(seed))).Play())
            .ToList();
        return new(
            number,
            games,
            results.Count(result => result.Won),
            results.Average(result => result.Taps),
            results.Where(result => result.Won).Select(result => result.Fullest).DefaultIfEmpty().Max());
    }

    public override string ToString() => $"{Number,4}  won {Share,4:0%}  taps {Taps,3:0}  closest call {ClosestCall} in the dock";
}
