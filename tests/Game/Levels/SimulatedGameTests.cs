using Trillium.Board;
using Trillium.Engine;
using Trillium.Levels;
using Trillium.Tools;

namespace Trillium.Tests;

/// <summary>The levels are tuned on a simulated board, so it must follow the rules of the real one.</summary>
public sealed class SimulatedGameTests
{
    [Fact]
    public void Simulated_game_matches_the_real_board_after_each_tap()
    {
        var database = new LevelDatabase(Content.Folder);
        HashSet<TileEffectType> met = [];
        var (won, lost) = (0, 0);
        for (var index = 11; index < 600; index += 21)
        {
            var layout = new BoardLayout(database.GetLevelData(index)!);
            met.UnionWith(layout.Tiles.Select(tile => tile.Effect));
            foreach (var seed in (int[])[1, 2])
            {
                var random = new Random(seed);
                var kinds = database.Tiles[..(5 + 5 * seed)];
                var dealt = TileDealer.Deal(layout.Level, kinds, random);
                var game = new SimulatedGame(layout, kinds.Length, dealt);
                var board = new RealBoard(game, dealt);
                if (new HastyPlayer(game, random).Play().IsWon) won++;
                else lost++;
                board.Check();
            }
        }
        Assert.True(won > 3 && lost > 3);
        Assert.Equal(Enum.GetValues<TileEffectType>(), met.Order());
    }
}
