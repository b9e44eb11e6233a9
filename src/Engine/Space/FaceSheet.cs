using System.Numerics;
using SkiaSharp;

namespace Trillium.Engine;

/// <summary>Combines all faces of a <see cref="SpaceView"/> in one texture, so that solids with different faces can be drawn in one call.</summary>
sealed class FaceSheet(IReadOnlyList<SolidFace> faces) : Artwork
{
    /// <summary>The camera looks down at an angle, which shortens the faces to about this fraction of their height. More pixels would not be
    /// visible.</summary>
    const float VerticalScale = 0.8f;

    readonly int columns = (int)MathF.Ceiling(MathF.Sqrt(faces.Count));
    readonly Vector2 cellSize = (faces.Count > 0 ? faces[0].Background.Size : Vector2.One) * new Vector2(1, VerticalScale);

    /// <summary>Returns the area of a face on the sheet.</summary>
    public Rect GetCell(int faceIndex) => new(new Vector2(faceIndex % columns, faceIndex / columns) * cellSize, cellSize);

    public override Raster Draw(float scale)
    {
        var rows = (faces.Count + columns - 1) / columns;
        return new(new(Vector2.Zero, cellSize * new Vector2(columns, rows)), scale, canvas =>
        {
            for (var i = 0; i < faces.Count; i++)
            {
                canvas.Save();
                canvas.Translate(GetCell(i).X, GetCell(i).Y);
                canvas.Scale(1, VerticalScale);
                Paint(canvas, faces[i].Background, new(Vector2.Zero, faces[0].Background.Size));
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
