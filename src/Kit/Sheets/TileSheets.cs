using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Contact sheets of all tile pictures on their porcelain, small, middling and large.</summary>
static class TileSheets
{
    const float Margin = 10;
    const float TileHeight = 1.08f;

    public static void Hang(Gallery gallery)
    {
        foreach (var width in new[] { 56, 96, 200 })
        {
            var step = width * 1.05f;
            var columns = (int)((Canvas.Sheet.X - Margin) / step);
            var rows = (int)((Canvas.Sheet.Y - Margin) / (step * TileHeight));
            foreach (var (page, pictures) in Pictures().Chunk(columns * rows).Index())
                gallery.Add($"tiles-{width}{(pictures.Length < columns * rows && page == 0 ? "" : $"-{page + 1}")}", () => Sheet(pictures, width, columns, step));
        }
    }

    static IEnumerable<string> Pictures() =>
        from file in Directory.EnumerateFiles(Path.Combine(Content.Folder, "art", "tiles"), "*.svg", SearchOption.AllDirectories).Order(StringComparer.Ordinal)
        select $"tiles/{Path.GetFileName(Path.GetDirectoryName(file))}/{Path.GetFileNameWithoutExtension(file)}";

    static Canvas Sheet(string[] pictures, float width, int columns, float step)
    {
        var sheet = new Canvas { Children = [new Fill { Anchor = Anchor.Fill, Tint = "#9CCB94" }] };
        foreach (var (i, picture) in pictures.Index())
        {
            sheet.Add(new Image("level/tile")
            {
                Anchor = Anchor.TopLeft,
                Pivot = default,
                Position = new(Margin + i % columns * step, Margin + i / columns * step * TileHeight),
                Size = new(width, width * TileHeight),
                Children = [new Image(picture) { Anchor = Anchor.TopLeft, Pivot = default, Position = new(width * 0.1f, width * 0.095f), Size = new(width * 0.8f, width * 0.8f) }],
            });
        }
        return sheet;
    }
}
