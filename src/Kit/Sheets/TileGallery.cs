using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Gallery pictures of the tiles in three sizes, and of the seasonal tiles.</summary>
static class TileGallery
{
    const float Margin = 10;
    const float HeightPerWidth = 1.08f;

    public static void Register(Gallery gallery)
    {
        foreach (var width in new[] { 56, 96, 200 })
        {
            var spacing = width * 1.05f;
            var columns = (int)((Canvas.DesignSize.X - Margin) / spacing);
            var rows = (int)((Canvas.DesignSize.Y - Margin) / (spacing * HeightPerWidth));
            foreach (var (pageIndex, tiles) in Picture.FindAll("tiles").Chunk(columns * rows).Index())
                gallery.Add($"tiles-{width}-{pageIndex + 1}", () => CreatePage(tiles, width, columns, spacing));
        }
        gallery.Add("tiles-seasons", () =>
            CreatePage([.. Picture.FindAll("seasons").Where(picture => picture.Name.Contains("/tiles/"))], width: 200, columns: 5, spacing: 210));
    }

    static Canvas CreatePage(Picture[] tiles, float width, int columns, float spacing)
    {
        var canvas = new Canvas { Children = [new Fill { Anchor = Anchor.Fill, Tint = "#9CCB94" }] };
        foreach (var (i, tile) in tiles.Index())
        {
            canvas.Add(new Image("level/tile")
            {
                Anchor = Anchor.TopLeft, Pivot = default, Size = new(width, width * HeightPerWidth),
                Position = new(Margin + i % columns * spacing, Margin + i / columns * spacing * HeightPerWidth),
                Children =
                [
                    new Image(tile.Name)
                    {
                        Anchor = Anchor.TopLeft, Pivot = default,
                        Position = new(width * 0.1f, width * 0.095f), Size = new(width * 0.8f, width * 0.8f),
                    },
                ],
            });
        }
        return canvas;
    }
}
