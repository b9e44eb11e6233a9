using System.Numerics;

namespace Trillium.Levels;

/// <summary>A position on the board: column, row (0 at the bottom of the screen) and layer (0 at the top). Equality compares only column and
/// row.</summary>
public readonly record struct ElementPosition(
    int X,
    int Y,
    int LayerId,
    StackTileData StackTileData = default,
    Vector2 Offset = default)
{
    /// <summary>Returns the next cell of the same layer in this direction.</summary>
    public ElementPosition GetNeighbour(Direction side)
    {
        var (x, y) = side.Step();
        return new(X + x, Y + y, LayerId);
    }

    public bool Equals(ElementPosition other) => X == other.X && Y == other.Y;

    public override int GetHashCode() => (X + Y) * (X + Y + 1) / 2 + Y;

    public override string ToString() => $"(x:{X}, y:{Y}, layerId:{LayerId})";
}
