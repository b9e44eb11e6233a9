using System.Runtime.InteropServices;
using SkiaSharp;

namespace Trillium.Engine;

/// <summary>The pixels of an artwork at one scale, cropped to the visible part. A transparent border keeps rotated edges smooth.</summary>
sealed class Raster : IDisposable
{
    const int Border = 1;
    const float MaxSide = 8192;
    readonly SKBitmap bitmap;

    /// <summary>Draws the part within <paramref name="bounds"/>. The artwork's origin is aligned to the pixels.</summary>
    public Raster(Rect bounds, float scale, Action<SKCanvas> draw)
    {
        scale = MathF.Min(scale, MaxSide / MathF.Max(bounds.Width, bounds.Height));
        int left = (int)MathF.Floor(bounds.X * scale) - Border, top = (int)MathF.Floor(bounds.Y * scale) - Border;
        int right = (int)MathF.Ceiling(bounds.Right * scale) + Border, bottom = (int)MathF.Ceiling(bounds.Bottom * scale) + Border;
        using var uncropped = new SKBitmap(new SKImageInfo(right - left, bottom - top, SKColorType.Rgba8888, SKAlphaType.Premul));
        using (var canvas = new SKCanvas(uncropped))
        {
            canvas.Clear();
            canvas.Translate(-left, -top);
            canvas.Scale(scale);
            draw(canvas);
        }
        var crop = FindVisibleArea(uncropped);
        // Copy the visible part to a bitmap of its own: the graphics card needs rows without gaps between them.
        bitmap = new SKBitmap(uncropped.Info.WithSize(crop.Size));
        using (var pixels = uncropped.PeekPixels()) pixels.ReadPixels(bitmap.Info, bitmap.GetPixels(), bitmap.RowBytes, crop.Left, crop.Top);
        Area = new((left + crop.Left) / scale, (top + crop.Top) / scale, crop.Width / scale, crop.Height / scale);
    }

    /// <summary>The part of the artwork that it contains, in the artwork's units.</summary>
    public Rect Area { get; }
    public int Width => bitmap.Width;
    public int Height => bitmap.Height;

    public nint GetRow(int row) => bitmap.GetPixels() + row * bitmap.RowBytes;

    /// <summary>Returns the pixels without premultiplied alpha.</summary>
    public byte[] ToStraightAlpha()
    {
        using var straight = new SKBitmap(bitmap.Info.WithAlphaType(SKAlphaType.Unpremul));
        using var pixels = bitmap.PeekPixels();
        pixels.ReadPixels(straight.Info, straight.GetPixels(), straight.RowBytes);
        return straight.GetPixelSpan().ToArray();
    }

    public void Dispose() => bitmap.Dispose();

    static SKRectI FindVisibleArea(SKBitmap bitmap)
    {
        var pixels = MemoryMarshal.Cast<byte, uint>(bitmap.GetPixelSpan());
        var width = bitmap.Width;
        int firstPixel = pixels.IndexOfAnyExcept(0u), lastPixel = pixels.LastIndexOfAnyExcept(0u);
        if (firstPixel < 0) return new(0, 0, Border, Border);
        int top = firstPixel / width, bottom = lastPixel / width + 1, left = width, right = 0;
        for (var y = top; y < bottom; y++)
        {
            var row = pixels.Slice(y * width, width);
            if (row[..left].IndexOfAnyExcept(0u) is var start and >= 0) left = start;
            if (row[right..].LastIndexOfAnyExcept(0u) is var end and >= 0) right += end + 1;
        }
        return new(Math.Max(left - Border, 0), Math.Max(top - Border, 0), Math.Min(right + Border, width), Math.Min(bottom + Border, bitmap.Height));
    }
}
