using System.Numerics;

namespace Trillium.Engine;

/// <summary>Draws the part of the window that is beside the canvas.</summary>
public sealed partial class Painter
{
    /// <summary>How far a background beside the canvas extends under its neighbours, in canvas units.</summary>
    const float Overhang = 8;

    /// <summary>How much of a background's upper and lower end continues above and below the canvas, in canvas units.</summary>
    const float MaxMirroredHeight = 160;

    /// <summary>The window in canvas units.</summary>
    public Rect WindowArea { get; private set; }

    /// <summary>The enlargement while a canvas with <see cref="Canvas.FillsWindow"/> is drawn, otherwise 1.</summary>
    float windowZoom = 1;
    /// <summary>The picture that was last continued beside the canvas in this frame.</summary>
    Picture? background;
    /// <summary>Whether a blurred copy of the background is shown, which contains all its layers.</summary>
    bool isBackgroundBlurred;
    /// <summary>The values of the two fields above to restore after a preload, which shows nothing.</summary>
    (Picture? Background, bool IsBlurred) shownBackground;

    /// <summary>Whether the window continues on the left and right of the canvas, not above and below.</summary>
    public bool IsWide => canvas.Width < window.Width;

    /// <summary>Lets what is drawn next exceed the canvas, but not a box that clips it within the canvas. Returns the previous clip, for
    /// <see cref="EndExceeding"/>.</summary>
    internal PixelRect BeginExceeding()
    {
        var previousClip = clip;
        if (clip.PixelCount == 0) return previousClip;
        int x = clip.X > canvas.X ? clip.X : window.X, y = clip.Y > canvas.Y ? clip.Y : window.Y;
        var right = clip.Right < canvas.Right ? clip.Right : window.Right;
        var bottom = clip.Bottom < canvas.Bottom ? clip.Bottom : window.Bottom;
        clip = new(x, y, right - x, bottom - y);
        return previousClip;
    }

    internal void EndExceeding(PixelRect previousClip) => clip = previousClip;

    /// <summary>Enlarges what is drawn next, so that it covers the whole window instead of the canvas. Returns the previous view, for
    /// <see cref="EndWindowZoom"/>.</summary>
    internal Matrix3x2 BeginWindowZoom()
    {
        var previousView = view;
        windowZoom = WindowArea.Size.Length() / Canvas.DesignSize.Length();
        view = Matrix3x2.CreateScale(windowZoom, Canvas.DesignSize / 2) * view;
        return previousView;
    }

    internal void EndWindowZoom(Matrix3x2 previousView) => (view, windowZoom) = (previousView, 1);

    /// <summary>Draws a picture that is as wide as the canvas, and continues it beside the canvas: mirrored on its left and right, or above and below
    /// in the colour of its edge.</summary>
    internal void DrawAcrossWindow(Picture picture, Rect area, Color tint)
    {
        if (!IsWide)
        {
            DrawPicture(picture, area, tint);
            if (canvas != window) ExtendEdges(picture, area, tint);
            return;
        }
        // Make it slightly wider, because its ends may be transparent or have outlines.
        area = area with { X = area.X - Overhang, Width = area.Width + 2 * Overhang };
        var previousClip = clip;
        clip = clip.Intersect(canvas);
        DrawPicture(picture, area, tint);
        clip = previousClip;
        var fitting = picture.Fit(area.Size);
        if (Find(picture.Artwork, fitting.Scale, Transform * view, area) is not { } texture) return;
        // While it slides in with its page, its continuation fades in, like that of a background.
        var shown = area.TransformBounds(Transform);
        var coverage = shown.Intersect(new(Vector2.Zero, Canvas.DesignSize)).Width / Canvas.DesignSize.X;
        shown = shown with { X = -Overhang, Width = Canvas.DesignSize.X + 2 * Overhang };
        DrawMirrored(texture, fitting, shown, Premultiply(tint.WithAlpha(tint.A / 255f * coverage), Blend.Normal), overlap: 0);
    }

    /// <summary>If a picture reaches the upper or lower edge of the canvas, fills the window beyond it with the colour in the middle of its own
    /// edge.</summary>
    void ExtendEdges(Picture picture, Rect area, Color tint)
    {
        // Enlarge the picture until one point covers everything. Choose it slightly inside, because the outermost pixels may be transparent.
        const float enlargement = 1000, inset = 4;
        var fitting = picture.Fit(area.Size);
        if (Find(picture.Artwork, fitting.Scale, Transform * view, area) is not { } texture) return;
        var shown = area.TransformBounds(Transform);
        // While it slides in from below, the colour fades in.
        var coverage = shown.Intersect(new(Vector2.Zero, Canvas.DesignSize)).Height / shown.Height;
        var color = Premultiply(tint.WithAlpha(tint.A / 255f * MathF.Min(1, 2 * coverage)), Blend.Normal);
        var previousClip = clip;
        var drawn = clip.Intersect(shown.TransformBounds(view));
        // The picture may cover only a part of its outermost pixels. While it fades, an overlap would be visible as a line.
        var overlap = color >> 24 == byte.MaxValue ? 1 : 0;
        int top = drawn.Y + overlap, bottom = drawn.Bottom - overlap;
        if (shown.Y < 1) Extend(shown.Y + inset, window with { Height = top });
        if (shown.Bottom > Canvas.DesignSize.Y - 1) Extend(shown.Bottom - inset, window with { Y = bottom, Height = window.Height - bottom });
        clip = previousClip;

        void Extend(float y, PixelRect target)
        {
            clip = target;
            var transform = Transform * Matrix3x2.CreateScale(enlargement, new Vector2(shown.Center.X, y)) * view;
            if (clip.PixelCount > 0) DrawTexture(texture, fitting, transform, area, color);
        }
    }

    /// <summary>In a tall window, continues a picture that reaches the lower edge of the canvas: each column in the colour of its own edge, so that
    /// planks remain planks.</summary>
    internal void ExtendColumns(Picture picture, Rect area, Color tint)
    {
        const float enlargement = 1000, inset = 4;
        var shown = area.TransformBounds(Transform);
        if (canvas == window || IsWide || shown.Bottom < Canvas.DesignSize.Y - 1) return;
        var fitting = picture.Fit(area.Size);
        if (Find(picture.Artwork, fitting.Scale, Transform * view, area) is not { } texture) return;
        var previousClip = clip;
        var bottom = (int)shown.TransformBounds(view).Bottom - 1;
        clip = window with { Y = bottom, Height = Math.Max(0, window.Height - bottom) };
        var transform = Transform * Matrix3x2.CreateScale(1, enlargement, new(0, shown.Bottom - inset)) * view;
        if (clip.PixelCount > 0) DrawTexture(texture, fitting, transform, area, Premultiply(tint, Blend.Normal));
        clip = previousClip;
    }

    void FillWindow(Color top, Color bottom)
    {
        var previousClip = clip;
        clip = window;
        DrawGradient(view, WindowArea, top, bottom);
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

    /// <param name="opacity">Multiplied with the colours, from 0 to 1.</param>
    void FillBesideCanvas(Color top, Color bottom, float opacity)
    {
        var (previousClip, previousAlpha) = (clip, Alpha);
        Alpha *= opacity;
        for (var direction = -1; direction <= 1; direction += 2)
        {
            clip = GetSide(direction, overlap: 0);
            DrawGradient(view, WindowArea, top, bottom);
        }
        (clip, Alpha) = (previousClip, previousAlpha);
    }

    /// <summary>Continues a background beside the canvas: mirrored and slightly out of focus.</summary>
    /// <param name="sharpTexture">Shown until there is a blurred one. If null, only requests the blurred one, so that both are soon ready.</param>
    void DrawBesideCanvas(Picture picture, CachedTexture? sharpTexture, uint color, Blend blend)
    {
        // Make it slightly larger, because its edges are transparent.
        var area = new Rect(Vector2.Zero, Canvas.DesignSize).Inflate(Overhang);
        var fitting = picture.Fit(area.Size);
        if (blend != Blend.Normal)
        {
            // This is light on the background. It must not overlap the canvas, because it would be twice as bright there.
            var blurredPart = Find(picture.BlurredPart.Artwork, fitting.Scale, view, area);
            if (sharpTexture is not null) DrawMirrored(blurredPart ?? sharpTexture, fitting, area, color, overlap: 0);
            return;
        }
        // The blurred texture shows all layers of a place.
        var isUpperLayer = background is not null && background != picture && picture.IsLayerOf(background);
        if (isUpperLayer && isBackgroundBlurred) return;
        if (!isUpperLayer) background = picture;
        var blurredTexture = isUpperLayer ? null : Find(picture.Blurred.Artwork, fitting.Scale, view, area);
        isBackgroundBlurred = blurredTexture is not null && sharpTexture is not null;
        if (sharpTexture is null) return;
        // The canvas may cover only a part of its outermost pixels. While the picture fades, an overlap would be visible as a line.
        var overlap = color >> 24 == byte.MaxValue ? 1 : 0;
        DrawMirrored(blurredTexture ?? sharpTexture, fitting, area, color, overlap);
    }

    /// <summary>Fills the window beside the canvas with copies of a background. Every other one is mirrored.</summary>
    /// <param name="overlap">How far they extend into the canvas, in pixels.</param>
    void DrawMirrored(CachedTexture texture, Fitting fitting, Rect area, uint color, int overlap)
    {
        var previousClip = clip;
        if (IsWide)
        {
            var copyCount = (int)MathF.Ceiling((canvas.X + 1f) / canvas.Width);
            for (var copy = -copyCount; copy <= copyCount; copy++)
            {
                if (copy == 0) continue;
                var copyArea = new Rect(new(copy * Canvas.DesignSize.X, 0), Canvas.DesignSize);
                // The first copy begins exactly where the canvas ends.
                if (copy is 1 or -1) copyArea = copyArea.Union(new(Vector2.Zero, Canvas.DesignSize));
                clip = GetSide(copy, overlap).Intersect(copyArea.TransformBounds(view));
                Draw(new(copy % 2 == 0 ? 1 : -1, 1), Canvas.DesignSize / 2, copy * Canvas.DesignSize.X);
            }
        }
        else
        {
            // Stretch the sky and the ground instead of showing what is between them upside down.
            var stretch = MathF.Max(1, (canvas.Y + 1f) / canvas.Height * Canvas.DesignSize.Y / MaxMirroredHeight);
            for (var direction = -1; direction <= 1; direction += 2)
            {
                clip = GetSide(direction, overlap);
                Draw(new(1, -stretch), direction < 0 ? Vector2.Zero : Canvas.DesignSize, 0);
            }
        }
        clip = previousClip;

        void Draw(Vector2 mirroring, Vector2 center, float x)
        {
            var placement = Matrix3x2.CreateScale(mirroring, center) * Matrix3x2.CreateTranslation(x, 0);
            if (clip.PixelCount > 0) DrawTexture(texture, fitting, placement * view, area, color);
        }
    }

    /// <summary>Returns a part of the window beside the canvas, in pixels.</summary>
    /// <param name="direction">Negative for the part on the left or above, positive for the one on the right or below.</param>
    /// <param name="overlap">How far it extends into the canvas, in pixels.</param>
    PixelRect GetSide(int direction, int overlap)
    {
        if (direction < 0) return IsWide ? window with { Width = canvas.X + overlap } : window with { Height = canvas.Y + overlap };
        var (x, y) = IsWide ? (canvas.Right - overlap, 0) : (0, canvas.Bottom - overlap);
        return new(x, y, window.Width - x, window.Height - y);
    }
}
