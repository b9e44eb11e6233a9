using Trillium.Object3D;

namespace Trillium.Tests;

/// <summary>Tests the layouts of the pieces on the 3D table.</summary>
public sealed class LayoutTests
{
    /// <summary>The numbers after each name are the numbers of pieces in a layout with one, two and three layers.</summary>
    [Theory]
    [InlineData("star", 24, 48, 72)]
    [InlineData("christmas_tree", 39, 78, 114)]
    [InlineData("gift", 42, 84, 126)]
    [InlineData("valentine_gift_box", 42, 84, 126)]
    [InlineData("christmas_snow_flake", 30, 60, 90)]
    [InlineData("christmas_bell", 39, 78, 117)]
    [InlineData("christmas_stocking", 51, 99, 147)]
    [InlineData("christmas_candy_cane", 36, 72, 105)]
    [InlineData("heart", 33, 66, 96)]
    [InlineData("valentine_heart", 33, 66, 96)]
    [InlineData("christmas_reindeer", 48, 96, 144)]
    [InlineData("valentine_cupid_bow", 24, 48, 72)]
    [InlineData("valentine_ring", 24, 48, 72)]
    [InlineData("flower", 30, 60, 90)]
    [InlineData("valentine_flower", 30, 60, 90)]
    [InlineData("house", 33, 66, 99)]
    [InlineData("valentine_house", 33, 66, 99)]
    [InlineData("valentine_heart_key", 30, 60, 90)]
    [InlineData("pyramid", 0, 3, 12)]
    [InlineData("rectangle", 63, 126, 192)]
    [InlineData("no such layout", 147, 147, 147)]
    [InlineData("", 147, 147, 147)]
    public void Layouts_consist_of_triples_of_pieces_that_do_not_overlap(string type, params int[] pieceCounts)
    {
        for (var layers = 1; layers <= pieceCounts.Length; layers++)
        {
            var cells = CreateLayout(type, layers);
            Assert.Equal(pieceCounts[layers - 1], cells.Count);
            Assert.Equal(0, cells.Count % 3);
            var overlapping = from one in cells
                              from other in cells
                              where one != other && one.Y == other.Y && Math.Abs(one.X - other.X) < 0.999f && Math.Abs(one.Z - other.Z) < 0.999f
                              select (one, other);
            Assert.Empty(overlapping);
            Assert.Equal(cells.Count, cells.Distinct().Count());
            Assert.Equal(cells.Select(cell => cell.Y).Order(), cells.Select(cell => cell.Y));
        }
    }

    [Theory]
    [InlineData("pyramid1", "4", "", "", 30)]
    [InlineData("pyramid1", "8", "", "", 204)]
    // The two surplus pieces are kept. They would be omitted only if both were near the middle.
    [InlineData("pyramid2", "1", "2", "", 2)]
    [InlineData("pyramid2", "6", "", "", 147)]
    [InlineData("rectangle", "2", "3", "4", 24)]
    [InlineData("rectangle", "", "3", "4", 147)]
    [InlineData("star", "", "", "", 24)]
    [InlineData("star", "two", "", "", 24)]
    [InlineData("star", "-2", "", "", 24)]
    public void Layout_has_the_requested_size_or_a_default_one(string type, string layer, string row, string column, int count)
    {
        var layout = new Dictionary<string, string> { ["type"] = type, ["layer"] = layer, ["row"] = row, ["column"] = column };
        var cells = MahjongMapCreator.GetMaps(layout);
        Assert.Equal(count, cells.Count);
    }

    [Fact]
    public void Pyramid_omits_pieces_beside_the_middle_of_its_lowest_layer()
    {
        var cells = CreateLayout("pyramid", 3);
        Assert.DoesNotContain(new(0, 0, -1), cells);
        Assert.DoesNotContain(new(-1, 0, 0), cells);
        Assert.Equal(new(0, 2, 0), cells[^1]);
    }

    [Fact]
    public void Pieces_added_to_complete_the_last_triple_lie_on_top() => Assert.Equal([new(3, 2, 4), new(4, 2, 4)], CreateLayout("heart", 2)[^2..]);

    static List<MahjongTileLogic> CreateLayout(string type, int layers) =>
        MahjongMapCreator.GetMaps(new Dictionary<string, string> { ["type"] = type, ["layer"] = $"{layers}" });
}
