namespace Trillium.Tools;

/// <summary>Compares figures as one sees them at a glance: by their outlines, each as large as fits into a square.</summary>
sealed class Outlines
{
    const int Side = 16;

    /// <summary>The share of their ground that two may have in common when one lies on the other.</summary>
    const double MostAlike = 0.75;

    readonly Dictionary<Figure, HashSet<Spot>> known = [];

    /// <param name="isTurned">One of them is turned by a quarter against the other.</param>
    public bool AreAlike(Figure one, Figure other, bool isTurned = false) => Likeness(one, other, isTurned) > MostAlike;

    double Likeness(Figure one, Figure other, bool isTurned)
    {
        var seen = isTurned ? Of(one).Select(spot => new Spot(spot.Y, Side - 1 - spot.X)).ToHashSet() : Of(one);
        return (double)seen.Intersect(Of(other)).Count() / seen.Union(Of(other)).Count();
    }

    HashSet<Spot> Of(Figure figure) => known.TryGetValue(figure, out var outline) ? outline : known[figure] = Draw(new(figure));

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
