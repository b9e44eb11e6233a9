using Raylib_cs;

namespace Trillium.Engine;

/// <summary>Combines several screenshots in one picture.</summary>
public sealed class FilmStrip(int columns, int rows) : IDisposable
{
    const int Gap = 8;

    Raylib_cs.Image sheet;
    int frameCount;

    public void Save(string path) => Raylib.ExportImage(sheet, path);

    public void Dispose() => Raylib.UnloadImage(sheet);

    internal void Add(Raylib_cs.Image frame)
    {
        int columnStride = frame.Width + Gap, rowStride = frame.Height + Gap;
        if (frameCount == 0) sheet = Raylib.GenImageColor(columns * columnStride - Gap, rows * rowStride - Gap, Raylib_cs.Color.White);
        Raylib.ImageDraw(ref sheet, frame, new(0, 0, frame.Width, frame.Height),
            new(frameCount % columns * columnStride, frameCount / columns * rowStride, frame.Width, frame.Height), Raylib_cs.Color.White);
        frameCount++;
    }
}
