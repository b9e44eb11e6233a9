using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A rendered sound with its variants. In seconds: <see cref="DuckTime"/> is how long it makes the music quieter, <see cref="MinInterval"/>
/// the minimum time between two playbacks.</summary>
/// <param name="TakesByStep">For each pitch or strength, the takes: slightly different versions of the same notes.</param>
public sealed record SoundVariants(SoundClip[][] TakesByStep, double DuckTime = 0, double MinInterval = 0)
{
    public SoundVariants(SoundClip clip) : this([[clip]]) { }

    public SoundClip First => TakesByStep[0][0];

    /// <summary>Returns one of the takes for a step (a pitch or strength). Returns all takes in turn as the count increases.</summary>
    public SoundClip Take(int playCount, int step = 0)
    {
        var takes = TakesByStep[Math.Clamp(step, 0, TakesByStep.Length - 1)];
        return takes[playCount % takes.Length];
    }
}
