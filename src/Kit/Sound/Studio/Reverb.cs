using System.Runtime.Intrinsics;

namespace Trillium.Kit;

/// <summary>The air around the instruments. Eight paths of different lengths lead a sound about between the trees; where they meet, each
/// hands on a share to all others. At every turn the sound is a little softer and duller.</summary>
sealed class Reverb
{
    /// <summary>How many samples the air remembers: more than the longest path.</summary>
    const int Memory = 4096;

    readonly float[] air = new float[Memory * 8];
    readonly Vector256<float> kept;
    Vector256<float> before;
    int now;

    /// <summary>The time is the one after which a clap cannot be heard any more.</summary>
    public Reverb(double seconds)
    {
        Span<float> shares = stackalloc float[8];
        for (var i = 0; i < 8; i++) shares[i] = (float)Math.Pow(0.001, Lengths[i] / (seconds * Recording.Rate));
        kept = Vector256.Create<float>(shares);
    }

    /// <summary>In samples, without a common factor, so that no two echoes fall together.</summary>
    static ReadOnlySpan<int> Lengths => [1237, 1499, 1777, 2069, 2399, 2777, 3181, 3637];

    /// <summary>Hands the next sample of both sides into the room and takes what comes back.</summary>
    public (float Left, float Right) Answer(float left, float right)
    {
        now = (now + 1) % Memory;
        var arriving = Vector256.Create(Echo(0), Echo(1), Echo(2), Echo(3), Echo(4), Echo(5), Echo(6), Echo(7));
        var heard = (arriving + before) / 2;
        before = arriving;

        var shared = Vector256.Create(Vector256.Sum(heard) / 4);
        ((heard - shared) * kept + Vector256.Create(left, right, left, right, left, right, left, right)).CopyTo(air, now * 8);
        return (Vector256.Dot(heard, Vector256.Create(1f, 0, 1, 0, 1, 0, 1, 0)), Vector256.Dot(heard, Vector256.Create(0f, 1, 0, 1, 0, 1, 0, 1)));
    }

    float Echo(int path) => air[((now - Lengths[path]) & (Memory - 1)) * 8 + path];
}
