using Trillium.Board;
using Trillium.Engine;
using Trillium.Levels;
using Trillium.Tools;

namespace Trillium.Tests;

/// <summary>The difficulty of the levels is measured on a simulated board, which must therefore follow the rules of the real one.</summary>
public sealed class SimulatedGameTests
{
    [Fact]
    public void Simulated_game_matches_the_real_board_after_each_tap()
    {
        var database = new LevelDatabase(Content.Folder);
        HashSet<TileEffectType> testedEffects = [];
        var (wonCount, lostCount) = (0, 0);
        for (var index = 11; index < 600; index += 21)
        {
            var layout = new BoardLayout(database.GetLevelData(index)!);
            testedEffects.UnionWith(layout.Tiles.Select(tile => tile.Effect));
            foreach (var seed in (int[])[1, 2])
            {
                var random = new Random(seed);
                var kinds = database.Tiles[..(5 + 5 * seed)];
                var dealt = TileDealer.Deal(layout.Level, kinds, random);
                var game = new SimulatedGame(layout, kinds.Length, dealt);
                var board = new RealBoard(game, dealt);
                if (new HastyPlayer(game, random).Play().IsWon) wonCount++;
                else lostCount++;
                board.Check();
            }
        }
        Assert.True(wonCount > 3 && lostCount > 3);
        Assert.Equal(Enum.GetValues<TileEffectType>(), testedEffects.Order());
    }
}
