using Trillium.Board;
using Trillium.Levels;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class TileDealerTests
{
    static readonly TileData[] kinds = [.. Enumerable.Range(0, 12).Select(i => new TileData(i, $"{i}", $"{i}", 0))];

    [Fact]
    public void Every_kind_comes_in_triples_and_no_cell_is_used_twice()
    {
        for (var seed = 0; seed < 200; seed++)
        {
            var random = new Random(seed);
            var level = RandomLevel.Create(random);
            var dealt = TileDealer.Deal(level, kinds[..random.Next(1, 13)], random).Tiles;

            Assert.Equal(level.GetAmountOfFilledCells() / 3 * 3, dealt.Length);
            Assert.All(dealt.GroupBy(tile => tile.TileData), kind => Assert.Equal(0, kind.Count() % 3));
            Assert.Equal(dealt.Length, dealt.DistinctBy(tile => (tile.ElementPosition.X, tile.ElementPosition.Y,
                tile.ElementPosition.LayerId, tile.ElementPosition.StackTileData.StackIndex)).Count());
        }
    }

    [Fact]
    public void First_tile_of_each_triple_is_on_the_topmost_free_layer_and_the_others_at_most_two_below()
    {
        var layer = new Layer([.. Enumerable.Repeat(new LayerRow([.. Enumerable.Repeat(new CellData(true), 6)]), 6)]);
        var level = new LevelData { BottomLayerWidth = 6, BottomLayerHeight = 6, Layers = [.. Enumerable.Repeat(layer, 5)] };
        var tileLayers = TileDealer.Deal(level, kinds, new Random(1)).Tiles.Select(tile => tile.ElementPosition.LayerId).ToArray();

        var firstTileLayers = tileLayers.Where((_, i) => i % 3 == 0).ToArray();
        Assert.Equal(firstTileLayers.Order(), firstTileLayers);
        Assert.All(tileLayers.Chunk(3), triple => Assert.InRange(triple.Max() - triple[0], 0, 2));
    }

    /// <summary>Rotation varies the look of levels, and must not change how they play.</summary>
    [Fact]
    public void Rotated_level_plays_like_the_original()
    {
        Assert.Equal(DescribeTiles(quarterTurns: 0), DescribeTiles(quarterTurns: 1));
        Assert.Equal(DescribeTiles(quarterTurns: 0), DescribeTiles(quarterTurns: 3));

        static string[] DescribeTiles(int quarterTurns)
        {
            var draft = new LevelDraft();
            draft.Add([new(0, 0), new(2, 0), new(4, 0), new(0, 2), new(0, 4), new(2, 4)]);
            draft.Add([new(1, 1), new(1, 3), new(3, 1)]);
            draft.Layers[0][new(4, 0)] = new(true, TileEffectType.Crate);
            draft.Layers[0][new(0, 4)] = new(true, TileEffectType.Link, Direction.Right);
            for (; quarterTurns > 0; quarterTurns--) draft.Rotate();
            var tiles = new BoardLayout(draft.ToLevel(3, [])).Tiles;
            return [.. tiles.Select(tile => $"{tile.Position.LayerId} {tile.Effect} in {tile.Neighbours.Count} by {tile.CoveredBy.Count} "
                + $"on {tile.Covers.Count} with {tile.Partner is not null}").Order()];
        }
    }
}
