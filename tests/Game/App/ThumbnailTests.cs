using System.Numerics;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tests;

/// <summary>Tests the thumbnails of the background scenes, which are shown until the drawings themselves are ready.</summary>
public sealed class ThumbnailTests
{
    /// <summary>The colours are compared at the points of this grid. On average, their values from 0 to 255 must differ by less than the
    /// tolerance.</summary>
    const int Columns = 9, Rows = 16, Tolerance = 12;

    static readonly Place[] places = [.. Scenery.LevelPlaces, Scenery.Garden, .. SpecialThemeData.All.Values.Select(theme => theme.Home)];

    public static TheoryData<string> PlaceNames => [.. places.Select(place => place.Name)];

    [Theory]
    [MemberData(nameof(PlaceNames))]
    public void Thumbnail_matches_the_drawing_of_the_place(string name)
    {
        var drawing = Picture.Find($"scenes/{name}");
        var difference = SampleColors(drawing).Zip(SampleColors(drawing.Thumbnail), (one, other) => Math.Abs(one - other)).Average();
        Assert.True(difference < Tolerance, $"{name}.webp differs by {difference:0.0}: run ./tool thumbnails");
    }

    static IEnumerable<int> SampleColors(Picture picture)
    {
        const float scale = 0.05f;
        using var raster = picture.Artwork.Draw(scale);
        var pixels = raster.ToStraightAlpha();
        for (var i = 0; i < Columns * Rows; i++)
        {
            var point = Canvas.DesignSize * new Vector2((i % Columns + 0.5f) / Columns, (i / Columns + 0.5f) / Rows);
            var pixel = (point - raster.Area.Position) * scale;
            var offset = ((int)pixel.Y * raster.Width + (int)pixel.X) * 4;
            for (var channel = 0; channel < 3; channel++) yield return pixels[offset + channel];
        }
    }
}
