using System.Numerics;

namespace Trillium.Engine;

/// <summary>Draws the part of the window that is beside the canvas.</summary>
public sealed partial class Painter
{
    /// <summary>How far a background beside the canvas extends under its neighbours, in canvas units.</summary>
    const float Overhang = 8;

    /// <summary>The window in canvas units.</summary>
    Rect windowArea;
    /// <summary>The enlargement while a canvas with <see cref="Canvas.FillsWindow"/> is drawn, otherwise 1.</summary>
    float windowZoom = 1;
    /// <summary>The picture that was last continued beside the canvas in this frame.</summary>
    Picture? background;
    /// <summary>Whether a blurred copy of the background is shown, which contains all its layers.</summary>
    bool isBackgroundBlurred;

    /// <summary>Lets what is drawn next exceed the canvas. Returns the previous clip, for <see cref="EndExceeding"/>.</summary>
    internal PixelRect BeginExceeding()
    {
        var previousClip = clip;
        clip = window;
        return previousClip;
    }

    internal void EndExceeding(PixelRect previousClip) => clip = previousClip;

    /// <summary>Enlarges what is drawn next, so that it covers the whole window instead of the canvas, until <see cref="EndWindowZoom"/>.</summary>
    internal void BeginWindowZoom()
    {
        windowZoom = windowArea.Size.Length() / Canvas.DesignSize.Length();
        view = Matrix3x2.CreateScale(windowZoom, Canvas.DesignSize / 2) * view;
    }

    internal void EndWindowZoom()
    {
        view = Matrix3x2.CreateScale(1 / windowZoom, Canvas.DesignSize / 2) * view;
        windowZoom = 1;
    }

    void FillWindow(Color top, Color bottom)
    {
        var previousClip = clip;
        clip = window;
        DrawGradient(view, windowArea, top, bottom);
        clip = previousClip;
    }

    /// <summary>Returns which part of the canvas an area covers, from 0 to 1. 0 if it is smaller than the canvas.</summary>
    float GetCanvasCoverage(Rect area)
    {
        var shown = area.TransformBounds(Transform);
        if (shown.Width < Canvas.DesignSize.X - 1 || shown.Height < Canvas.DesignSize.Y - 1) return 0;
        var covered = shown.Intersect(new(Vector2.Zero, Canvas.DesignSize)).Size / Canvas.DesignSize;
        return covered.X * covered.Y;
    }

    /// <summary>Fills the window beside the canvas with a vertical gradient.</summary>
    /// <param name="opacity">Multiplied with the colours, from 0 to 1.</param>
    void FillBesideCanvas(Rect area, Color top, Color bottom, float opacity)
    {
        var (previousClip, previousAlpha) = (clip, Alpha);
        Alpha *= opacity;
        var filledArea = area.TransformBounds(Transform).Union(windowArea);
        foreach (var side in GetSides(overlap: 0))
        {
            clip = side;
            DrawGradient(view, filledArea, top, bottom);
        }
        (clip, Alpha) = (previousClip, previousAlpha);
    }

    /// <summary>Continues a background beside the canvas: mirrored and slightly out of focus.</summary>
    /// <param name="sharpTexture">Shown until there is a blurred one.</param>
    void DrawBesideCanvas(Picture picture, CachedTexture sharpTexture, uint color, Blend blend)
    {
        // Make it slightly larger, because its edges are transparent.
        var area = new Rect(Vector2.Zero, Canvas.DesignSize).Inflate(Overhang);
        var fitting = picture.Fit(area.Size);
        if (blend != Blend.Normal)
        {
            // This is light on the background. It must not overlap the canvas, because it would be twice as bright there.
            if (canvas.Width < window.Width)
                DrawMirrored(Find(picture.BlurredPart.Artwork, fitting.Scale, view, area) ?? sharpTexture, fitting, area, color, overlap: 0);
            return;
        }
        // The blurred texture shows all layers of a place.
        var isUpperLayer = background is not null && background != picture && picture.IsLayerOf(background);
        if (isUpperLayer && isBackgroundBlurred) return;
        if (!isUpperLayer) background = picture;
        isBackgroundBlurred = canvas.Height < window.Height;
        if (isBackgroundBlurred)
        {
            DrawStretched(picture.LetterboxBackground, color);
            return;
        }
        var blurredTexture = isUpperLayer ? null : Find(picture.Blurred.Artwork, fitting.Scale, view, area);
        isBackgroundBlurred = blurredTexture is not null;
        // The canvas may cover only a part of its outermost pixels.
        DrawMirrored(blurredTexture ?? sharpTexture, fitting, area, color, overlap: 1);
    }

    /// <summary>Fills the window beside the canvas with copies of a background. Every other one is mirrored.</summary>
    /// <param name="overlap">How far they extend into the canvas, in pixels.</param>
    void DrawMirrored(CachedTexture texture, in Fitting fitting, Rect area, uint color, int overlap)
    {
        var previousClip = clip;
        var columnCount = (int)MathF.Ceiling((canvas.X + 1f) / canvas.Width);
        for (var column = -columnCount; column <= columnCount; column++)
        {
            if (column == 0) continue;
            var left = column * Canvas.DesignSize.X;
            var placement = column % 2 == 0 ? Matrix3x2.CreateTranslation(left, 0) : new(-1, 0, 0, 1, left + Canvas.DesignSize.X, 0);
            clip = window.Intersect(new Rect(new(left, 0), Canvas.DesignSize).TransformBounds(view));
            if (column == 1) clip = clip with { X = canvas.Right - overlap, Width = clip.Right - canvas.Right + overlap };
            if (column == -1) clip = clip with { Width = clip.Width + overlap };
            if (clip.PixelCount > 0) DrawTexture(texture, fitting, placement * view, area, color);
        }
        clip = previousClip;
    }

    /// <summary>Fills the window beside the canvas with a strongly blurred picture, whose sky and ground continue those on the canvas.</summary>
    void DrawStretched(Picture picture, uint color)
    {
        var size = windowArea.Size * 1.08f;
        var area = new Rect(windowArea.Center - size / 2, size);
        var fitting = picture.Fit(size);
        if (Find(picture.Artwork, fitting.Scale, view, area) is not { } texture) return;
        var previousClip = clip;
        foreach (var side in GetSides(overlap: 1))
        {
            clip = side;
            DrawTexture(texture, fitting, view, area, color);
        }
        clip = previousClip;
    }

    /// <summary>Returns the two parts of the window beside the canvas, in pixels: left and right, or above and below.</summary>
    /// <param name="overlap">How far they extend into the canvas, in pixels.</param>
    PixelRect[] GetSides(int overlap)
    {
        var isWide = canvas.Width < window.Width;
        var (x, y) = isWide ? (canvas.Right - overlap, 0) : (0, canvas.Bottom - overlap);
        return
        [
            isWide ? window with { Width = canvas.X + overlap } : window with { Height = canvas.Y + overlap },
            new(x, y, window.Width - x, window.Height - y),
        ];
    }
}
