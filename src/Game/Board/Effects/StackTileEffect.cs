using System.Numerics;
using Trillium.Levels;

namespace Trillium.Board;

/// <summary>Makes a tile part of a stack, of which only the top tile is free. Tiles keep this effect in the dock, because they may return.</summary>
public sealed class StackTileEffect : TileEffect
{
    Vector2 stackDirection;

    public override TileEffectType EffectType => TileEffectType.Stack;

    public override bool IsClickAllowed => Tile.IsBesideDock || !Level.Board.Tiles.Any(IsAbove);

    public override bool IsShuffleAllowed => true;

    protected override void OnCreated()
    {
        var (x, y) = Level.GetCellData(Tile.ElementPosition).EffectDirection.Step();
        stackDirection = new(x, y);
    }

    public override void OnTileSubmitted()
    {
        Tile.Face.ShowsIcon = true;
        if (!Tile.IsOnBoard) return;
        foreach (var above in Level.Board.Tiles.Where(IsAbove).ToList())
            Level.MoveTile(above, GetPosition(above.ElementPosition.StackTileData.StackIndex - 1));
    }

    public override void BeforeTileUndo() => Tile.SetPosition(GetPosition(Level.Board.GetStackTiles(Tile.ElementPosition).Count));

    ElementPosition GetPosition(int index) => Tile.ElementPosition with { StackTileData = new(index, stackDirection * index) };

    /// <summary>Whether the other tile is above this one in the same stack.</summary>
    bool IsAbove(TileBehavior other) =>
        other.IsStackTile(Tile.ElementPosition)
        && other.ElementPosition.StackTileData.StackIndex > Tile.ElementPosition.StackTileData.StackIndex;
}
