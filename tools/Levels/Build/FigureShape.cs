namespace Trillium.Tools;

/// <summary>Geometry of a figure's ground, which is its lowest layer.</summary>
sealed class FigureShape(Figure figure)
{
    readonly HashSet<Spot> groundQuarters = [.. figure.Ground.SelectMany(spot => spot.Quarters)];

    /// <summary>Edges of the ground, in half tiles.</summary>
    public int Left { get; } = figure.Ground.Min(spot => spot.X);
    public int Right { get; } = figure.Ground.Max(spot => spot.X) + 2;
    public int Bottom { get; } = figure.Ground.Min(spot => spot.Y);
    public int Top { get; } = figure.Ground.Max(spot => spot.Y) + 2;

    public bool IsSymmetric => figure.Ground.All(spot => figure.Ground.Contains(Mirrored(spot)));

    /// <summary>Whether there is ground at this quarter of a tile.</summary>
    public bool Covers(Spot quarter) => groundQuarters.Contains(quarter);

    public Spot Mirrored(Spot spot) => spot with { X = Left + Right - 2 - spot.X };

    /// <summary>Distance of the tile's centre from the vertical axis, in half tiles.</summary>
    public int GetAxisDistance(Spot spot) => Math.Abs(2 * spot.X + 2 - Left - Right) / 2;

    /// <summary>Distance of the tile's centre from the vertical axis: 0 on the axis, 1 at the sides.</summary>
    public double GetRelativeAxisDistance(Spot spot) => (double)Math.Abs(2 * spot.X + 2 - Left - Right) / (Right - Left);

    /// <summary>Height of the tile's centre: 0 at the bottom, 1 at the top.</summary>
    public double GetRelativeHeight(Spot spot) => (double)(spot.Y + 1 - Bottom) / (Top - Bottom);

    /// <summary>Angle around the figure's centre, clockwise from the bottom, as a share of a full turn.</summary>
    public double GetAngle(Spot spot) => 0.5 + Math.Atan2(2 * spot.X + 2 - Left - Right, 2 * spot.Y + 2 - Bottom - Top) / Math.Tau;

    /// <summary>Distance between the centres of the tile and the figure, in tiles.</summary>
    public double GetCenterDistance(Spot spot) => double.Hypot(2 * spot.X + 2 - Left - Right, 2 * spot.Y + 2 - Bottom - Top) / 4;

    /// <summary>Whether the tile is at a corner of the ground: its left or right side is free, and so is its upper or lower side.</summary>
    public bool IsCorner(Spot spot)
    {
        return (IsFree(-1, 0, 0, 1) || IsFree(2, 0, 0, 1)) && (IsFree(0, -1, 1, 0) || IsFree(0, 2, 1, 0));

        bool IsFree(int x, int y, int alongX, int alongY) =>
            !groundQuarters.Contains(spot.Moved(x, y)) && !groundQuarters.Contains(spot.Moved(x + alongX, y + alongY));
    }

    /// <summary>Whether the tile belongs to a copy of the figure that is smaller by this factor and lies in its centre.</summary>
    public bool IsInSmallerCopy(Spot spot, double factor)
    {
        return spot.Quarters.All(quarter => groundQuarters.Contains(new(Scale(quarter.X, Left + Right), Scale(quarter.Y, Bottom + Top))));

        int Scale(int position, int edgeSum) => (int)Math.Floor((edgeSum + (2 * position + 1 - edgeSum) * factor) / 2);
    }

    /// <summary>Whether the tile belongs to a parquet pattern: pairs of tiles, alternately horizontal and vertical.</summary>
    public bool IsParquet(Spot spot)
    {
        var (x, y) = (GetAxisDistance(spot) - (Right - Left) / 2 % 2, spot.Y - Bottom);
        return (x / 4 + y / 4) % 2 == 0 ? x % 2 == 1 && y % 4 == 1 : x % 4 == 2 && y % 2 == 0;
    }

    /// <summary>Distance between the tile and the edge of the ground, in half tiles.</summary>
    public int GetEdgeDistance(Spot spot)
    {
        for (var margin = 1; ; margin++)
            for (var x = -margin; x < 2 + margin; x++)
                for (var y = -margin; y < 2 + margin; y++)
                    if (!groundQuarters.Contains(new(spot.X + x, spot.Y + y))) return margin - 1;
    }

    public bool OverlapsDetail(Spot spot) => figure.Details.Any(spot.Overlaps);
}
