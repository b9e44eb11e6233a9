using Trillium.Engine;
using Trillium.Kit;
using Trillium.Object3D;

namespace Trillium.Tests;

public sealed class TableTests
{
    readonly Game game = new() { Random = new(1) };
    readonly Hand hand;
    string end = "";

    public TableTests()
    {
        hand = new(game);
        ObjectLoader.I.UpdatePrefabs("00-garden", 12);
    }

    TableLevel Lay(TableSetup setup)
    {
        var level = game.Root.Add(new TableLevel(setup));
        level.Won += () => end += "won";
        level.Lost += () => end += "lost";
        Assert.True(hand.WaitUntil(() => level is { IsBusy: false, Table.IsMoving: false }, atMost: 30));
        return level;
    }

    [Theory]
    [InlineData(null)]
    [InlineData(ExtraObjectType.HiddenObject)]
    [InlineData(ExtraObjectType.LinkedObject)]
    public void Whoever_takes_three_of_each_kind_wins(ExtraObjectType? extra)
    {
        var level = Lay(new() { Triples = 3, Extras = extra is { } kind ? [new(kind, 40)] : [] });
        Assert.Equal(extra is null ? 0 : extra == ExtraObjectType.LinkedObject ? 1 : 3, level.Pieces.Sum(piece => piece.ExtraObjects.Count));
        while (level.Pieces.Count > 0)
        {
            Assert.True(level.Tap(level.Pieces.First(piece => !piece.IsCovered)));
            hand.Wait(3);
        }
        Assert.Equal("won", end);
    }

    [Fact]
    public void Seven_that_do_not_match_lose_and_three_of_them_come_back()
    {
        var level = Lay(new() { Triples = 8 });
        while (end == "")
        {
            Assert.True(level.Tap(level.Pieces.First(piece => !piece.IsCovered && level.Holder.Pieces.All(docked => docked.Tile.Face != piece.Face))));
            hand.Wait(3);
        }
        Assert.Equal("lost", end);
        Assert.Equal(DockSize.Usual, level.Holder.Pieces.Count);

        level.Revive();
        Assert.True(hand.WaitUntil(() => !level.Table.IsMoving));
        Assert.Equal((20, 4), (level.Pieces.Count, level.Holder.Pieces.Count));
        Assert.All(level.Pieces, piece => Assert.True(MathF.Abs(piece.Place.X) < 4 && piece.Place.Z > -4.1f));
    }
}
