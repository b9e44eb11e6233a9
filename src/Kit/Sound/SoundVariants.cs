using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A rendered sound with its variants. The music is quieter for <see cref="DuckTime"/> seconds while it plays. It is played at most once in
/// <see cref="MinInterval"/> seconds.</summary>
/// <param name="Steps">For each pitch or strength, the takes: slightly different versions of the same notes.</param>
public sealed record SoundVariants(SoundClip[][] Steps, double DuckTime = 0, double MinInterval = 0)
{
    public SoundVariants(SoundClip clip) : this([[clip]]) { }

    public SoundClip First => Steps[0][0];

    /// <summary>Returns a take; increasing numbers return all in turn. Steps above the highest return the highest.</summary>
    public SoundClip Take(int number, int step = 0)
    {
        var takes = Steps[Math.Clamp(step, 0, Steps.Length - 1)];
        return takes[number % takes.Length];
    }
}
