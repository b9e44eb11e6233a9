using System.Runtime.InteropServices;
using SkiaSharp;

namespace Trillium.Engine;

/// <summary>An artwork's pixels at one scale, cut down to what can be seen and a clear border that keeps turned edges smooth.</summary>
sealed class Raster : IDisposable
{
    const int Border = 1;
    const float LongestSide = 8192;
    readonly SKBitmap bitmap;

    /// <summary>Draws what lies within <paramref name="bounds"/>; the artwork's origin falls on the corner of a pixel.</summary>
    public Raster(Rect bounds, float scale, Action<SKCanvas> draw)
    {
        scale = MathF.Min(scale, LongestSide / MathF.Max(bounds.Width, bounds.Height));
        int left = (int)MathF.Floor(bounds.X * scale) - Border, top = (int)MathF.Floor(bounds.Y * scale) - Border;
        int right = (int)MathF.Ceiling(bounds.Right * scale) + Border, bottom = (int)MathF.Ceiling(bounds.Bottom * scale) + Border;
        using var whole = new SKBitmap(new SKImageInfo(right - left, bottom - top, SKColorType.Rgba8888, SKAlphaType.Premul));
        using (var canvas = new SKCanvas(whole))
        {
            canvas.Clear();
            canvas.Translate(-left, -top);
            canvas.Scale(scale);
            draw(canvas);
        }
        var seen = Seen(whole);
        // The copy has its rows close together, as the graphics card wants them.
        bitmap = new SKBitmap(whole.Info.WithSize(seen.Size));
        using (var pixels = whole.PeekPixels()) pixels.ReadPixels(bitmap.Info, bitmap.GetPixels(), bitmap.RowBytes, seen.Left, seen.Top);
        Area = new((left + seen.Left) / scale, (top + seen.Top) / scale, seen.Width / scale, seen.Height / scale);
    }

    /// <summary>The part of the artwork that the pixels show, in its own units.</summary>
    public Rect Area { get; }
    public int Width => bitmap.Width;
    public int Height => bitmap.Height;

    public nint Row(int row) => bitmap.GetPixels() + row * bitmap.RowBytes;

    /// <summary>The pixels with colours that are not weakened by their alpha, as others than the graphics card expect them.</summary>
    public byte[] ToStraightAlpha()
    {
        using var straight = new SKBitmap(bitmap.Info.WithAlphaType(SKAlphaType.Unpremul));
        using var pixels = bitmap.PeekPixels();
        pixels.ReadPixels(straight.Info, straight.GetPixels(), straight.RowBytes);
        return straight.GetPixelSpan().ToArray();
    }

    public void Dispose() => bitmap.Dispose();

    static SKRectI Seen(SKBitmap bitmap)
    {
        var pixels = MemoryMarshal.Cast<byte, uint>(bitmap.GetPixelSpan());
        var width = bitmap.Width;
        int first = pixels.IndexOfAnyExcept(0u), last = pixels.LastIndexOfAnyExcept(0u);
        if (first < 0) return new(0, 0, Border, Border);
        int top = first / width, bottom = last / width + 1, left = width, right = 0;
        for (var y = top; y < bottom; y++)
        {
            var row = pixels.Slice(y * width, width);
            if (row[..left].IndexOfAnyExcept(0u) is var start and >= 0) left = start;
            if (row[right..].LastIndexOfAnyExcept(0u) is var end and >= 0) right += end + 1;
        }
        return new(Math.Max(left - Border, 0), Math.Max(top - Border, 0), Math.Min(right + Border, width), Math.Min(bottom + Border, bitmap.Height));
    }
}
