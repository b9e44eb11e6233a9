namespace Trillium.Tools;

/// <summary>Compares the filled outlines of figures, scaled to the same size.</summary>
sealed class Outlines
{
    const int GridSize = 16;

    /// <summary>Figures that overlap by a larger share than this are similar.</summary>
    const double MaxOverlap = 0.75;

    readonly Dictionary<Figure, HashSet<Spot>> outlines = [];

    /// <param name="isRotated">Whether the first figure is rotated by 90 degrees.</param>
    public bool AreSimilar(Figure one, Figure other, bool isRotated = false) => GetOverlap(one, other, isRotated) > MaxOverlap;

    double GetOverlap(Figure one, Figure other, bool isRotated)
    {
        var firstOutline = isRotated ? GetOutline(one).Select(spot => new Spot(spot.Y, GridSize - 1 - spot.X)).ToHashSet() : GetOutline(one);
        return (double)firstOutline.Intersect(GetOutline(other)).Count() / firstOutline.Union(GetOutline(other)).Count();
    }

    HashSet<Spot> GetOutline(Figure figure) => outlines.TryGetValue(figure, out var outline) ? outline : outlines[figure] = Rasterize(new(figure));

    static HashSet<Spot> Rasterize(FigureShape shape)
    {
        double width = shape.Right - shape.Left, height = shape.Top - shape.Bottom, size = Math.Max(width, height);
        return
        [
            .. from column in Enumerable.Range(0, GridSize)
               from row in Enumerable.Range(0, GridSize)
               let x = shape.Left + (width - size) / 2 + (column + 0.5) * size / GridSize
               let y = shape.Bottom + (height - size) / 2 + (row + 0.5) * size / GridSize
               where shape.Covers(new((int)Math.Floor(x), (int)Math.Floor(y)))
               select new Spot(column, row),
        ];
    }
}
