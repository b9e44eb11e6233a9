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
