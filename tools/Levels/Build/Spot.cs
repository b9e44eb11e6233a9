namespace Trillium.Tools;

/// <summary>Position of a tile's lower left corner, in half tiles. A tile is two wide and two high.</summary>
readonly record struct Spot(int X, int Y)
{
    /// <summary>Lower left corners of the tile's four quarters.</summary>
    public Spot[] Quarters => [this, Moved(1, 0), Moved(0, 1), Moved(1, 1)];

    public Spot Moved(int x, int y) => new(X + x, Y + y);

    /// <summary>Returns the tile's position after the board was rotated by 90 degrees clockwise.</summary>
    public Spot Rotated() => new(Y, -X - 2);

    public bool Overlaps(Spot other) => Math.Abs(X - other.X) < 2 && Math.Abs(Y - other.Y) < 2;
}
