namespace Trillium.Tools;

/// <summary>Compares the outlines of figures, scaled to the same size.</summary>
sealed class Outlines
{
    const int Side = 16;

    /// <summary>Figures that overlap by a larger share than this are similar.</summary>
    const double MaxOverlap = 0.75;

    readonly Dictionary<Figure, HashSet<Spot>> known = [];

    /// <param name="isRotated">Whether one of them is rotated by 90 degrees.</param>
    public bool AreSimilar(Figure one, Figure other, bool isRotated = false) => GetOverlap(one, other, isRotated) > MaxOverlap;

    double GetOverlap(Figure one, Figure other, bool isRotated)
    {
        var seen = isRotated ? GetOutline(one).Select(spot => new Spot(spot.Y, Side - 1 - spot.X)).ToHashSet() : GetOutline(one);
        return (double)seen.Intersect(GetOutline(other)).Count() / seen.Union(GetOutline(other)).Count();
    }

    HashSet<Spot> GetOutline(Figure figure) => known.TryGetValue(figure, out var outline) ? outline : known[figure] = Draw(new(figure));

    static HashSet<Spot> Draw(FigureShape shape)
    {
        double width = shape.Right - shape.Left, height = shape.Top - shape.Bottom, size = Math.Max(width, height);
        return
        [
            .. from column in Enumerable.Range(0, Side)
               from row in Enumerable.Range(0, Side)
               let x = shape.Left + (width - size) / 2 + (column + 0.5) * size / Side
               let y = shape.Bottom + (height - size) / 2 + (row + 0.5) * size / Side
               where shape.Covers(new((int)Math.Floor(x), (int)Math.Floor(y)))
               select new Spot(column, row),
        ];
    }
}
