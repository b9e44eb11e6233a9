using System.Numerics;

namespace Trillium.Engine;

/// <summary>Ignores movements too small to be seen: a quad that drifts slowly is drawn at its last position until it has moved far enough. It then
/// changes nothing in most frames. A quad at rest is drawn at its exact position.</summary>
sealed class SmallMotionFilter(int maxQuads)
{
    /// <summary>Smallest visible distance, in pixels.</summary>
    const float MinDistance = 0.15f;
    /// <summary>A quad is at rest after this many frames at one position. Slow animations move only every few frames.</summary>
    const int RestingFrames = 12;
    /// <summary>Maximum number of removed quads to skip when looking for a quad of the last frame.</summary>
    const int MaxSkipped = 4;

    Entry[] quads = new Entry[maxQuads], previousQuads = new Entry[maxQuads];
    int count, previousCount, next;

    /// <summary>A quad, identified by the hash of its content: its requested position, for how many frames, and where it was drawn.</summary>
    record struct Entry(ulong Hash, Corners Requested, int Frames, Corners Drawn);

    record struct Corners(Vector2 A, Vector2 B, Vector2 C, Vector2 D)
    {
        public readonly bool IsNear(in Corners other) => IsNear(A, other.A) && IsNear(B, other.B) && IsNear(C, other.C) && IsNear(D, other.D);

        static bool IsNear(Vector2 a, Vector2 b) => Vector2.DistanceSquared(a, b) < MinDistance * MinDistance;
    }

    public void Begin()
    {
        (quads, previousQuads, previousCount) = (previousQuads, quads, count);
        count = next = 0;
    }

    /// <summary>Call it for each quad of a frame, in order. Quads that touch their neighbours are not changed, to avoid gaps.</summary>
    public void Apply(Span<Vertex> corners, ulong hash, bool isAlone)
    {
        var requested = new Corners(corners[0].Position, corners[1].Position, corners[2].Position, corners[3].Position);
        var (frames, drawn) = (0, requested);
        for (var i = next; i < Math.Min(previousCount, next + MaxSkipped); i++)
        {
            ref readonly var previous = ref previousQuads[i];
            if (previous.Hash != hash) continue;
            next = i + 1;
            if (requested == previous.Requested) frames = previous.Frames + 1;
            if (isAlone && frames < RestingFrames && requested.IsNear(previous.Drawn)) drawn = previous.Drawn;
            break;
        }
        quads[count++] = new(hash, requested, frames, drawn);
        (corners[0].Position, corners[1].Position, corners[2].Position, corners[3].Position) = (drawn.A, drawn.B, drawn.C, drawn.D);
    }
}
