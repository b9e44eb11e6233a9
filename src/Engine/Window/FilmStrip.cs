using Raylib_cs;

namespace Trillium.Engine;

/// <summary>Combines screenshots taken at different times in one picture.</summary>
public sealed class FilmStrip(int columns, int rows) : IDisposable
{
    const int Gap = 8;

    Raylib_cs.Image sheet;
    int count;

    public void Save(string path) => Raylib.ExportImage(sheet, path);

    public void Dispose() => Raylib.UnloadImage(sheet);

    internal void Add(Raylib_cs.Image frame)
    {
        int width = frame.Width + Gap, height = frame.Height + Gap;
        if (count == 0) sheet = Raylib.GenImageColor(columns * width - Gap, rows * height - Gap, Raylib_cs.Color.White);
        Raylib.ImageDraw(ref sheet, frame, new(0, 0, frame.Width, frame.Height),
            new(count % columns * width, count / columns * height, frame.Width, frame.Height), Raylib_cs.Color.White);
        count++;
    }
}
