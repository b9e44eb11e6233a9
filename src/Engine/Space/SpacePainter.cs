using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Trillium.Engine;

/// <summary>Draws a 3D space to a transparent texture. Only updates areas that have changed.</summary>
sealed class SpacePainter : IDisposable
{
    /// <summary>Low resolution begins when more than ManyChanges solids change in a frame, and ends when at most FewChanges do: motion hides rough
    /// edges.</summary>
    const int ManyChanges = 40, FewChanges = 8;
    /// <summary>Solids that have moved less than this distance since they were last drawn are updated less often: at most once in SlowUpdateInterval
    /// seconds.</summary>
    const float MaxSlowDistance = 0.03f;
    const double SlowUpdateInterval = 0.045;
    /// <summary>Oversampling in each direction, for smooth edges. A factor of 2 looks the same but is slower.</summary>
    const float Oversampling = 1.5f;
    const float ShadowStrength = 0.7f, FloorShadowStrength = 0.5f, GlowScale = 1.6f;

    readonly SpaceShader shader = new();
    readonly ShadowMap shadows = new();
    readonly RenderTexture2D lowResolution, highResolution;
    readonly float scale;
    readonly SpaceShader.Instance[] instances = new SpaceShader.Instance[SpaceShader.MaxInstances];
    readonly List<Rect> changedAreas = [];
    readonly List<SolidState> visibleStates = [];
    Dictionary<Solid, SolidState> drawnStates = [], previousStates = [];
    SpaceView? space;
    CachedTexture? faceTexture;
    TextureAtlas? faceAtlas;
    int drawnSpaceVersion;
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

    /// <summary>The texture with the drawn space. Has premultiplied alpha. Its first row is the upper one.</summary>
    public uint Texture => (isLowResolution ? lowResolution : highResolution).Texture.Id;

    public TextureTiles TextureTiles { get; } = new();

    public bool HasScale(float scale) => this.scale == scale;

    /// <summary>Updates the texture, if the space has changed.</summary>
    public void Draw(SpaceView newSpace, CachedTexture newFaceTexture)
    {
        var needsFullDraw = newSpace != space || newFaceTexture != faceTexture;
        // When nothing moves any more, draw once more in high resolution.
        if (!needsFullDraw && newSpace.Version == drawnSpaceVersion && !isLowResolution) return;
        var now = newSpace.Game.Clock.Real;
        skipsSlowSolids = !needsFullDraw && now - slowSolidsDrawnAt < SlowUpdateInterval;
        if (!skipsSlowSolids) slowSolidsDrawnAt = now;
        if (newFaceTexture != faceTexture) CopyFaces(newFaceTexture);
        (space, drawnSpaceVersion) = (newSpace, newSpace.Version);
        var mapCorner = new Vector2(newSpace.Camera.Target.X, newSpace.Camera.Target.Z) - ShadowMap.Size / 2;
        CollectChanges(mapCorner);
        if (needsFullDraw)
        {
            shadows.MarkAllChanged();
            MarkAllChanged();
        }
        if (changedAreas.Count == 0) return;

        var camera = space.Camera;
        // Sort from front to back, so that the graphics card skips hidden pixels. Solids that glow come last, because the glow is transparent.
        visibleStates.Sort((first, second) =>
            (first.HasGlow, Vector3.Dot(first.Position, camera.Forward)).CompareTo((second.HasGlow, Vector3.Dot(second.Position, camera.Forward))));
        shadows.Update(CollectionsMarshal.AsSpan(visibleStates), mapCorner);
        Raylib.BeginTextureMode(isLowResolution ? lowResolution : highResolution);
        shader.Begin(camera, mapCorner, faceAtlas!.Texture, shadows.Texture);
        foreach (var area in changedAreas) Draw(area);
        SpaceShader.End();
        Raylib.EndTextureMode();
    }

    public void Dispose()
    {
        shader.Dispose();
        shadows.Dispose();
        faceAtlas?.Dispose();
        Raylib.UnloadRenderTexture(lowResolution);
        Raylib.UnloadRenderTexture(highResolution);
        // For the colour and the depth.
        const int bytesPerPixel = 8;
        MemoryCleanup.OnTextureFreed((long)bytesPerPixel
            * (lowResolution.Texture.Width * lowResolution.Texture.Height + highResolution.Texture.Width * highResolution.Texture.Height));
    }

    /// <summary>Copies the faces to a texture of their own, because reading from a large atlas is slower.</summary>
    void CopyFaces(CachedTexture newFaceTexture)
    {
        faceTexture = newFaceTexture;
        faceAtlas?.Dispose();
        faceAtlas = new(newFaceTexture.Slot.Width, newFaceTexture.Slot.Height);
        faceAtlas.Copy(newFaceTexture.Atlas!, [(newFaceTexture.Slot, new(0, 0, newFaceTexture.Slot.Width, newFaceTexture.Slot.Height))]);
    }

    /// <param name="mapCorner">The x and z coordinates of the shadow map's corner on the left, nearest to the player.</param>
    void CollectChanges(Vector2 mapCorner)
    {
        changedAreas.Clear();
        visibleStates.Clear();
        (drawnStates, previousStates) = (previousStates, drawnStates);
        drawnStates.Clear();
        var changeCount = 0;
        foreach (var solid in space!.Solids)
        {
            var state = solid.State;
            if (state is { Colors: null, FaceIndex: Solid.NoFace }) continue;
            if (previousStates.Remove(solid, out var drawnState))
            {
                if (drawnState.IsSimilar(state)) state = drawnState;
                else if (skipsSlowSolids && drawnState.IsSimilar(state, MaxSlowDistance))
                {
                    state = drawnState;
                    changeCount++;
                    // Draw again in the next frame, even if nothing moves then.
                    drawnSpaceVersion = -1;
                }
                else AddChange(drawnState, state);
            }
            else AddChange(state, state);
            drawnStates.Add(solid, state);
            visibleStates.Add(state);
        }
        foreach (var removed in previousStates.Values) AddChange(removed, removed);
        previousStates.Clear();
        if (isLowResolution == changeCount > (isLowResolution ? FewChanges : ManyChanges)) return;
        isLowResolution = !isLowResolution;
        MarkAllChanged();

        void AddChange(in SolidState before, in SolidState after)
        {
            changeCount++;
            shadows.MarkChanged(before, mapCorner);
            shadows.MarkChanged(after, mapCorner);
            AddChangedArea(before.GetAreaWithShadow(space.Camera));
            if (before != after) AddChangedArea(after.GetAreaWithShadow(space.Camera));
        }
    }

    void MarkAllChanged()
    {
        changedAreas.Clear();
        AddChangedArea(new(Vector2.Zero, Canvas.DesignSize));
    }

    /// <summary>Adds a changed area. Joins areas if that does not increase the number of pixels.</summary>
    void AddChangedArea(Rect area)
    {
        for (var i = changedAreas.Count - 1; i >= 0; i--)
        {
            var other = changedAreas[i];
            var union = area.Union(other);
            if (union.Width * union.Height > area.Width * area.Height + other.Width * other.Height) continue;
            area = union;
            changedAreas.RemoveAt(i);
            i = changedAreas.Count;
        }
        changedAreas.Add(area);
    }

    void Draw(Rect area)
    {
        TextureTiles.MarkChanged(new(area.Position / Canvas.DesignSize, area.Size / Canvas.DesignSize));
        var count = 0;
        foreach (ref readonly var state in CollectionsMarshal.AsSpan(visibleStates))
        {
            if (area.Intersect(state.GetArea(space!.Camera)) is { Width: 0 } or { Height: 0 } || count > instances.Length - 3) continue;
            if (state.HasGlow) instances[count++] = CreateGlow(state);
            instances[count++] = CreateInstance(state);
        }
        instances[count++] = CreateFloor();
        var pixelScale = isLowResolution ? scale : scale * Oversampling;
        Rlgl.Scissor((int)(area.X * pixelScale), (int)(area.Y * pixelScale), (int)(area.Width * pixelScale) + 2, (int)(area.Height * pixelScale) + 2);
        Raylib.ClearBackground(Raylib_cs.Color.Blank);
        shader.Draw(instances.AsSpan(0, count));
    }

    SpaceShader.Instance CreateInstance(in SolidState state) =>
        new(state.Rotation, new(state.Position, state.Scale), new(state.Size, ShadowStrength), GetCell(state.FaceIndex),
            new(ToVector(state.Colors?.Top), state.IsCovered ? 1 : 0), new(ToVector(state.Colors?.Side), state.Colors is null ? 0 : 1),
                new(ToVector(state.Colors?.LowerSide), 0));

    /// <summary>Creates the glow behind a solid. It faces the camera.</summary>
    SpaceShader.Instance CreateGlow(in SolidState state) =>
        new(space!.Camera.FacingRotation, new(state.Position + space.Camera.Forward * 0.6f, state.Scale * GlowScale),
            new(state.Size, 0), GetCell(space.GlowFaceIndex), default, default, default);

    /// <summary>Creates a transparent solid that only shows shadows.</summary>
    SpaceShader.Instance CreateFloor()
    {
        var (center, size) = space!.Floor;
        return new(Quaternion.Identity, new(center, 1), new(size.X, 0, size.Y, FloorShadowStrength), default, new(ToVector(space.ShadowColor), 0),
            default, default);
    }

    /// <summary>Returns the area of a face, as fractions of the texture's size.</summary>
    Rect GetCell(int faceIndex)
    {
        if (faceIndex == Solid.NoFace) return default;
        var cell = space!.FaceSheet.GetCell(faceIndex);
        // Include the half pixel of border that CachedTexture.Area leaves out.
        var sheetArea = faceTexture!.Area.Inflate(faceTexture.Area.Width / (faceTexture.Slot.Width - 1) / 2);
        return new((cell.Position - sheetArea.Position) / sheetArea.Size, cell.Size / sheetArea.Size);
    }

    static Vector3 ToVector(Engine.Color? color) => color is { } known ? new Vector3(known.R, known.G, known.B) / 255 : default;
}
