using System.Numerics;
using System.Runtime.CompilerServices;
using Raylib_cs;

namespace Trillium.Engine;

/// <summary>Collects the quads of a frame and draws them: either all, or only where the frame differs from the last one.</summary>
/// <remarks>The <see cref="Painter"/> adds quads from back to front. <see cref="SmallMotionFilter"/> keeps quads in place that have hardly moved, and
/// <see cref="ChangedAreas"/> finds what differs from the last frame. The lowest quad must be opaque and fill the window, because the window is not
/// cleared. With a graphics card, everything is drawn each time: the changes only tell when nothing moves, so that the frame rate can be
/// reduced.</remarks>
sealed unsafe class QuadBatch : IDisposable
{
    /// <summary>Limited by the 16-bit indices.</summary>
    const int MaxQuads = ushort.MaxValue / 4;
    const int IndicesPerQuad = 6;

    readonly ChangedAreas changes = new();
    readonly SmallMotionFilter motionFilter = new();
    readonly Vertex[] vertices = new Vertex[MaxQuads * 4];
    /// <summary>The pixels that each quad can touch.</summary>
    readonly PixelRect[] quadBounds = new PixelRect[MaxQuads];
    /// <summary>The tiles of each quad's texture if the quad shows a 3D space, otherwise null.</summary>
    readonly TextureTiles?[] quadTiles = new TextureTiles?[MaxQuads];
    readonly ushort[] indices = new ushort[MaxQuads * IndicesPerQuad];
    /// <summary>The quads of the frame from back to front. drawCalls contains the indices to send to the graphics card next.</summary>
    readonly List<Run> runs = [], drawCalls = [];
    readonly uint vertexArray, vertexBuffer, indexBuffer;
    readonly QuadShader normalShader = new(isDimmed: false), dimmedShader = new(isDimmed: true);
    int quadCount, protectedQuadCount, indexCount;
    PixelRect window;
    bool needsFullRedraw;
    DrawMode mode;
    float dimmingStrength;

    /// <summary>To dim the canvas, one quad (Dimming) darkens all quads below it (Dimmed). These get stronger colours, or they would look
    /// grey.</summary>
    enum DrawMode { Normal, Dimmed, Dimming }

    /// <summary>Consecutive quads (in runs) or vertex indices (in drawCalls) with the same texture, clip and mode.</summary>
    readonly record struct Run(uint Texture, PixelRect Clip, DrawMode Mode, int Start)
    {
        public bool Matches(uint texture, in PixelRect clip, DrawMode mode) => Texture == texture && Clip == clip && Mode == mode;
    }

    public QuadBatch()
    {
        vertexArray = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(vertexArray);
        vertexBuffer = Rlgl.LoadVertexBuffer(null, vertices.Length * sizeof(Vertex), true);
        SetAttribute(0, 2, Rlgl.FLOAT, 0);
        SetAttribute(1, 2, Rlgl.FLOAT, sizeof(Vector2));
        SetAttribute(2, 4, Rlgl.UNSIGNED_BYTE, 2 * sizeof(Vector2));
        indexBuffer = Rlgl.LoadVertexBufferElement(null, indices.Length * sizeof(ushort), true);
        Rlgl.DisableVertexArray();
    }

    /// <summary>Makes the next <see cref="End"/> draw the whole frame. Needed when textures used by the last frame may have changed.</summary>
    public void RequireFullRedraw() => needsFullRedraw = true;

    /// <summary>Starts a frame of this size in pixels.</summary>
    public void Begin(int width, int height)
    {
        window = new(0, 0, width, height);
        changes.Begin(width, height);
        motionFilter.Begin();
        runs.Clear();
        quadCount = protectedQuadCount = 0;
    }

    /// <summary>Adds a quad above all others. The caller must fill in the returned corners, in order around the quad.</summary>
    public Span<Vertex> Add(uint texture, in PixelRect clip, TextureTiles? textureTiles = null)
    {
        if (quadCount == MaxQuads) quadCount--;
        if (runs.Count == 0 || !runs[^1].Matches(texture, clip, mode)) runs.Add(new(texture, clip, mode, quadCount));
        quadTiles[quadCount] = textureTiles;
        return vertices.AsSpan(quadCount++ * 4, 4);
    }

    /// <summary>Prepares to dim everything added so far. The caller must then add one quad, whose colours are multiplied with everything below
    /// it.</summary>
    /// <param name="strength">How much to raise the saturation of what is dimmed, from 0 to 1.</param>
    public void BeginDimming(float strength)
    {
        (mode, dimmingStrength) = (DrawMode.Dimming, strength);
        for (var i = 0; i < runs.Count; i++) runs[i] = runs[i] with { Mode = DrawMode.Dimmed };
    }

    public void EndDimming() => mode = DrawMode.Normal;

    /// <summary>Protects the quads added so far from <see cref="RemoveHidden"/>.</summary>
    public void ProtectQuads() => protectedQuadCount = quadCount;

    /// <summary>Removes the quads added since <see cref="ProtectQuads"/>. Call it before adding something that covers them.</summary>
    public void RemoveHidden()
    {
        while (runs.Count > 0 && runs[^1].Start >= protectedQuadCount) runs.RemoveAt(runs.Count - 1);
        quadCount = protectedQuadCount;
    }

    /// <summary>Ends the frame. Returns whether it differs from the last one.</summary>
    public bool End()
    {
        PlaceAndHashQuads();
        return changes.Find().Length > 0;
    }

    /// <summary>Draws the frame, or only what has changed if that is enough.</summary>
    public void Draw(bool isLastFramePreserved)
    {
        if (isLastFramePreserved && !needsFullRedraw) Draw(changes.Areas);
        else Draw(window);
        needsFullRedraw = false;
    }

    /// <summary>Draws the last frame again, completely.</summary>
    public void Redraw() => Draw(window);

    public void Dispose()
    {
        normalShader.Dispose();
        dimmedShader.Dispose();
        Rlgl.UnloadVertexArray(vertexArray);
        Rlgl.UnloadVertexBuffer(vertexBuffer);
        Rlgl.UnloadVertexBuffer(indexBuffer);
    }

    static void SetAttribute(uint location, int componentCount, int type, int offset)
    {
        Rlgl.SetVertexAttribute(location, componentCount, type, type == Rlgl.UNSIGNED_BYTE, sizeof(Vertex), offset);
        Rlgl.EnableVertexAttribute(location);
    }

    int GetRunEnd(int runIndex) => runIndex + 1 < runs.Count ? runs[runIndex + 1].Start : quadCount;

    /// <summary>Determines the final position of each quad, and adds its hash to <see cref="ChangedAreas"/>.</summary>
    void PlaceAndHashQuads()
    {
        var touchesPrevious = false;
        for (var i = 0; i < runs.Count; i++)
        {
            var (texture, clip, mode, start) = runs[i];
            var modeHash = mode == DrawMode.Normal ? 0 : BitConverter.SingleToUInt32Bits(1 + dimmingStrength);
            var runHash = Mix(Mix((ulong)modeHash << 32 | texture, (ulong)clip.X << 32 | (uint)clip.Y), (ulong)clip.Width << 32 | (uint)clip.Height);
            var end = GetRunEnd(i);
            for (var quad = start; quad < end; quad++)
            {
                var corners = vertices.AsSpan(quad * 4, 4);
                var hash = runHash;
                foreach (ref readonly var corner in corners) hash = Mix(Mix(hash, Bits(corner.Source)), corner.Color);

                var touchesNext = quad + 1 < quadCount && HaveCommonCorner(corners, vertices.AsSpan(quad * 4 + 4, 4));
                motionFilter.Apply(corners, hash, isSeparate: !touchesPrevious && !touchesNext);
                touchesPrevious = touchesNext;

                quadBounds[quad] = clip.GetPixelsUnder(corners[0].Position, corners[1].Position, corners[2].Position, corners[3].Position);
                foreach (ref readonly var corner in corners) hash = Mix(hash, Bits(corner.Position));
                if (quadTiles[quad] is { } textureTiles) textureTiles.AddTo(changes, clip, corners, hash);
                else changes.Add(quadBounds[quad], hash);
            }
        }

        static ulong Bits(Vector2 vector) => Unsafe.BitCast<Vector2, ulong>(vector);

        static ulong Mix(ulong hash, ulong value)
        {
            hash = (hash ^ value) * 0x9E3779B97F4A7C15;
            return hash ^ hash >> 32;
        }
    }

    static bool HaveCommonCorner(ReadOnlySpan<Vertex> quad, ReadOnlySpan<Vertex> next)
    {
        foreach (ref readonly var corner in quad)
            foreach (ref readonly var other in next)
                if (corner.Position == other.Position) return true;
        return false;
    }

    void Draw(params ReadOnlySpan<PixelRect> areas)
    {
        if (quadCount == 0 || areas.Length == 0) return;
        Rlgl.Viewport(0, 0, window.Width, window.Height);
        ApplyMode(DrawMode.Normal);
        // Mirrored pictures have the opposite winding order and would be invisible.
        Rlgl.DisableBackfaceCulling();
        Rlgl.EnableScissorTest();
        Rlgl.ActiveTextureSlot(0);
        fixed (Vertex* first = vertices) Rlgl.UpdateVertexBuffer(vertexBuffer, first, quadCount * 4 * sizeof(Vertex), 0);

        foreach (ref readonly var area in areas) AddIndices(area);
        SendDrawCalls();

        Rlgl.DisableTexture();
        Rlgl.DisableVertexArray();
        Rlgl.DisableScissorTest();
        Rlgl.EnableBackfaceCulling();
        Rlgl.SetBlendMode(BlendMode.Alpha);
        Rlgl.DisableShader();
    }

    /// <summary>Adds the indices of all quads that can touch an area, from back to front.</summary>
    void AddIndices(in PixelRect area)
    {
        for (var i = 0; i < runs.Count; i++)
        {
            var clip = runs[i].Clip.Intersect(area);
            if (clip.PixelCount == 0) continue;
            var (texture, _, mode, start) = runs[i];
            var end = GetRunEnd(i);
            for (var quad = start; quad < end; quad++)
            {
                if (!quadBounds[quad].IntersectsWith(clip)) continue;
                if (indexCount == indices.Length) SendDrawCalls();
                if (drawCalls.Count == 0 || !drawCalls[^1].Matches(texture, clip, mode)) drawCalls.Add(new(texture, clip, mode, indexCount));
                // The two triangles of a quad.
                foreach (var corner in (ReadOnlySpan<byte>)[0, 3, 2, 0, 2, 1]) indices[indexCount++] = (ushort)(quad * 4 + corner);
            }
        }
    }

    void SendDrawCalls()
    {
        fixed (ushort* first = indices) Rlgl.UpdateVertexBufferElements(indexBuffer, first, indexCount * sizeof(ushort), 0);
        var currentMode = DrawMode.Normal;
        for (var i = 0; i < drawCalls.Count; i++)
        {
            var (texture, clip, mode, start) = drawCalls[i];
            if (mode != currentMode) ApplyMode(currentMode = mode);
            Rlgl.Scissor(clip.X, window.Height - clip.Bottom, clip.Width, clip.Height);
            Rlgl.EnableTexture(texture);
            Rlgl.DrawVertexArrayElements(start, (i + 1 < drawCalls.Count ? drawCalls[i + 1].Start : indexCount) - start, null);
        }
        if (currentMode != DrawMode.Normal) ApplyMode(DrawMode.Normal);
        drawCalls.Clear();
        indexCount = 0;
    }

    void ApplyMode(DrawMode mode)
    {
        // Set the blend mode first: when it changes, raylib draws its own batch and then resets the shader.
        Rlgl.SetBlendMode(mode == DrawMode.Dimming ? BlendMode.Multiplied : BlendMode.AlphaPremultiply);
        (mode == DrawMode.Dimmed ? dimmedShader : normalShader).Enable(new(window.Width, window.Height), dimmingStrength);
        Rlgl.EnableVertexArray(vertexArray);
    }
}
