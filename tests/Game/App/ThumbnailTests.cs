using System.Numerics;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tests;

/// <summary>The small copies of the places, which the game shows in its first frame.</summary>
public sealed class ThumbnailTests
{
    /// <summary>Grid of the points at which colours are compared, and the maximum mean difference, from 0 to 255.</summary>
    const int Columns = 9, Rows = 16, Tolerance = 12;

    public static TheoryData<string> Homes =>
        [.. Scenery.LevelPlaces.Append(Scenery.Garden).Concat(SpecialThemeData.All.Values.Select(season => season.Home)).Select(place => place.Name)];

    [Theory]
    [MemberData(nameof(Homes))]
    public void Thumbnail_matches_the_drawing_of_the_place(string place)
    {
        var drawing = Picture.Find($"scenes/{place}");
        var (expected, actual) = (Colors(drawing), Colors(drawing.Thumbnail));
        var difference = expected.Zip(actual, (one, other) => Math.Abs(one - other)).Average();
        Assert.True(difference < Tolerance, $"{place}.webp differs by {difference:0}: run ./tool thumbnails");
    }

    static IEnumerable<int> Colors(Picture picture)
    {
        const float scale = 0.05f;
        using var raster = picture.Artwork.Draw(scale);
        var pixels = raster.ToStraightAlpha();
        for (var i = 0; i < Columns * Rows; i++)
        {
            var point = Canvas.DesignSize * new Vector2((i % Columns + 0.5f) / Columns, (i / Columns + 0.5f) / Rows);
            var pixel = (point - raster.Area.Position) * scale;
            var start = ((int)pixel.Y * raster.Width + (int)pixel.X) * 4;
            for (var part = 0; part < 3; part++) yield return pixels[start + part];
        }
    }
}
