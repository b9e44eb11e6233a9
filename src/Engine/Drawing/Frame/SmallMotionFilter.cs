using System.Numerics;

namespace Trillium.Engine;

/// <summary>Holds back moves that are too small to be seen: what drifts or sways slowly is drawn where it was drawn last, until it has gone some
/// way. Thus it changes nothing in most frames. Whatever comes to rest is drawn exactly in its place.</summary>
sealed class SmallMoves(int mostQuads)
{
    /// <summary>In pixels.</summary>
    const float Smallest = 0.15f;
    /// <summary>What was to be drawn in one place for so many frames has come to rest; slow things take a step only every few frames.</summary>
    const int RestingFrames = 12;
    /// <summary>Fewer quads of the last frame than this may be gone in one place, and those after them are still found.</summary>
    const int MostGone = 4;

    Entry[] quads = new Entry[mostQuads], formerQuads = new Entry[mostQuads];
    int count, formerCount, next;

    /// <summary>A quad, told from others by what it shows: where it was to be drawn, for how many frames before this one, and where it was
    /// drawn.</summary>
    record struct Entry(ulong Kind, Corners Wanted, int Frames, Corners Drawn);

    record struct Corners(Vector2 A, Vector2 B, Vector2 C, Vector2 D)
    {
        public readonly bool IsNear(in Corners other) => IsNear(A, other.A) && IsNear(B, other.B) && IsNear(C, other.C) && IsNear(D, other.D);

        static bool IsNear(Vector2 a, Vector2 b) => Vector2.DistanceSquared(a, b) < Smallest * Smallest;
    }

    public void Begin()
    {
        (quads, formerQuads, formerCount) = (formerQuads, quads, count);
        count = next = 0;
    }

    /// <summary>To be called for each quad of a frame in their order. One that touches its neighbours has to move with them.</summary>
    public void Hold(Span<Vertex> corners, ulong kind, bool isAlone)
    {
        var wanted = new Corners(corners[0].Position, corners[1].Position, corners[2].Position, corners[3].Position);
        var (frames, drawn) = (0, wanted);
        for (var i = next; i < Math.Min(formerCount, next + MostGone); i++)
        {
            ref readonly var former = ref formerQuads[i];
            if (former.Kind != kind) continue;
            next = i + 1;
            if (wanted == former.Wanted) frames = former.Frames + 1;
            if (isAlone && frames < RestingFrames && wanted.IsNear(former.Drawn)) drawn = former.Drawn;
            break;
        }
        quads[count++] = new(kind, wanted, frames, drawn);
        (corners[0].Position, corners[1].Position, corners[2].Position, corners[3].Position) = (drawn.A, drawn.B, drawn.C, drawn.D);
    }
}
