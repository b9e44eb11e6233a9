using System.Numerics;
using SkiaSharp;
using Trillium.Engine;

namespace Trillium.Tests;

public sealed class PictureTests : IDisposable
{
    const string SvgNamespace = "xmlns=\"http://www.w3.org/2000/svg\"";
    readonly TemporaryFolder folder = new();
    readonly string previousFolder = Content.Folder;
    readonly List<string> log = [];
    readonly IDisposable logSubscription;

    public PictureTests()
    {
        Content.Folder = folder.Path;
        Directory.CreateDirectory(folder.GetPath("art"));
        // A warning would not be enough: only errors fail the gallery and the simulations.
        logSubscription = Log.Capture(log.Add, LogLevel.Error);
    }

    public void Dispose()
    {
        logSubscription.Dispose();
        Content.Folder = previousFolder;
        folder.Dispose();
    }

    [Theory]
    [InlineData("missing", null)]
    [InlineData("broken", "<svg viewBox=\"0 0 30 20\"><g></svg>")]
    [InlineData("unsized", "<svg/>")]
    [InlineData("flat", "<svg viewBox=\"0 0 0 20\"/>")]
    [InlineData("whole#part", "<svg viewBox=\"0 0 30 20\"><g id=\"other\"/></svg>")]
    public void Missing_or_invalid_picture_shows_a_placeholder_and_is_logged_once(string name, string? content)
    {
        if (content is not null) Write(name.Split('#')[0], content);

        var picture = Picture.Find(name);
        Picture.Find(name);

        Assert.True(picture.Size.X > 0 && picture.Size.Y > 0);
        using var raster = picture.Artwork.Draw(1);
        Assert.True(raster.Width > 1);
        Assert.Contains(name, Assert.Single(log));
    }

    [Fact]
    public void Picture_that_includes_itself_is_logged()
    {
        Write("snake", $"<svg {SvgNamespace} viewBox=\"0 0 30 20\"><image href=\"snake.svg\"/></svg>");
        using var raster = Picture.Find("snake").Artwork.Draw(1);
        Assert.Contains("snake", Assert.Single(log));
    }

    [Fact]
    public void Drawing_keeps_the_units_of_its_viewBox_whatever_its_printed_size()
    {
        Write("print", $"<svg {SvgNamespace} width=\"30mm\" height=\"20mm\" viewBox=\"0 0 30 20\"><rect width=\"10\" height=\"20\"/></svg>");
        using var bitmap = new SKBitmap(30, 20);
        using (var canvas = new SKCanvas(bitmap)) ((PictureArtwork)Picture.Find("print").Artwork).Paint(canvas);
        Assert.Equal((255, 0), (bitmap.GetPixel(5, 10).Alpha, bitmap.GetPixel(15, 10).Alpha));
    }

    [Fact]
    public void Slightly_enlarged_blurred_picture_is_not_drawn_again()
    {
        Write("scene", $"<svg {SvgNamespace} viewBox=\"0 0 1080 1920\"/>");
        var artwork = Picture.Find("scene").Blurred.Artwork;
        var cache = new TextureCache();
        cache.Preload(artwork, 1, 0.5f);
        cache.FindOrRequest(artwork, 0.528f, 0.528f, isTransient: false);
        Assert.Single(artwork.Textures!.All, texture => texture.IsRequested);
    }

    [Fact]
    public void Part_of_a_picture_is_drawn_alone_in_place_with_everything_it_references()
    {
        Write("leaf", $"""
            <svg {SvgNamespace} viewBox="0 0 10 10">
              <linearGradient id="a"><stop/></linearGradient>
              <rect width="10" height="10" fill="url(#a)"/>
            </svg>
            """);
        Write("whole", $"""
            <svg {SvgNamespace} viewBox="0 0 100 60">
              <rect id="a" width="20" height="20"/>
              <g transform="translate(30 0)">
                <rect width="100" height="60"/>
                <g id="part"><use href="#a" x="10" y="8"/><image href="leaf.svg" x="10" y="30" width="20" height="20"/></g>
              </g>
            </svg>
            """);

        var part = Picture.Find("whole#part");
        using var raster = part.Artwork.Draw(2);

        Assert.Empty(log);
        Assert.Equal(new Vector2(100, 60), part.Size);
        // The area includes a transparent border of one pixel, which is half a unit at this scale.
        Assert.Equal(new Rect(39.5f, 7.5f, 21, 43), raster.Area);
    }

    [Fact]
    public void Blurred_copy_of_a_place_in_the_evening_shows_the_evening_behind_everything_else()
    {
        Write("place", $"""
            <svg {SvgNamespace} viewBox="0 0 100 100">
              <rect id="back" width="100" height="100" fill="#FFFFFF"/>
              <rect id="front" y="50" width="100" height="50" fill="#00FF00"/>
              <rect id="evening" width="100" height="100" fill="#FF0000" display="none"/>
            </svg>
            """);

        using var raster = Picture.Find("place#evening").Blurred.Artwork.Draw(1);

        var pixels = raster.ToStraightAlpha();
        Assert.Equal([255, 0, 0], GetColor(y: 20));
        Assert.Equal([0, 255, 0], GetColor(y: 80));

        byte[] GetColor(int y) => pixels.AsSpan((y * raster.Width + raster.Width / 2) * 4, 3).ToArray();
    }

    [Fact]
    public void Tree_at_the_edge_of_a_place_is_no_dark_stripe_behind_a_popup()
    {
        Write("forest", $"""
            <svg {SvgNamespace} viewBox="0 0 1080 1920"><rect width="1080" height="1920" fill="#FFF"/><rect width="48" height="1920"/></svg>
            """);
        var (white, black) = (Color.White, new Color(0, 0, 0));
        var tone = new BackdropTone(1, white, white, white, white, Light: black, Ground: white);

        using var raster = Picture.Find("forest").ToBackdrop(tone).Artwork.Draw(0.125f);

        var brightnessAtEdge = raster.ToStraightAlpha()[(raster.Height / 4 * raster.Width + 2) * 4];
        Assert.InRange(brightnessAtEdge, 150, 255);
    }

    [Fact]
    public void Part_drawn_alone_is_not_clipped_at_the_edge_of_the_picture()
    {
        Write("window", $"<svg {SvgNamespace} viewBox=\"0 0 1000 600\"><rect id=\"twig\" x=\"-200\" y=\"100\" width=\"500\" height=\"20\"/></svg>");

        using var whole = Picture.Find("window").Artwork.Draw(1);
        using var twig = Picture.Find("window#twig").Artwork.Draw(1);

        Assert.Equal(-1, whole.Area.X);
        Assert.True(twig.Area.X < -20);
    }

    [Theory]
    [InlineData("Stretch between x 80 and 400; in height between y 74 and 76. To press: move #face down 22.", 80, 400, 74, 76)]
    [InlineData("Stretch between x 440 and 460, and between y 340 and 800. The title sits on the ribbon, middle at 450, 116.", 440, 460, 340, 800)]
    [InlineData("Holds a number. Stretch between x 120 and 180. Icon at the left end, number middle at 160, 55.", 120, 180, 0, 0)]
    [InlineData("Stretch in height between y 20 and 220.", 0, 0, 20, 220)]
    public void Comment_in_a_picture_defines_where_it_stretches(string comment, float left, float right, float top, float bottom) =>
        Assert.Equal(new Stretch(left, right, top, bottom), Stretch.Read(comment));

    [Theory]
    // Same proportions: everything is scaled.
    [InlineData(200, 100, 20, 20, 180, 80)]
    // Wider or higher: the corners keep their size.
    [InlineData(300, 50, 10, 10, 290, 40)]
    [InlineData(100, 150, 10, 10, 90, 140)]
    // Too small for the corners: they shrink together.
    [InlineData(60, 10, 2.5f, 2.5f, 57.5f, 7.5f)]
    public void Corners_of_a_stretched_picture_keep_their_proportions(float width, float height, float left, float top, float right, float bottom)
    {
        Write("block", $"<svg {SvgNamespace} viewBox=\"0 0 100 50\"><!-- Stretch between x 20 and 80, and between y 20 and 30. --></svg>");
        var area = new Rect(7, 9, width, height);
        var block = Picture.Find("block");

        Assert.Equal(area.Position + new Vector2(left, top), block.MapPoint(area, new(10, 10)));
        Assert.Equal(area.Position + new Vector2(right, bottom), block.MapPoint(area, new(90, 40)));
    }

    [Fact]
    public void Children_of_a_picture_part_follow_it_when_the_picture_is_resized()
    {
        Write("key", $"<svg {SvgNamespace} viewBox=\"0 0 100 50\"><!-- Stretch between x 20 and 80. --></svg>");
        var game = new Game();
        var icon = new Box { Anchor = Anchor.Right, Size = new(10, 10) };
        var part = new PicturePart(10, 10, 80, 30) { Children = [icon] };
        var button = new Image("key") { Anchor = Anchor.TopLeft, Pivot = default, Children = [part] };
        game.Root.Add(new Canvas { Children = [button] });

        Assert.Equal(new Rect(85, 20, 10, 10), icon.CanvasArea);
        button.Size = new(300, 100);
        Assert.Equal(new Rect(270, 40, 20, 20), icon.CanvasArea);
    }

    void Write(string name, string content) => File.WriteAllText(folder.GetPath($"art/{name}.svg"), content);
}
