using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Trillium.Engine;

/// <summary>Draws a 3D space to a transparent texture. Only updates areas that have changed.</summary>
sealed class SpacePainter : IDisposable
{
    /// <summary>Low resolution is used from the first number of moving solids until fewer than the second: motion hides rough edges.</summary>
    const int ManyMoving = 40, FewMoving = 8;
    /// <summary>Solids that have moved less than this distance since they were last drawn are updated only after this pause, in seconds.</summary>
    const float MaxSlowDistance = 0.03f;
    const double SlowPause = 0.045;
    /// <summary>Oversampling in each direction, for smooth edges. A factor of 2 looks the same and takes a quarter longer.</summary>
    const float Oversampling = 1.5f;
    const float ShadowStrength = 0.7f, FloorShadowStrength = 0.5f, GlowSize = 1.6f;

    readonly SpaceShader shader = new();
    readonly ShadowMap shadows = new();
    readonly RenderTexture2D lowResolution, highResolution;
    readonly float scale;
    readonly SpaceShader.Instance[] instances = new SpaceShader.Instance[SpaceShader.MaxSolids];
    readonly List<Rect> areas = [];
    readonly List<SolidState> states = [];
    Dictionary<Solid, SolidState> drawn = [], previous = [];
    SpaceView? space;
    CachedTexture? faces;
    TextureAtlas? sheet;
    int version;
    bool isLowResolution;
    bool skipsSlowSolids;
    double slowSolidsDrawnAt;

    /// <param name="scale">Pixels per canvas unit.</param>
    public SpacePainter(float scale)
    {
        this.scale = scale;
        (lowResolution, highResolution) = (Load(scale), Load(scale * Oversampling));
        Raylib.SetTextureFilter(highResolution.Texture, TextureFilter.Bilinear);

        static RenderTexture2D Load(float scale) =>
            Raylib.LoadRenderTexture((int)MathF.Round(Canvas.DesignSize.X * scale), (int)MathF.Round(Canvas.DesignSize.Y * scale));
    }

    /// <summary>Has premultiplied alpha. Its first row is the upper one.</summary>
    public uint Texture => (isLowResolution ? lowResolution : highResolution).Texture.Id;

    public TextureTiles Tiles { get; } = new();

    public bool Fits(float scale) => this.scale == scale;

    /// <summary>Updates the texture.</summary>
    public void Draw(SpaceView next, CachedTexture nextFaces)
    {
        var isNewSpace = next != space || nextFaces != faces;
        // When nothing moves any more, draw once more in high resolution.
        if (!isNewSpace && next.Version == version && !isLowResolution) return;
        var now = next.Game.Clock.Real;
        skipsSlowSolids = !isNewSpace && now - slowSolidsDrawnAt < SlowPause;
        if (!skipsSlowSolids) slowSolidsDrawnAt = now;
        if (nextFaces != faces) CopyFaces(nextFaces);
        (space, version) = (next, next.Version);
        var mapCorner = new Vector2(next.Camera.Target.X, next.Camera.Target.Z) - ShadowMap.Area / 2;
        FindChanges(mapCorner);
        if (isNewSpace)
        {
            shadows.MarkAllChanged();
            MarkAllChanged();
        }
        if (areas.Count == 0) return;

        var camera = space.Camera;
        // Front to back: hidden pixels are then skipped.
        states.Sort((first, second) =>
            (first.IsLifted, Vector3.Dot(first.Position, camera.Forward)).CompareTo((second.IsLifted, Vector3.Dot(second.Position, camera.Forward))));
        shadows.Update(CollectionsMarshal.AsSpan(states), mapCorner);
        Raylib.BeginTextureMode(isLowResolution ? lowResolution : highResolution);
        shader.Begin(camera, mapCorner, sheet!.Texture, shadows.Texture);
        foreach (var area in areas) Draw(area);
        SpaceShader.End();
        Raylib.EndTextureMode();
    }

    public void Dispose()
    {
        shader.Dispose();
        shadows.Dispose();
        sheet?.Dispose();
        Raylib.UnloadRenderTexture(lowResolution);
        Raylib.UnloadRenderTexture(highResolution);
        const int bytesPerPixel = 8;
        MemoryCleanup.OnTextureFreed((long)bytesPerPixel
            * (lowResolution.Texture.Width * lowResolution.Texture.Height + highResolution.Texture.Width * highResolution.Texture.Height));
    }

    /// <summary>Copies the faces to a texture of their own: reading from a large atlas takes half as long again.</summary>
    void CopyFaces(CachedTexture next)
    {
        faces = next;
        sheet?.Dispose();
        sheet = new(next.Slot.Width, next.Slot.Height);
        sheet.Copy(next.Atlas!, [(next.Slot, new(0, 0, next.Slot.Width, next.Slot.Height))]);
    }

    /// <param name="mapCorner">The corner at which the shadow map begins.</param>
    void FindChanges(Vector2 mapCorner)
    {
        areas.Clear();
        states.Clear();
        (drawn, previous) = (previous, drawn);
        drawn.Clear();
        var changes = 0;
        foreach (var solid in space!.Solids)
        {
            var state = solid.State;
            if (state is { Colors: null, Face: Solid.NoFace }) continue;
            if (previous.Remove(solid, out var last))
            {
                if (last.IsSimilar(state)) state = last;
                else if (skipsSlowSolids && last.IsSimilar(state, MaxSlowDistance))
                {
                    state = last;
                    changes++;
                    // Draw again in the next frame, even if nothing moves then.
                    version = -1;
                }
                else AddChange(last, state);
            }
            else AddChange(state, state);
            drawn.Add(solid, state);
            states.Add(state);
        }
        foreach (var removed in previous.Values) AddChange(removed, removed);
        previous.Clear();
        if (isLowResolution == changes > (isLowResolution ? FewMoving : ManyMoving)) return;
        isLowResolution = !isLowResolution;
        MarkAllChanged();

        void AddChange(in SolidState before, in SolidState now)
        {
            changes++;
            shadows.MarkChanged(before, mapCorner);
            shadows.MarkChanged(now, mapCorner);
            AddChangedArea(before.GetAreaWithShadow(space.Camera));
            if (before != now) AddChangedArea(now.GetAreaWithShadow(space.Camera));
        }
    }

    void MarkAllChanged()
    {
        areas.Clear();
        AddChangedArea(new(Vector2.Zero, Canvas.DesignSize));
    }

    /// <summary>Adds a changed area. Joins areas if that does not increase the number of pixels.</summary>
    void AddChangedArea(Rect area)
    {
        for (var i = areas.Count - 1; i >= 0; i--)
        {
            var other = areas[i];
            var union = area.Union(other);
            if (union.Width * union.Height > area.Width * area.Height + other.Width * other.Height) continue;
            area = union;
            areas.RemoveAt(i);
            i = areas.Count;
        }
        areas.Add(area);
    }

    void Draw(Rect area)
    {
        Tiles.MarkChanged(new(area.Position / Canvas.DesignSize, area.Size / Canvas.DesignSize));
        var count = 0;
        foreach (ref readonly var state in CollectionsMarshal.AsSpan(states))
        {
            if (area.Intersect(state.GetArea(space!.Camera)) is { Width: 0 } or { Height: 0 } || count > instances.Length - 3) continue;
            if (state.IsLifted) instances[count++] = CreateGlow(state);
            instances[count++] = CreateInstance(state);
        }
        instances[count++] = CreateFloor();
        var pixels = isLowResolution ? scale : scale * Oversampling;
        Rlgl.Scissor((int)(area.X * pixels), (int)(area.Y * pixels), (int)(area.Width * pixels) + 2, (int)(area.Height * pixels) + 2);
        Raylib.ClearBackground(Raylib_cs.Color.Blank);
        shader.Draw(instances.AsSpan(0, count));
    }

    SpaceShader.Instance CreateInstance(in SolidState state) =>
        new(state.Rotation, new(state.Position, state.Scale), new(state.Size, ShadowStrength), GetCell(state.Face),
            new(ToVector(state.Colors?.Top), state.IsCovered ? 1 : 0), new(ToVector(state.Colors?.Side), state.Colors is null ? 0 : 1),
                new(ToVector(state.Colors?.LowerSide), 0));

    /// <summary>Creates the glow behind a lifted solid. It faces the camera.</summary>
    SpaceShader.Instance CreateGlow(in SolidState state) =>
        new(space!.Camera.FacingRotation, new(state.Position + space.Camera.Forward * 0.6f, state.Scale * GlowSize),
            new(state.Size, 0), GetCell(space.Glow), default, default, default);

    /// <summary>Creates a transparent solid that only shows shadows.</summary>
    SpaceShader.Instance CreateFloor()
    {
        var (center, size) = space!.Floor;
        return new(Quaternion.Identity, new(center, 1), new(size.X, 0, size.Y, FloorShadowStrength), default, new(ToVector(space.ShadowColor), 0),
            default, default);
    }

    /// <summary>Returns the area of a face, as fractions of the texture's size.</summary>
    Rect GetCell(int face)
    {
        if (face == Solid.NoFace) return default;
        var cell = space!.Faces.GetCell(face);
        // Include the half pixel of border that <see cref="CachedTexture.Area"/> leaves out.
        var sheet = faces!.Area.Inflate(faces.Area.Width / (faces.Slot.Width - 1) / 2);
        return new((cell.Position - sheet.Position) / sheet.Size, cell.Size / sheet.Size);
    }

    static Vector3 ToVector(Engine.Color? color) => color is { } known ? new Vector3(known.R, known.G, known.B) / 255 : default;
}
