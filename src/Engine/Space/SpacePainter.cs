using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Trillium.Engine;

/// <summary>Draws a space into a texture of its own with a clear ground, and only where something has changed.</summary>
sealed class SpacePainter : IDisposable
{
    /// <summary>While more than the one move, until fewer than the other do, nobody sees rough edges.</summary>
    const int ManyMoving = 40, FewMoving = 8;
    /// <summary>What has moved less far than this since it was drawn can wait for so many seconds, whatever moves beside it.</summary>
    const float Slow = 0.03f;
    const double SlowPause = 0.045;
    /// <summary>Pixels each way for one of the window where edges have to be smooth. 2 look the same and take a quarter more work.</summary>
    const float Fineness = 1.5f;
    const float Dark = 0.7f, DarkOnFloor = 0.5f, GlowSize = 1.6f;

    readonly SpaceShader shader = new();
    readonly ShadowMap shadows = new();
    readonly RenderTexture2D rough, fine;
    readonly float scale;
    readonly SpaceShader.Copy[] copies = new SpaceShader.Copy[SpaceShader.MostSolids];
    readonly List<Rect> areas = [];
    readonly List<SolidLook> looks = [];
    Dictionary<Solid, SolidLook> drawn = [], former = [];
    SpaceView? space;
    CachedTexture? faces;
    TextureAtlas? sheet;
    int version;
    bool isRough;
    bool slowOnesWait;
    double slowOnesDrawn;

    /// <param name="scale">Pixels for each unit of the canvas.</param>
    public SpacePainter(float scale)
    {
        this.scale = scale;
        (rough, fine) = (Load(scale), Load(scale * Fineness));
        Raylib.SetTextureFilter(fine.Texture, TextureFilter.Bilinear);

        static RenderTexture2D Load(float scale) =>
            Raylib.LoadRenderTexture((int)MathF.Round(Canvas.DesignSize.X * scale), (int)MathF.Round(Canvas.DesignSize.Y * scale));
    }

    /// <summary>Premultiplied; its first row is on top.</summary>
    public uint Texture => (isRough ? rough : fine).Texture.Id;

    public Patches Patches { get; } = new();

    public bool Fits(float scale) => this.scale == scale;

    /// <summary>Brings the texture up to date.</summary>
    public void Draw(SpaceView next, CachedTexture nextFaces)
    {
        var isOther = next != space || nextFaces != faces;
        // Rough edges never stay once nothing moves.
        if (!isOther && next.Version == version && !isRough) return;
        var now = next.Game.Clock.Real;
        slowOnesWait = !isOther && now - slowOnesDrawn < SlowPause;
        if (!slowOnesWait) slowOnesDrawn = now;
        if (nextFaces != faces) Take(nextFaces);
        (space, version) = (next, next.Version);
        var start = new Vector2(next.Camera.Aim.X, next.Camera.Aim.Z) - ShadowMap.Area / 2;
        FindChanges(start);
        if (isOther)
        {
            shadows.ChangeAll();
            Redraw();
        }
        if (areas.Count == 0) return;

        var camera = space.Camera;
        // The nearest first: what they hide is then hardly ever painted.
        looks.Sort((one, other) =>
            (one.IsLifted, Vector3.Dot(one.Place, camera.Forward)).CompareTo((other.IsLifted, Vector3.Dot(other.Place, camera.Forward))));
        shadows.Cast(CollectionsMarshal.AsSpan(looks), start);
        Raylib.BeginTextureMode(isRough ? rough : fine);
        shader.Begin(camera, start, sheet!.Texture, shadows.Texture);
        foreach (var area in areas) Draw(area);
        SpaceShader.End();
        Raylib.EndTextureMode();
    }

    public void Dispose()
    {
        shader.Dispose();
        shadows.Dispose();
        sheet?.Dispose();
        Raylib.UnloadRenderTexture(rough);
        Raylib.UnloadRenderTexture(fine);
        const int bytesAPixel = 8;
        Housekeeping.OnDropped((long)bytesAPixel * (rough.Texture.Width * rough.Texture.Height + fine.Texture.Width * fine.Texture.Height));
    }

    /// <summary>Copies the faces: small pictures on a large texture take half as long again.</summary>
    void Take(CachedTexture next)
    {
        faces = next;
        sheet?.Dispose();
        sheet = new(next.Slot.Width, next.Slot.Height);
        sheet.Copy(next.Atlas!, [(next.Slot, new(0, 0, next.Slot.Width, next.Slot.Height))]);
    }

    /// <param name="start">The corner at which the map of shadows begins.</param>
    void FindChanges(Vector2 start)
    {
        areas.Clear();
        looks.Clear();
        (drawn, former) = (former, drawn);
        drawn.Clear();
        var changes = 0;
        foreach (var solid in space!.Solids)
        {
            var look = solid.Look;
            if (look is { Colors: null, Face: Solid.NoFace }) continue;
            if (former.Remove(solid, out var last))
            {
                if (last.IsLike(look)) look = last;
                else if (slowOnesWait && last.IsLike(look, Slow))
                {
                    look = last;
                    changes++;
                    // It must not be forgotten once nothing moves.
                    version = -1;
                }
                else Change(last, look);
            }
            else Change(look, look);
            drawn.Add(solid, look);
            looks.Add(look);
        }
        foreach (var gone in former.Values) Change(gone, gone);
        former.Clear();
        if (isRough == changes > (isRough ? FewMoving : ManyMoving)) return;
        isRough = !isRough;
        Redraw();

        void Change(in SolidLook before, in SolidLook now)
        {
            changes++;
            shadows.Change(before, start);
            shadows.Change(now, start);
            Add(before.Reach(space.Camera));
            if (before != now) Add(now.Reach(space.Camera));
        }
    }

    void Redraw()
    {
        areas.Clear();
        Add(new(Vector2.Zero, Canvas.DesignSize));
    }

    /// <summary>Notes an area that looks different. Two become one where that is no more to draw.</summary>
    void Add(Rect area)
    {
        for (var i = areas.Count - 1; i >= 0; i--)
        {
            var other = areas[i];
            var both = area.Join(other);
            if (both.Width * both.Height > area.Width * area.Height + other.Width * other.Height) continue;
            area = both;
            areas.RemoveAt(i);
            i = areas.Count;
        }
        areas.Add(area);
    }

    void Draw(Rect area)
    {
        Patches.Change(new(area.Position / Canvas.DesignSize, area.Size / Canvas.DesignSize));
        var count = 0;
        foreach (ref readonly var look in CollectionsMarshal.AsSpan(looks))
        {
            if (area.Cut(look.Outline(space!.Camera)) is { Width: 0 } or { Height: 0 } || count > copies.Length - 3) continue;
            if (look.IsLifted) copies[count++] = Glow(look);
            copies[count++] = Copy(look);
        }
        copies[count++] = Floor();
        var pixels = isRough ? scale : scale * Fineness;
        Rlgl.Scissor((int)(area.X * pixels), (int)(area.Y * pixels), (int)(area.Width * pixels) + 2, (int)(area.Height * pixels) + 2);
        Raylib.ClearBackground(Raylib_cs.Color.Blank);
        shader.Draw(copies.AsSpan(0, count));
    }

    SpaceShader.Copy Copy(in SolidLook look) => new(look.Turn, new(look.Place, look.Scale), new(look.Size, Dark), Cell(look.Face),
        new(Parts(look.Colors?.Top), look.IsCovered ? 1 : 0), new(Parts(look.Colors?.Side), look.Colors is null ? 0 : 1),
            new(Parts(look.Colors?.Foot), 0));

    /// <summary>Stands behind a lifted solid and faces the player.</summary>
    SpaceShader.Copy Glow(in SolidLook look) => new(space!.Camera.TowardsEye, new(look.Place + space.Camera.Forward * 0.6f, look.Scale * GlowSize),
        new(look.Size, 0), Cell(space.Glow), default, default, default);

    /// <summary>A clear solid on which only shadows can be seen.</summary>
    SpaceShader.Copy Floor()
    {
        var (middle, size) = space!.Floor;
        return new(Quaternion.Identity, new(middle, 1), new(size.X, 0, size.Y, DarkOnFloor), default, new(Parts(space.Shade), 0), default, default);
    }

    /// <summary>Where a face lies on the texture, in shares of that.</summary>
    Rect Cell(int face)
    {
        if (face == Solid.NoFace) return default;
        var cell = space!.Faces.Cell(face);
        // The texture reaches half a pixel further than what is drawn of it elsewhere.
        var sheet = faces!.Area.Grow(faces.Area.Width / (faces.Slot.Width - 1) / 2);
        return new((cell.Position - sheet.Position) / sheet.Size, cell.Size / sheet.Size);
    }

    static Vector3 Parts(Engine.Color? color) => color is { } known ? new Vector3(known.R, known.G, known.B) / 255 : default;
}
