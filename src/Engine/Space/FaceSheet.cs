using System.Numerics;
using SkiaSharp;

namespace Trillium.Engine;

/// <summary>All faces of a space side by side, so that all of its solids can be drawn in one call.</summary>
sealed class FaceSheet(IReadOnlyList<SolidFace> faces) : Artwork
{
    /// <summary>How much the view from above shortens what lies flat. Drawn like this, each pixel of a picture meets one of the window.</summary>
    const float Flattened = 0.8f;

    readonly int columns = (int)MathF.Ceiling(MathF.Sqrt(faces.Count));
    readonly Vector2 cell = (faces.Count > 0 ? faces[0].Ground.Size : Vector2.One) * new Vector2(1, Flattened);

    /// <summary>Where a face lies on the sheet.</summary>
    public Rect Cell(int face) => new(new Vector2(face % columns, face / columns) * cell, cell);

    public override Raster Draw(float scale)
    {
        var rows = (faces.Count + columns - 1) / columns;
        return new(new(Vector2.Zero, cell * new Vector2(columns, rows)), scale, canvas =>
        {
            for (var i = 0; i < faces.Count; i++)
            {
                canvas.Save();
                canvas.Translate(Cell(i).X, Cell(i).Y);
                canvas.Scale(1, Flattened);
                Paint(canvas, faces[i].Ground, new(Vector2.Zero, faces[0].Ground.Size));
                if (faces[i].Picture is { } picture) Paint(canvas, picture, faces[i].Area);
                canvas.Restore();
            }
        });
    }

    static void Paint(SKCanvas canvas, Picture picture, Rect area)
    {
        canvas.Save();
        canvas.Translate(area.X, area.Y);
        canvas.Scale(area.Width / picture.Size.X, area.Height / picture.Size.Y);
        ((PictureArtwork)picture.Artwork).Paint(canvas);
        canvas.Restore();
    }
}
