using System.Numerics;

namespace Trillium.Engine;

/// <summary>Draws pictures, text and shapes on the canvas, in the order of the calls. Without a window, it draws nothing.</summary>
public sealed partial class Painter
{
    /// <summary>Pictures scaled below this are invisible and need no texture.</summary>
    const float MinScale = 0.001f;
    readonly Stack<PixelRect> clips = new();
    TextureCache? cache;
    QuadBatch batch = null!;
    TextureAtlas whiteAtlas = null!;
    Matrix3x2 view;
    PixelRect window, canvas, clip;
    bool isPreloadComplete;

    /// <summary>The transformation to the canvas for what is drawn next.</summary>
    public Matrix3x2 Transform = Matrix3x2.Identity;
    /// <summary>The opacity of what is drawn next.</summary>
    public float Alpha = 1;
    /// <summary>Multiplied with the colours of what is drawn next.</summary>
    public Color Light = Color.White;

    /// <summary>Whether what is drawn next can do without textures of its exact size: for particles.</summary>
    public bool IsTransient;

    /// <summary>Whether nothing is drawn and only missing textures are requested.</summary>
    internal bool IsPreloading { get; private set; }

    /// <summary>Whether a texture needed for this frame is not ready yet.</summary>
    internal bool HasMissingTexture { get; set; }

    /// <summary>Returns whether the picture can be shown. If not, requests its texture.</summary>
    public bool TryLoadTexture(Picture picture, Rect area) => Find(picture.Artwork, picture.Fit(area.Size).Scale, Transform * view) is not null;

    /// <summary>Returns whether the textures of all letters are ready. If not, requests those that are missing.</summary>
    internal bool TryLoadTextures(TextLayout text)
    {
        var transform = Transform * view;
        var isReady = true;
        foreach (ref readonly var letter in text.Letters)
            isReady &= TryLoadTexture(letter.StrokedBody, letter.Size, transform) & TryLoadTexture(letter.Body, letter.Size, transform);
        return isReady;
    }

    bool TryLoadTexture(LetterArtwork? letter, float size, in Matrix3x2 transform) => letter is null || Find(letter, size, transform) is not null;

    /// <summary>Draws a picture over the area. If it is opaque and covers the canvas, nothing below it is drawn. A background of the whole canvas
    /// continues beside it.</summary>
    public void DrawPicture(Picture picture, Rect area, Color tint, Blend blend = Blend.Normal, bool isOpaque = false)
    {
        var transform = Transform * view;
        var fitting = picture.Fit(area.Size);
        var texture = Find(picture.Artwork, fitting.Scale, transform, area);
        var color = Premultiply(tint, blend);
        if (texture is not null && isOpaque && color >> 24 == byte.MaxValue && CoversCanvas(area) && !IsPreloading) batch.RemoveHidden();
        var previousClip = clip;
        if (canvas != window && picture.IsBackground && GetCanvasCoverage(area) is var coverage and > 0)
        {
            DrawBesideCanvas(picture, texture, Premultiply(tint.WithAlpha(tint.A / 255f * coverage), blend), blend);
            // On a popup, which may exceed the canvas, its edges would cover its own continuation. But in a tall window, a picture that is much
            // higher than the canvas shows more of itself.
            if (!IsWide && area.Height * Transform.M22 > 1.1f * Canvas.DesignSize.Y) BeginExceeding();
            else clip = clip.Intersect(canvas);
        }
        if (texture is not null) DrawTexture(texture, fitting, transform, area, color);
        clip = previousClip;
    }

    void DrawTexture(CachedTexture texture, in Fitting fitting, in Matrix3x2 transform, Rect area, uint color)
    {
        Span<Slice> slices = stackalloc Slice[Fitting.MaxSlices];
        foreach (var slice in slices[..fitting.Split(texture, area.Position, slices)]) DrawQuad(texture.Atlas!, transform, slice, color, color);
    }

    /// <summary>Draws only a fraction of the picture, from 0 to 1: for bars and rings that fill.</summary>
    public void DrawPicture(Picture picture, Rect area, Color tint, Reveal reveal, float fraction, Blend blend = Blend.Normal)
    {
        var transform = Transform * view;
        var fitting = picture.Fit(area.Size);
        if (Find(picture.Artwork, fitting.Scale, transform, area) is not { } texture) return;
        var color = Premultiply(tint, blend);
        Span<Slice> slices = stackalloc Slice[Fitting.MaxSlices];
        foreach (var slice in slices[..fitting.Split(texture, area.Position, slices)])
        {
            var polygon = new Polygon(slice);
            DrawPolygon(texture.Atlas!, transform, polygon.GetRevealed(area, reveal, fraction), color);
            // GetRevealed returns at most half a turn. Draw the rest separately.
            if (reveal == Reveal.Clockwise && fraction > 0.5f)
                DrawPolygon(texture.Atlas!, transform, polygon.CutSector(area.Center, 0.5f, fraction), color);
        }
    }

    /// <summary>Draws a 3D space. Draws nothing until the pictures on its solids are ready.</summary>
    internal void DrawSpace(SpaceView space, Rect area)
    {
        var transform = Transform * view;
        if (Find(space.FaceSheet, 1, transform, area) is not { } faces || IsPreloading) return;
        var spacePainter = cache!.GetOrCreateSpacePainter(view.M11);
        spacePainter.Draw(space, faces);
        var color = Premultiply(Color.White, Blend.Normal);
        var corners = batch.Add(spacePainter.Texture, clip, spacePainter.TextureTiles);
        corners[3] = Corner(0, 1);
        corners[2] = Corner(1, 1);
        corners[1] = Corner(1, 0);
        corners[0] = Corner(0, 0);

        Vertex Corner(float x, float y) => new(Vector2.Transform(area.Position + new Vector2(x, y) * area.Size, transform), new(x, y), color);
    }

    public void Fill(Rect area, Color color) => Fill(area, color, color);

    /// <summary>Fills an area with a vertical gradient. If it is as large as the canvas, it continues beside it.</summary>
    public void Fill(Rect area, Color top, Color bottom)
    {
        if (cache is null || IsPreloading) return;
        var previousClip = clip;
        if (canvas != window && clips.Count == 0 && GetCanvasCoverage(area) is var coverage and > 0)
        {
            FillBesideCanvas(top, bottom, coverage);
            clip = clip.Intersect(canvas);
        }
        DrawGradient(Transform * view, area, top, bottom);
        clip = previousClip;
    }

    void DrawGradient(in Matrix3x2 transform, Rect area, Color top, Color bottom) =>
        DrawQuad(whiteAtlas, transform, new(area, new(whiteAtlas.WhitePoint!.Value, Vector2.Zero)), Premultiply(top, Blend.Normal),
            Premultiply(bottom, Blend.Normal));

    /// <summary>Draws text with its upper left corner at <paramref name="origin"/>. The tint also applies to strokes and shadows.</summary>
    public void DrawText(TextLayout text, Vector2 origin, Color tint)
    {
        if (cache is null) return;
        var style = text.Style;
        var letters = text.Letters;
        var transform = Matrix3x2.CreateTranslation(origin) * Transform * view;
        // Align text at rest to pixels, so that it is sharp. Moving text needs exact positions.
        var isAligned = transform.M12 == 0 && transform.M21 == 0 && text.RecordTransform(transform);
        if (style.ShadowDepth != 0)
        {
            var (color, shadowTransform) = (style.Shadow * tint, Matrix3x2.CreateTranslation(0, style.ShadowDepth) * transform);
            foreach (ref readonly var letter in letters)
                DrawLetter(letter, letter.StrokedBody ?? letter.Body, shadowTransform, isAligned, color, color);
        }
        if (style.StrokeWidth > 0)
        {
            var color = style.Stroke * tint;
            foreach (ref readonly var letter in letters) DrawLetter(letter, letter.StrokedBody, transform, isAligned, color, color);
        }
        Color top = style.Top * tint, bottom = (style.Bottom ?? style.Top) * tint;
        foreach (ref readonly var letter in letters)
        {
            if (letter.Color is { } letterColor) DrawLetter(letter, letter.Body, transform, isAligned, letterColor * tint, letterColor * tint);
            else DrawLetter(letter, letter.Body, transform, isAligned, top, bottom);
        }
    }

    /// <summary>Restricts drawing to this area of the canvas, in addition to previous clips, until <see cref="PopClip"/>.</summary>
    public void PushClip(Rect canvasArea)
    {
        clips.Push(clip);
        clip = clip.Intersect(canvasArea.TransformBounds(view));
    }

    public void PopClip() => clip = clips.Pop();

    /// <summary>Dims everything drawn so far by multiplying it with a vertical gradient.</summary>
    public void DimCanvas(Color top, Color bottom)
    {
        if (cache is null || IsPreloading) return;
        batch.BeginDimming(Alpha);
        FillWindow(top, bottom);
        batch.EndDimming();
    }

    /// <summary>Starts drawing in a window of this size in pixels. The view transforms from the canvas to the window's pixels.</summary>
    internal void Begin(TextureCache cache, QuadBatch batch, Matrix3x2 view, int width, int height, Color windowColor)
    {
        (this.cache, this.batch, this.view) = (cache, batch, view);
        window = new(0, 0, width, height);
        var canvasArea = new Rect(Vector2.Zero, Canvas.DesignSize).TransformBounds(view);
        canvas = window.Intersect(canvasArea with { Width = RoundDown(canvasArea.Width), Height = RoundDown(canvasArea.Height) });
        Matrix3x2.Invert(view, out var toCanvas);
        WindowArea = new Rect(0, 0, width, height).TransformBounds(toCanvas);
        clip = canvas;
        clips.Clear();
        background = null;
        whiteAtlas = cache.WhitePointAtlas;
        Transform = Matrix3x2.Identity;
        Alpha = 1;
        Light = Color.White;
        FillWindow(windowColor, windowColor);
        // Something opaque on the canvas may cover the colour only there.
        if (canvas != window) batch.ProtectQuads();

        // Leaves out pixels that the canvas covers only in part: its lower layers would shine through.
        static float RoundDown(float length) => MathF.Max(1, MathF.Floor(length + 0.01f));
    }

    internal void End() => cache = null;

    internal void BeginPreload() => (IsPreloading, isPreloadComplete, shownBackground) = (true, true, (background, isBackgroundBlurred));

    /// <summary>Returns whether all textures needed since <see cref="BeginPreload"/> were ready.</summary>
    internal bool EndPreload()
    {
        IsPreloading = false;
        (background, isBackgroundBlurred) = shownBackground;
        return isPreloadComplete;
    }

    bool CoversCanvas(Rect area) => clips.Count == 0 && area.TransformBounds(Transform).Covers(Canvas.DesignSize);

    /// <summary>Returns the best texture of an artwork for this scale, or null if there is none. Requests missing ones.</summary>
    /// <param name="area">The area that remains empty if there is no texture.</param>
    CachedTexture? Find(Artwork artwork, float scale, in Matrix3x2 transform, in Rect area = default)
    {
        var zoom = MathF.Sqrt(MathF.Max(transform.M11 * transform.M11 + transform.M12 * transform.M12,
            transform.M21 * transform.M21 + transform.M22 * transform.M22));
        // Something with a scale of 0 may be about to grow: request its normal size.
        if (IsPreloading && zoom <= MinScale) zoom = view.M11;
        // What is enlarged to fill the window needs no larger textures.
        zoom /= windowZoom;
        if (cache is null || scale * zoom <= MinScale) return null;
        var texture = cache.FindOrRequest(artwork, scale * zoom, scale * cache.Scale, IsTransient);
        isPreloadComplete &= texture is not null;
        if (texture is null) UpdateHasMissingTexture(area.TransformBounds(transform));
        return texture;
    }

    /// <summary>Sets HasMissingTexture if the area that remains empty is visible.</summary>
    void UpdateHasMissingTexture(Rect emptyArea)
    {
        if (IsPreloading || Alpha <= 0 || MathF.Max(emptyArea.Width, emptyArea.Height) < 1) return;
        HasMissingTexture |= !clip.IsOutside(emptyArea.Position, new(emptyArea.Right, emptyArea.Bottom));
    }

    /// <summary>Draws a letter. The gradient extends from the top of capital letters to the baseline.</summary>
    void DrawLetter(in Letter letter, LetterArtwork? artwork, in Matrix3x2 textTransform, bool isAligned, Color top, Color bottom)
    {
        if (artwork is null) return;
        var isTransformed = !letter.Transform.IsIdentity;
        var translation = Matrix3x2.CreateTranslation(letter.Origin);
        var transform = (isTransformed ? letter.Transform * translation : translation) * textTransform;
        var texture = isAligned && !isTransformed ? AlignToPixels(artwork, letter.Size, ref transform) : Find(artwork, letter.Size, transform);
        if (texture is null)
        {
            UpdateHasMissingTexture(new Rect(0, -letter.Size / 2, letter.Size / 2, letter.Size / 2).TransformBounds(transform));
            return;
        }
        var area = texture.Area;
        var upperColor = Premultiply(ColorAt(area.Y), Blend.Normal);
        var lowerColor = top == bottom ? upperColor : Premultiply(ColorAt(area.Bottom), Blend.Normal);
        DrawQuad(texture.Atlas!, transform, new(new(area.Position * letter.Size, area.Size * letter.Size), texture.Source), upperColor, lowerColor);

        Color ColorAt(float y) => Color.Lerp(top, bottom, Math.Clamp(1 + y / TextLayout.CapitalHeight, 0, 1));
    }

    /// <summary>Aligns a letter to pixels, and returns its texture. Small letters use quarters of a pixel, or their spacing would be
    /// uneven.</summary>
    CachedTexture? AlignToPixels(LetterArtwork artwork, float size, ref Matrix3x2 transform)
    {
        const float largeLetterSize = 40;
        var xInQuarterPixels = size * transform.M22 < largeLetterSize ? (int)MathF.Round(transform.M31 * 4) : (int)MathF.Round(transform.M31) * 4;
        (transform.M31, transform.M32) = (xInQuarterPixels >> 2, MathF.Round(transform.M32));
        var shiftInQuarterPixels = xInQuarterPixels & 3;
        // Request the unshifted letter in any case: it is needed when the text begins to move.
        var unshifted = Find(artwork, size, transform);
        return shiftInQuarterPixels == 0 ? unshifted : Find(artwork.GetShifted(shiftInQuarterPixels), size, transform) ?? unshifted;
    }

    void DrawPolygon(TextureAtlas atlas, in Matrix3x2 transform, in Polygon polygon, uint color)
    {
        for (var i = 1; i + 1 < polygon.Count && !IsPreloading; i += 2)
        {
            var corners = batch.Add(atlas.Texture, clip);
            corners[3] = Corner(transform, polygon[Math.Min(i + 2, polygon.Count - 1)], color);
            corners[2] = Corner(transform, polygon[i + 1], color);
            corners[1] = Corner(transform, polygon[i], color);
            corners[0] = Corner(transform, polygon[0], color);
        }

        static Vertex Corner(in Matrix3x2 transform, (Vector2 Position, Vector2 Source) point, uint color) =>
            new(Vector2.Transform(point.Position, transform), point.Source, color);
    }

    void DrawQuad(TextureAtlas atlas, in Matrix3x2 transform, in Slice slice, uint topColor, uint bottomColor)
    {
        var (area, source) = slice;
        Vector2 a = Vector2.Transform(area.Position, transform), b = Vector2.Transform(new(area.Right, area.Y), transform);
        Vector2 c = Vector2.Transform(new(area.Right, area.Bottom), transform), d = Vector2.Transform(new(area.X, area.Bottom), transform);
        if (IsPreloading || (topColor | bottomColor) == 0
            || clip.IsOutside(Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d)), Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d)))) return;
        if (atlas.WhitePoint is not null) whiteAtlas = atlas;
        var corners = batch.Add(atlas.Texture, clip);
        corners[3] = new(d, new(source.X, source.Bottom), bottomColor);
        corners[2] = new(c, new(source.Right, source.Bottom), bottomColor);
        corners[1] = new(b, new(source.Right, source.Y), topColor);
        corners[0] = new(a, new(source.X, source.Y), topColor);
    }

    /// <summary>Premultiplies a colour for a blend mode. All components use the same rounded opacity, so that a slow fade changes fewer
    /// frames.</summary>
    uint Premultiply(Color color, Blend blend)
    {
        color *= Light;
        var alpha = (uint)(color.A * Math.Clamp(Alpha, 0, 1) + 0.5f);
        var resultAlpha = blend switch
        {
            Blend.Add => 0u,
            Blend.Screen => Multiply((uint)(color.R + color.G + color.B) / 3),
            _ => alpha,
        };
        return Multiply(color.R) | Multiply(color.G) << 8 | Multiply(color.B) << 16 | resultAlpha << 24;

        uint Multiply(uint value) => (value * alpha + 127) / 255;
    }
}
