using System.Numerics;
using System.Runtime.InteropServices;
using Trillium.Engine;

namespace Trillium.Tools;

/// <summary>Compares all tile pictures at a small size, and lists the pairs that are easiest to confuse.</summary>
static class TileBench
{
    /// <summary>Size of the picture on a tile 56 pixels wide.</summary>
    const int Side = 45;
    /// <summary>Two pictures are also compared with an offset of up to this many points, because a small shift does not make them look
    /// different.</summary>
    const int MaxShift = 2;
    /// <summary>Number of points across a picture that can be distinguished at arm's length.</summary>
    const int Resolution = 15;
    const int ListedPairCount = 20;

    public static IEnumerable<Metric> Run()
    {
        var pictures = Picture.FindAll("tiles").ToArray();
        var samples = pictures.AsParallel().AsOrdered().Select(Sample).ToArray();
        var pairs = (from a in Enumerable.Range(0, pictures.Length).AsParallel()
                     from b in Enumerable.Range(a + 1, pictures.Length - a - 1)
                     select (Difference: GetDifference(samples[a], samples[b]), A: pictures[a], B: pictures[b]))
            .OrderBy(pair => pair.Difference).ToArray();
        foreach (var (difference, a, b) in pairs.Take(ListedPairCount)) Console.WriteLine($"      {difference:0.000}  {a} and {b}");
        yield return Metric.AtLeast("tiles: difference of the closest pair", pairs[0].Difference, 0.15);
    }

    /// <summary>Returns the picture on a cream tile, reduced to <see cref="Resolution"/> points in each direction. Each point has a brightness and
    /// two colour components.</summary>
    static Vector3[] Sample(Picture picture)
    {
        using var raster = picture.Artwork.Draw(Side / 160f);
        var cream = new Vector3(1, 0.98f, 0.92f);
        var colors = Enumerable.Repeat(cream, Side * Side).ToArray();
        int left = (int)MathF.Round(raster.Area.X * Side / 160), top = (int)MathF.Round(raster.Area.Y * Side / 160);
        for (var y = 0; y < raster.Height; y++)
        {
            var row = new byte[raster.Width * 4];
            Marshal.Copy(raster.GetRow(y), row, 0, row.Length);
            for (var x = 0; x < raster.Width; x++)
            {
                if (x + left is < 0 or >= Side || y + top is < 0 or >= Side) continue;
                var color = new Vector3(row[x * 4], row[x * 4 + 1], row[x * 4 + 2]) / 255;
                colors[(y + top) * Side + x + left] = color + cream * (1 - row[x * 4 + 3] / 255f);
            }
        }
        const int pointSize = Side / Resolution;
        return [.. from y in Enumerable.Range(0, Resolution)
                   from x in Enumerable.Range(0, Resolution)
                   select ToPerceptual((from dy in Enumerable.Range(0, pointSize)
                                 from dx in Enumerable.Range(0, pointSize)
                                 select colors[(y * pointSize + dy) * Side + x * pointSize + dx]).Aggregate(Vector3.Add) / (pointSize * pointSize))];
    }

    static Vector3 ToPerceptual(Vector3 color) => new(
        Vector3.Dot(color, new(0.3f, 0.59f, 0.11f)),
        (color.X - color.Y) * 0.8f,
        ((color.X + color.Y) / 2 - color.Z) * 0.8f);

    static float GetDifference(Vector3[] a, Vector3[] b)
    {
        var minDifference = float.MaxValue;
        for (var dy = -MaxShift; dy <= MaxShift; dy++)
        {
            for (var dx = -MaxShift; dx <= MaxShift; dx++)
            {
                var (sum, count) = (0f, 0);
                for (var y = Math.Max(0, dy); y < Math.Min(Resolution, Resolution + dy); y++)
                {
                    for (var x = Math.Max(0, dx); x < Math.Min(Resolution, Resolution + dx); x++)
                    {
                        sum += Vector3.Distance(a[y * Resolution + x], b[(y - dy) * Resolution + x - dx]);
                        count++;
                    }
                }
                minDifference = MathF.Min(minDifference, sum / count);
            }
        }
        return minDifference;
    }
}
