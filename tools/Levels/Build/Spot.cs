namespace Trillium.Tools;

/// <summary>A tile's lower left corner on shape, in half tiles: a tile is two wide and two high.</summary>
readonly record struct Spot(int X, int Y)
{
    public Spot[] Quarters => [this, Moved(1, 0), Moved(0, 1), Moved(1, 1)];

    public Spot Moved(int x, int y) => new(X + x, Y + y);

    /// <summary>Where its tile lies when everything is turned by a quarter, clockwise.</summary>
    public Spot Turned() => new(Y, -X - 2);

    public bool Overlaps(Spot other) => Math.Abs(X - other.X) < 2 && Math.Abs(Y - other.Y) < 2;
}
