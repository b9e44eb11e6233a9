namespace Trillium.Tools;

/// <summary>The shape of a figure's ground, for patterns that depend on where a tile lies in it.</summary>
sealed class FigureShape(Figure figure)
{
    readonly HashSet<Spot> covered = [.. figure.Ground.SelectMany(spot => spot.Quarters)];

    public int Left { get; } = figure.Ground.Min(spot => spot.X);
    public int Right { get; } = figure.Ground.Max(spot => spot.X) + 2;
    public int Bottom { get; } = figure.Ground.Min(spot => spot.Y);
    public int Top { get; } = figure.Ground.Max(spot => spot.Y) + 2;

    /// <summary>The left half is the right one in a mirror.</summary>
    public bool IsMirrored => figure.Ground.All(spot => figure.Ground.Contains(Mirrored(spot)));

    /// <summary>Whether there is ground at this half tile.</summary>
    public bool Covers(Spot quarter) => covered.Contains(quarter);

    public Spot Mirrored(Spot spot) => spot with { X = Left + Right - 2 - spot.X };

    /// <summary>Half tiles between the tile's middle and the upright axis.</summary>
    public int FromAxis(Spot spot) => Math.Abs(2 * spot.X + 2 - Left - Right) / 2;

    /// <summary>Where the tile's middle lies between the upright axis, 0, and the sides, 1.</summary>
    public double Aside(Spot spot) => (double)Math.Abs(2 * spot.X + 2 - Left - Right) / (Right - Left);

    /// <summary>Where the tile's middle lies between foot, 0, and top, 1.</summary>
    public double Up(Spot spot) => (double)(spot.Y + 1 - Bottom) / (Top - Bottom);

    /// <summary>The way around the figure's middle, clockwise from 0 at its foot to 1.</summary>
    public double Turn(Spot spot) => 0.5 + Math.Atan2(2 * spot.X + 2 - Left - Right, 2 * spot.Y + 2 - Bottom - Top) / Math.Tau;

    /// <summary>Tiles between the tile's middle and that of the figure.</summary>
    public double FromMiddle(Spot spot) => double.Hypot(2 * spot.X + 2 - Left - Right, 2 * spot.Y + 2 - Bottom - Top) / 4;

    /// <summary>There is no ground beside the tile, nor above or below it.</summary>
    public bool IsCorner(Spot spot)
    {
        return (IsFree(-1, 0, 0, 1) || IsFree(2, 0, 0, 1)) && (IsFree(0, -1, 1, 0) || IsFree(0, 2, 1, 0));

        bool IsFree(int x, int y, int alongX, int alongY) =>
            !covered.Contains(spot.Moved(x, y)) && !covered.Contains(spot.Moved(x + alongX, y + alongY));
    }

    /// <summary>The tile belongs to a copy of the figure in its middle that is so many times smaller.</summary>
    public bool Echoes(Spot spot, double times)
    {
        return spot.Quarters.All(quarter => covered.Contains(new(Grown(quarter.X, Left + Right), Grown(quarter.Y, Bottom + Top))));

        int Grown(int place, int ends) => (int)Math.Floor((ends + (2 * place + 1 - ends) * times) / 2);
    }

    /// <summary>The tile is one of the pairs that lie on four tiles each, one pair across, the next upright, like the blocks of a floor.</summary>
    public bool IsParquet(Spot spot)
    {
        var (x, y) = (FromAxis(spot) - (Right - Left) / 2 % 2, spot.Y - Bottom);
        return (x / 4 + y / 4) % 2 == 0 ? x % 2 == 1 && y % 4 == 1 : x % 4 == 2 && y % 2 == 0;
    }

    /// <summary>Half tiles of ground around the tile on all sides.</summary>
    public int Inside(Spot spot)
    {
        for (var margin = 1; ; margin++)
            for (var x = -margin; x < 2 + margin; x++)
                for (var y = -margin; y < 2 + margin; y++)
                    if (!covered.Contains(new(spot.X + x, spot.Y + y))) return margin - 1;
    }

    public bool TouchesDetail(Spot spot) => figure.Details.Any(spot.Overlaps);
}
