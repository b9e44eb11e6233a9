using System.Numerics;
using System.Runtime.CompilerServices;
using Raylib_cs;

namespace Trillium.Engine;

/// <summary>Collects the quads of a frame and draws them: all, or those where it differs from the last one.</summary>
/// <remarks>
/// How a frame comes about: <see cref="Window.Begin"/> lays the ground, the game's <see cref="CanvasRenderer"/> goes through the tree, and
/// 1. the <see cref="Painter"/> adds quads, each above those before it. An opaque picture all over the canvas takes back what the tree added before.
/// 2. At the end <see cref="SmallMoves"/> leaves what has hardly moved where it was drawn last, or every drifting leaf would be a change.
/// 3. What a quad shows, and where, becomes one number: its look. <see cref="ChangedAreas"/> finds out where the looks, or their order, are not
///    those of the last frame. A texture that is itself drawn on has a look for each of its <see cref="Patches"/>.
/// 4. In these areas all quads are drawn anew, from the lowest up.
/// Areas may come in any order. Quads that overlap may not, and the lowest must be opaque and fill the window, for nothing clears it.
/// Drawing areas alone needs the last frame to be there still, which <see cref="BackBuffer"/> finds out: both serve only machines without a graphics
/// card. With one, all is drawn each time, and steps 2 and 3 just tell when nothing moves, so that few frames will do.
/// </remarks>
sealed unsafe class QuadBatch : IDisposable
{
    /// <summary>As many as 16-bit indices reach, and far more than any screen shows.</summary>
    const int MostQuads = ushort.MaxValue / 4;
    const int IndicesEach = 6;

    readonly ChangedAreas changes = new();
    readonly SmallMoves moves = new(MostQuads);
    readonly Vertex[] vertices = new Vertex[MostQuads * 4];
    /// <summary>The pixels that each quad can reach.</summary>
    readonly Clip[] reaches = new Clip[MostQuads];
    /// <summary>The patches of each quad's texture, if that is drawn on while it can be seen.</summary>
    readonly Patches?[] patches = new Patches?[MostQuads];
    readonly ushort[] indices = new ushort[MostQuads * IndicesEach];
    /// <summary>The frame's quads as they were added, and the indices that are sent next.</summary>
    readonly List<Run> runs = [], calls = [];
    readonly uint array, vertexBuffer, indexBuffer;
    readonly QuadShader usual = new(isInDusk: false), inDusk = new(isInDusk: true);
    int quads, kept, indexCount;
    Clip whole;
    bool isLastForgotten;
    Manner manner;
    float dusk;

    /// <summary>How quads are laid over what is there: as they are, in stronger colours because dusk will fall over them, or as that dusk.</summary>
    enum Manner { Usual, InDusk, Dusk }

    /// <summary>What shares a texture, a clip and a manner, from this quad or index on.</summary>
    readonly record struct Run(uint Texture, Clip Clip, Manner Manner, int Start)
    {
        public bool GoesOnWith(uint texture, in Clip clip, Manner manner) => Texture == texture && Clip == clip && Manner == manner;
    }

    public QuadBatch()
    {
        array = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(array);
        vertexBuffer = Rlgl.LoadVertexBuffer(null, vertices.Length * sizeof(Vertex), true);
        Describe(0, 2, Rlgl.FLOAT, 0);
        Describe(1, 2, Rlgl.FLOAT, sizeof(Vector2));
        Describe(2, 4, Rlgl.UNSIGNED_BYTE, 2 * sizeof(Vector2));
        indexBuffer = Rlgl.LoadVertexBufferElement(null, indices.Length * sizeof(ushort), true);
        Rlgl.DisableVertexArray();
    }

    /// <summary>Has the coming frame drawn as a whole, for textures that the last one showed may hold other pictures now.</summary>
    public void ForgetLast() => isLastForgotten = true;

    /// <summary>Starts a frame of this size in pixels.</summary>
    public void Begin(int width, int height)
    {
        whole = new(0, 0, width, height);
        changes.Begin(width, height);
        moves.Begin();
        runs.Clear();
        quads = kept = 0;
    }

    /// <summary>Adds a quad above all others: four corners to fill in, one after the other around it.</summary>
    /// <param name="parts">Those of a texture that is drawn on while it can be seen. Its corners go clockwise from the upper left.</param>
    public Span<Vertex> Add(uint texture, in Clip clip, Patches? parts = null)
    {
        if (quads == MostQuads) quads--;
        if (runs.Count == 0 || !runs[^1].GoesOnWith(texture, clip, manner)) runs.Add(new(texture, clip, manner, quads));
        patches[quads] = parts;
        return vertices.AsSpan(quads++ * 4, 4);
    }

    /// <summary>What was added so far lies in the dusk, and what comes is that dusk.</summary>
    /// <param name="depth">From 0 to 1.</param>
    public void BeginDusk(float depth)
    {
        (manner, dusk) = (Manner.Dusk, depth);
        for (var i = 0; i < runs.Count; i++) runs[i] = runs[i] with { Manner = Manner.InDusk };
    }

    public void EndDusk() => manner = Manner.Usual;

    /// <summary>What was added so far stays, whatever comes to lie over the rest.</summary>
    public void Keep() => kept = quads;

    /// <summary>Takes back what was added since <see cref="Keep"/>: something that covers it comes next.</summary>
    public void TakeBack()
    {
        while (runs.Count > 0 && runs[^1].Start >= kept) runs.RemoveAt(runs.Count - 1);
        quads = kept;
    }

    /// <summary>Draws what was collected: all of it, or only where it differs from the last frame, if that is still there. Tells whether it
    /// differs.</summary>
    public bool End(bool isLastThere)
    {
        Settle();
        var areas = changes.Find();
        if (isLastThere && !isLastForgotten) Draw(areas);
        else Draw(whole);
        isLastForgotten = false;
        return areas.Length > 0;
    }

    /// <summary>Draws all of the last frame once more.</summary>
    public void DrawAgain() => Draw(whole);

    public void Dispose()
    {
        usual.Dispose();
        inDusk.Dispose();
        Rlgl.UnloadVertexArray(array);
        Rlgl.UnloadVertexBuffer(vertexBuffer);
        Rlgl.UnloadVertexBuffer(indexBuffer);
    }

    static void Describe(uint location, int parts, int type, int offset)
    {
        Rlgl.SetVertexAttribute(location, parts, type, type == Rlgl.UNSIGNED_BYTE, sizeof(Vertex), offset);
        Rlgl.EnableVertexAttribute(location);
    }

    int EndOf(int run) => run + 1 < runs.Count ? runs[run + 1].Start : quads;

    /// <summary>Settles where each quad is drawn, which pixels it can reach, and what these will look like.</summary>
    void Settle()
    {
        var touchesLast = false;
        for (var i = 0; i < runs.Count; i++)
        {
            var (texture, clip, manner, start) = runs[i];
            var light = manner == Manner.Usual ? 0 : BitConverter.SingleToUInt32Bits(1 + dusk);
            var surroundings = Mix(Mix((ulong)light << 32 | texture, (ulong)clip.X << 32 | (uint)clip.Y),
                (ulong)clip.Width << 32 | (uint)clip.Height);
            var end = EndOf(i);
            for (var quad = start; quad < end; quad++)
            {
                var corners = vertices.AsSpan(quad * 4, 4);
                var look = surroundings;
                foreach (ref readonly var corner in corners) look = Mix(Mix(look, Bits(corner.Source)), corner.Color);

                var touchesNext = quad + 1 < quads && Touch(corners, vertices.AsSpan(quad * 4 + 4, 4));
                moves.Hold(corners, look, isAlone: !touchesLast && !touchesNext);
                touchesLast = touchesNext;

                reaches[quad] = clip.Under(corners[0].Position, corners[1].Position, corners[2].Position, corners[3].Position);
                foreach (ref readonly var corner in corners) look = Mix(look, Bits(corner.Position));
                if (patches[quad] is { } parts) parts.AddTo(changes, clip, corners, look);
                else changes.Add(reaches[quad], look);
            }
        }

        static ulong Bits(Vector2 vector) => Unsafe.BitCast<Vector2, ulong>(vector);

        static ulong Mix(ulong look, ulong part)
        {
            look = (look ^ part) * 0x9E3779B97F4A7C15;
            return look ^ look >> 32;
        }
    }

    /// <summary>Whether two quads share a corner, as the pieces of one picture do.</summary>
    static bool Touch(ReadOnlySpan<Vertex> quad, ReadOnlySpan<Vertex> next)
    {
        foreach (ref readonly var corner in quad)
            foreach (ref readonly var other in next)
                if (corner.Position == other.Position) return true;
        return false;
    }

    void Draw(params ReadOnlySpan<Clip> areas)
    {
        if (quads == 0 || areas.Length == 0) return;
        Take(Manner.Usual);
        // A mirrored picture shows its back.
        Rlgl.DisableBackfaceCulling();
        Rlgl.EnableScissorTest();
        Rlgl.ActiveTextureSlot(0);
        fixed (Vertex* first = vertices) Rlgl.UpdateVertexBuffer(vertexBuffer, first, quads * 4 * sizeof(Vertex), 0);

        foreach (ref readonly var area in areas) Choose(area);
        Send();

        Rlgl.DisableTexture();
        Rlgl.DisableVertexArray();
        Rlgl.DisableScissorTest();
        Rlgl.EnableBackfaceCulling();
        Rlgl.SetBlendMode(BlendMode.Alpha);
        Rlgl.DisableShader();
    }

    /// <summary>Lists all quads that can show in an area, from the lowest up.</summary>
    void Choose(in Clip area)
    {
        for (var i = 0; i < runs.Count; i++)
        {
            var clip = runs[i].Clip.Cut(area);
            if (clip.Size == 0) continue;
            var (texture, _, manner, start) = runs[i];
            var end = EndOf(i);
            for (var quad = start; quad < end; quad++)
            {
                if (!reaches[quad].Meets(clip)) continue;
                if (indexCount == indices.Length) Send();
                if (calls.Count == 0 || !calls[^1].GoesOnWith(texture, clip, manner)) calls.Add(new(texture, clip, manner, indexCount));
                // Two triangles.
                foreach (var corner in (ReadOnlySpan<byte>)[0, 3, 2, 0, 2, 1]) indices[indexCount++] = (ushort)(quad * 4 + corner);
            }
        }
    }

    void Send()
    {
        fixed (ushort* first = indices) Rlgl.UpdateVertexBufferElements(indexBuffer, first, indexCount * sizeof(ushort), 0);
        var taken = Manner.Usual;
        for (var i = 0; i < calls.Count; i++)
        {
            var (texture, clip, manner, start) = calls[i];
            if (manner != taken) Take(taken = manner);
            Rlgl.Scissor(clip.X, whole.Height - clip.Bottom, clip.Width, clip.Height);
            Rlgl.EnableTexture(texture);
            Rlgl.DrawVertexArrayElements(start, (i + 1 < calls.Count ? calls[i + 1].Start : indexCount) - start, null);
        }
        if (taken != Manner.Usual) Take(Manner.Usual);
        calls.Clear();
        indexCount = 0;
    }

    void Take(Manner manner)
    {
        // If the mode is another, raylib draws its own things first, which ends with no shader set.
        Rlgl.SetBlendMode(manner == Manner.Dusk ? BlendMode.Multiplied : BlendMode.AlphaPremultiply);
        (manner == Manner.InDusk ? inDusk : usual).Enable(new(whole.Width, whole.Height), dusk);
        Rlgl.EnableVertexArray(array);
    }
}
