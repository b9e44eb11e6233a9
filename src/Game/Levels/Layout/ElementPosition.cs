using System.Numerics;

namespace Trillium.Levels;

/// <summary>A tile's place on the board: column, row (0 is the lowest on the screen) and layer (0 is the top one). Two places are equal
/// when column and row agree, whatever the layer.</summary>
public readonly record struct ElementPosition(
    int X,
    int Y,
    int LayerId,
    StackTileData StackTileData = default,
    Vector2 Offset = default)
{
    /// <summary>The next cell of the same layer on that side of the screen.</summary>
    public ElementPosition Neighbour(Direction side)
    {
        var (x, y) = side.Step();
        return new(X + x, Y + y, LayerId);
    }

    public bool Equals(ElementPosition other) => X == other.X && Y == other.Y;

    public override int GetHashCode() => (X + Y) * (X + Y + 1) / 2 + Y;

    public override string ToString() => $"(x:{X}, y:{Y}, layerId:{LayerId})";
}
