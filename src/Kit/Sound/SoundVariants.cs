using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A rendered sound with its variants. In seconds: <see cref="DuckTime"/> is how long it makes the music quieter, <see cref="MinInterval"/>
/// the minimum time between two playbacks.</summary>
/// <param name="Steps">For each pitch or strength, the takes: slightly different versions of the same notes.</param>
public sealed record SoundVariants(SoundClip[][] Steps, double DuckTime = 0, double MinInterval = 0)
{
    public SoundVariants(SoundClip clip) : this([[clip]]) { }

    public SoundClip First => Steps[0][0];

    /// <summary>Returns one of the takes of a step. Increasing numbers return all takes in turn. A step above the highest one returns the
    /// highest.</summary>
    public SoundClip Take(int number, int step = 0)
    {
        var takes = Steps[Math.Clamp(step, 0, Steps.Length - 1)];
        return takes[number % takes.Length];
    }
}
