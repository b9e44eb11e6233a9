using System.Numerics;

namespace Trillium.Engine;

/// <summary>Keeps a slowly drifting quad at its last position until it has visibly moved, so that fewer frames differ.</summary>
sealed class SmallMotionFilter
{
    /// <summary>Smallest visible distance, in pixels.</summary>
    const float MinVisibleDistance = 0.15f;
    /// <summary>After this many frames without movement, a quad is drawn at its exact position. Slow animations move only every few frames.</summary>
    const int RestingFrames = 12;
    /// <summary>Each quad is searched for among this many quads of the last frame, because others before it may have been removed.</summary>
    const int MaxComparedQuads = 4;

    FilteredQuad[] quads = new FilteredQuad[1024], previousQuads = new FilteredQuad[1024];
    int quadCount, previousQuadCount, searchStart;

    /// <summary>A quad: the hash of its content, its requested position, the number of frames it has stayed there, and where it was drawn.</summary>
    record struct FilteredQuad(ulong Hash, Corners Requested, int Frames, Corners Drawn);

    record struct Corners(Vector2 A, Vector2 B, Vector2 C, Vector2 D)
    {
        public readonly bool IsNear(in Corners other) => IsNear(A, other.A) && IsNear(B, other.B) && IsNear(C, other.C) && IsNear(D, other.D);

        static bool IsNear(Vector2 a, Vector2 b) => Vector2.DistanceSquared(a, b) < MinVisibleDistance * MinVisibleDistance;
    }

    public void Begin()
    {
        (quads, previousQuads, previousQuadCount) = (previousQuads, quads, quadCount);
        quadCount = searchStart = 0;
    }

    /// <summary>Call it for each quad of a frame, in order. Quads that touch their neighbours are not changed, to avoid gaps.</summary>
    public void Apply(Span<Vertex> corners, ulong hash, bool isSeparate)
    {
        var requested = new Corners(corners[0].Position, corners[1].Position, corners[2].Position, corners[3].Position);
        var (frameCount, drawn) = (0, requested);
        for (var i = searchStart; i < Math.Min(previousQuadCount, searchStart + MaxComparedQuads); i++)
        {
            ref readonly var previous = ref previousQuads[i];
            if (previous.Hash != hash) continue;
            searchStart = i + 1;
            if (requested == previous.Requested) frameCount = previous.Frames + 1;
            if (isSeparate && frameCount < RestingFrames && requested.IsNear(previous.Drawn)) drawn = previous.Drawn;
            break;
        }
        if (quadCount == quads.Length) Array.Resize(ref quads, 2 * quadCount);
        quads[quadCount++] = new(hash, requested, frameCount, drawn);
        (corners[0].Position, corners[1].Position, corners[2].Position, corners[3].Position) = (drawn.A, drawn.B, drawn.C, drawn.D);
    }
}
