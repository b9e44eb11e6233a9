using System.Numerics;

namespace Trillium.Engine;

/// <summary>Draws what the tree hands it, in that order, in as few strokes of the graphics card as it can.
/// Outside of a window's frame it draws nothing.</summary>
public sealed class Painter
{
    /// <summary>What is scaled down this far has no size worth a texture.</summary>
    const float Invisible = 0.001f;
    readonly Stack<Clip> clips = new();
    TextureCache? cache;
    QuadBatch batch = null!;
    TextureAtlas plain = null!;
    Matrix3x2 view;
    Clip clip;
    bool isComplete;

    /// <summary>Where the coming things stand on the canvas, how much of them shows and what light falls on them.</summary>
    public Matrix3x2 Place = Matrix3x2.Identity;
    public float Alpha = 1;
    public Color Light = Color.White;

    /// <summary>Whether the coming things are too small and too short-lived to be drawn anew for their size.</summary>
    public bool IsFleeting;

    /// <summary>Whether what comes is not drawn, and only the textures that it lacks are made.</summary>
    internal bool IsRehearsal { get; private set; }

    /// <summary>Whether a picture or letter that should be seen in this frame is still being made.</summary>
    internal bool HasGap { get; set; }

    /// <summary>The first picture of this frame that was made for the whole canvas, or is a little higher, and fills it, or the last one that hid all before it.</summary>
    internal Picture? Scene { get; private set; }

    /// <summary>The light in which it lies.</summary>
    internal Color SceneLight { get; private set; }

    /// <summary>What was laid over the whole canvas in this frame: the veils behind popups.</summary>
    internal Color Dusk { get; private set; }

    /// <summary>Whether the picture can be seen in this area by now; if not, it is made.</summary>
    internal bool IsMade(Picture picture, Rect area) => Find(picture.Artwork, picture.Fit(area.Size).Scale, Place * view) is not null;

    /// <summary>Whether all letters of the text can be seen by now; if not, they are made.</summary>
    internal bool IsMade(TextLayout text)
    {
        var place = Place * view;
        var isMade = true;
        foreach (ref readonly var letter in text.Letters)
            isMade &= IsMade(letter.Outline, letter.Size, place) & IsMade(letter.Body, letter.Size, place);
        return isMade;
    }

    bool IsMade(LetterArtwork? letter, float size, in Matrix3x2 place) => letter is null || Find(letter, size, place) is not null;

    /// <summary>Fills the area with the picture: as a whole, or with its corners kept where the picture says how it stretches. An opaque
    /// one that covers the canvas spares the drawing of what lies below.</summary>
    public void Picture(Picture picture, Rect area, Color tint, Blend blend = Blend.Normal, bool isOpaque = false)
    {
        var place = Place * view;
        var hides = isOpaque && Alpha >= 1;
        if ((Scene is null || hides) && picture.Size.X == Canvas.DesignSize.X && picture.Size.Y >= Canvas.DesignSize.Y && CoversCanvas(area))
            (Scene, SceneLight, Dusk) = (picture, Light, hides ? default : Dusk);
        var fitting = picture.Fit(area.Size);
        if (Find(picture.Artwork, fitting.Scale, place, area) is not { } texture) return;
        var color = Premultiply(tint, blend);
        if (isOpaque && color >> 24 == byte.MaxValue && CoversCanvas(area) && !IsRehearsal) batch.TakeBack();
        Span<Slice> slices = stackalloc Slice[Fitting.MostSlices];
        foreach (var slice in slices[..fitting.Cut(texture, area.Position, slices)]) Quad(texture.Atlas!, place, slice, color, color);
    }

    /// <summary>Shows only a share of the picture, from 0 to 1: for bars and rings that fill.</summary>
    public void Picture(Picture picture, Rect area, Color tint, Reveal reveal, float share, Blend blend = Blend.Normal)
    {
        var place = Place * view;
        var fitting = picture.Fit(area.Size);
        if (Find(picture.Artwork, fitting.Scale, place, area) is not { } texture) return;
        var color = Premultiply(tint, blend);
        Span<Slice> slices = stackalloc Slice[Fitting.MostSlices];
        foreach (var slice in slices[..fitting.Cut(texture, area.Position, slices)])
        {
            var whole = new Polygon(slice);
            Fan(texture.Atlas!, place, whole.Shown(area, reveal, share), color);
            // A cut by two lines keeps at most half a turn; what goes beyond it is a piece of its own.
            if (reveal == Reveal.Clockwise && share > 0.5f) Fan(texture.Atlas!, place, whole.Sector(area.Center, 0.5f, share), color);
        }
    }

    /// <summary>Shows a space, once its faces have been made.</summary>
    internal void Space(SpaceView space, Rect area)
    {
        var place = Place * view;
        if (Find(space.Faces, 1, place, area) is not { } faces || IsRehearsal) return;
        var picture = cache!.Space(view.M11);
        picture.Draw(space, faces);
        var color = Premultiply(Color.White, Blend.Normal);
        var corners = batch.Add(picture.Texture, clip, picture.Patches);
        corners[3] = Corner(0, 1);
        corners[2] = Corner(1, 1);
        corners[1] = Corner(1, 0);
        corners[0] = Corner(0, 0);

        Vertex Corner(float x, float y) => new(Vector2.Transform(area.Position + new Vector2(x, y) * area.Size, place), new(x, y), color);
    }

    public void Fill(Rect area, Color color) => Fill(area, color, color);

    /// <summary>Fills an area with a colour that turns into another towards its foot.</summary>
    public void Fill(Rect area, Color top, Color bottom)
    {
        if (cache is null || IsRehearsal) return;
        if (CoversCanvas(area)) Dusk = top.WithAlpha(1 - (1 - Dusk.A / 255f) * (1 - top.A / 255f * Alpha));
        Quad(plain, Place * view, new(area, new(plain.White!.Value, Vector2.Zero)), Premultiply(top, Blend.Normal),
            Premultiply(bottom, Blend.Normal));
    }

    /// <summary>Draws a text whose upper left corner stands at the origin. The tint colours all of it, its strokes and shadows too.</summary>
    public void Text(TextLayout text, Vector2 origin, Color tint)
    {
        if (cache is null) return;
        var style = text.Style;
        var letters = text.Letters;
        var place = Matrix3x2.CreateTranslation(origin) * Place * view;
        // Text that moves is drawn between the pixels; once it rests, its letters settle on them and are as sharp as can be.
        var settles = place.M12 == 0 && place.M21 == 0 && text.RestsAt(place);
        if (style.ShadowDepth != 0)
        {
            var (color, below) = (style.Shadow * tint, Matrix3x2.CreateTranslation(0, style.ShadowDepth) * place);
            foreach (ref readonly var letter in letters) Letter(letter, letter.Outline ?? letter.Body, below, settles, color, color);
        }
        if (style.StrokeWidth > 0)
        {
            var color = style.Stroke * tint;
            foreach (ref readonly var letter in letters) Letter(letter, letter.Outline, place, settles, color, color);
        }
        Color top = style.Top * tint, bottom = (style.Bottom ?? style.Top) * tint;
        foreach (ref readonly var letter in letters)
        {
            if (letter.Color is { } own) Letter(letter, letter.Body, place, settles, own * tint, own * tint);
            else Letter(letter, letter.Body, place, settles, top, bottom);
        }
    }

    /// <summary>Draws only within this area of the canvas, and within those set before it, until <see cref="PopClip"/>.</summary>
    public void PushClip(Rect canvasArea)
    {
        clips.Push(clip);
        clip = clip.Cut(canvasArea.Around(view));
    }

    public void PopClip() => clip = clips.Pop();

    /// <summary>Lets dusk fall over the whole canvas: it multiplies what was drawn so far, and makes its colours stronger.</summary>
    public void DrawDusk(Color top, Color bottom)
    {
        if (cache is null || IsRehearsal) return;
        SceneLight *= Color.Lerp(Color.White, Color.Lerp(top, bottom, 0.5f), Alpha);
        batch.BeginDusk(Alpha);
        Quad(plain, view, new(new(Vector2.Zero, Canvas.DesignSize), new(plain.White!.Value, Vector2.Zero)),
            Premultiply(top, Blend.Normal), Premultiply(bottom, Blend.Normal));
        batch.EndDusk();
    }

    /// <summary>Starts a frame. The view leads from the canvas to the window's pixels, of which only the clip's are drawn on.</summary>
    internal void Begin(TextureCache cache, QuadBatch batch, Matrix3x2 view, Clip clip)
    {
        (this.cache, this.batch, this.view, this.clip) = (cache, batch, view, clip);
        plain = cache.Plain;
        batch.Keep();
        clips.Clear();
        ForgetSurroundings();
        Place = Matrix3x2.Identity;
        Alpha = 1;
        Light = Color.White;
    }

    /// <summary>What is seen so far lies behind what comes, which has surroundings of its own.</summary>
    internal void ForgetSurroundings() => (Scene, Dusk) = (null, default);

    internal void End() => cache = null;

    internal void BeginRehearsal() => (IsRehearsal, isComplete) = (true, true);

    /// <summary>Tells whether nothing was lacking.</summary>
    internal bool EndRehearsal()
    {
        IsRehearsal = false;
        return isComplete;
    }

    /// <summary>Fills the whole window, as the ground on which all else is drawn.</summary>
    internal void Ground(Color color)
    {
        var shade = Premultiply(color, Blend.Normal);
        var all = new Rect(clip.X, clip.Y, clip.Width, clip.Height);
        Quad(plain, Matrix3x2.Identity, new(all, new(plain.White!.Value, Vector2.Zero)), shade, shade);
    }

    bool CoversCanvas(Rect area) => clips.Count == 0 && area.Around(Place).Covers(Canvas.DesignSize);

    /// <summary>The texture to show an artwork at this scale; none outside of a frame and while the first is being made.</summary>
    /// <param name="area">Where that would leave a gap.</param>
    CachedTexture? Find(Artwork artwork, float scale, in Matrix3x2 place, in Rect area = default)
    {
        var zoom = MathF.Sqrt(MathF.Max(place.M11 * place.M11 + place.M12 * place.M12, place.M21 * place.M21 + place.M22 * place.M22));
        // What is squeezed to nothing will grow, and must be there then.
        if (IsRehearsal && zoom <= Invisible) zoom = view.M11;
        if (cache is null || scale * zoom <= Invisible) return null;
        var texture = cache.Find(artwork, scale * zoom, scale * cache.Scale, IsFleeting);
        isComplete &= texture is not null;
        if (texture is null) NoteGap(area.Around(place));
        return texture;
    }

    void NoteGap(Rect seen)
    {
        if (IsRehearsal || Alpha <= 0 || MathF.Max(seen.Width, seen.Height) < 1) return;
        HasGap |= !clip.Misses(seen.Position, new(seen.Right, seen.Bottom));
    }

    /// <summary>A letter's colour runs from the top of the capitals to their foot.</summary>
    void Letter(in Letter letter, LetterArtwork? artwork, in Matrix3x2 text, bool settles, Color top, Color bottom)
    {
        if (artwork is null) return;
        var isMoved = !letter.Move.IsIdentity;
        var foot = Matrix3x2.CreateTranslation(letter.Foot);
        var place = (isMoved ? letter.Move * foot : foot) * text;
        var texture = settles && !isMoved ? Settle(artwork, letter.Size, ref place) : Find(artwork, letter.Size, place);
        if (texture is null)
        {
            NoteGap(new Rect(0, -letter.Size / 2, letter.Size / 2, letter.Size / 2).Around(place));
            return;
        }
        var area = texture.Area;
        var upper = Premultiply(ColorAt(area.Y), Blend.Normal);
        var lower = top == bottom ? upper : Premultiply(ColorAt(area.Bottom), Blend.Normal);
        Quad(texture.Atlas!, place, new(new(area.Position * letter.Size, area.Size * letter.Size), texture.Source), upper, lower);

        Color ColorAt(float height) => Color.Lerp(top, bottom, Math.Clamp(1 + height / TextLayout.CapitalHeight, 0, 1));
    }

    /// <summary>Moves a letter to the closest pixel. Small letters would then stand unevenly,
    /// so they have textures for quarters of a pixel.</summary>
    CachedTexture? Settle(LetterArtwork artwork, float size, ref Matrix3x2 place)
    {
        const float smallest = 40;
        var quarters = size * place.M22 < smallest ? (int)MathF.Round(place.M31 * 4) : (int)MathF.Round(place.M31) * 4;
        (place.M31, place.M32) = (quarters >> 2, MathF.Round(place.M32));
        var shifted = quarters & 3;
        // It must be there when the text begins to move.
        var straight = Find(artwork, size, place);
        return shifted == 0 ? straight : Find(artwork.Shifted(shifted), size, place) ?? straight;
    }

    void Fan(TextureAtlas atlas, in Matrix3x2 place, in Polygon shape, uint color)
    {
        for (var i = 1; i + 1 < shape.Count && !IsRehearsal; i += 2)
        {
            var corners = batch.Add(atlas.Texture, clip);
            corners[3] = Corner(place, shape[Math.Min(i + 2, shape.Count - 1)], color);
            corners[2] = Corner(place, shape[i + 1], color);
            corners[1] = Corner(place, shape[i], color);
            corners[0] = Corner(place, shape[0], color);
        }

        static Vertex Corner(in Matrix3x2 place, (Vector2 Place, Vector2 Source) point, uint color) =>
            new(Vector2.Transform(point.Place, place), point.Source, color);
    }

    void Quad(TextureAtlas atlas, in Matrix3x2 place, in Slice slice, uint top, uint bottom)
    {
        var (area, source) = slice;
        Vector2 a = Vector2.Transform(area.Position, place), b = Vector2.Transform(new(area.Right, area.Y), place);
        Vector2 c = Vector2.Transform(new(area.Right, area.Bottom), place), d = Vector2.Transform(new(area.X, area.Bottom), place);
        if (IsRehearsal || (top | bottom) == 0 || clip.Misses(Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d)), Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d)))) return;
        if (atlas.White is not null) plain = atlas;
        var corners = batch.Add(atlas.Texture, clip);
        corners[3] = new(d, new(source.X, source.Bottom), bottom);
        corners[2] = new(c, new(source.Right, source.Bottom), bottom);
        corners[1] = new(b, new(source.Right, source.Y), top);
        corners[0] = new(a, new(source.X, source.Y), top);
    }

    /// <summary>A colour as the graphics card adds it to what is there; light that only adds covers nothing, and screened light as much as it is
    /// bright. What fades changes all parts of its colour at once, so that it need not be drawn again in between.</summary>
    uint Premultiply(Color color, Blend blend)
    {
        color *= Light;
        var alpha = (uint)(color.A * Math.Clamp(Alpha, 0, 1) + 0.5f);
        var cover = blend switch
        {
            Blend.Add => 0u,
            Blend.Screen => Part((uint)(color.R + color.G + color.B) / 3),
            _ => alpha,
        };
        return Part(color.R) | Part(color.G) << 8 | Part(color.B) << 16 | cover << 24;

        uint Part(uint value) => (value * alpha + 127) / 255;
    }
}
