using System.Numerics;
using Trillium.Levels;

namespace Trillium.Board;

/// <summary>Makes a tile part of a pile, of which only the top one shows its picture and can be taken. It stays with the tile
/// in the dock, from where it may come back onto the pile.</summary>
public sealed class StackTileEffect : TileEffect
{
    Vector2 step;

    public override TileEffectType EffectType => TileEffectType.Stack;

    public override bool IsClickAllowed => Tile.IsBesideDock || !Level.Board.Tiles.Any(IsAbove);

    public override bool IsShuffleAllowed => true;

    protected override void OnCreated()
    {
        var (x, y) = Level.GetCellData(Tile.ElementPosition).EffectDirection.Step();
        step = new(x, y);
    }

    public override void OnTileSubmitted()
    {
        Tile.Face.ShowsIcon = true;
        if (!Tile.IsOnBoard) return;
        foreach (var above in Level.Board.Tiles.Where(IsAbove).ToList())
            Level.MoveTile(above, At(above.ElementPosition.StackTileData.StackIndex - 1));
    }

    public override void BeforeTileUndo() => Tile.SetPosition(At(Level.Board.GetStackTiles(Tile.ElementPosition).Count));

    ElementPosition At(int height) => Tile.ElementPosition with { StackTileData = new(height, step * height) };

    bool IsAbove(TileBehavior other) =>
        other.IsStackTile(Tile.ElementPosition)
        && other.ElementPosition.StackTileData.StackIndex > Tile.ElementPosition.StackTileData.StackIndex;
}
