using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A sound that lies ready to be played.</summary>
/// <param name="Steps">For each step up the scale, or for each harder blow, its takes: the same notes, struck anew.</param>
/// <param name="Solo">For this many seconds the music steps back for it. Of two such sounds only the later one goes on.</param>
/// <param name="Gap">For this many seconds it is not heard again.</param>
public sealed record SoundVariants(SoundClip[][] Steps, double Solo = 0, double Gap = 0)
{
    public SoundVariants(SoundClip only) : this([[only]]) { }

    public SoundClip First => Steps[0][0];

    /// <summary>One of the takes; whoever counts on gets them all in turn. Above the highest step there is only that one.</summary>
    public SoundClip Take(int number, int step = 0)
    {
        var takes = Steps[Math.Clamp(step, 0, Steps.Length - 1)];
        return takes[number % takes.Length];
    }
}
