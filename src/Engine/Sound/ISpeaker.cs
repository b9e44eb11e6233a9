namespace Trillium.Engine;

/// <summary>Plays the output of the <see cref="Mixer"/>.</summary>
public interface ISpeaker : IDisposable
{
    /// <summary>Calls <paramref name="fillBuffer"/> on its own thread whenever it needs samples: left and right alternating, <see cref="Mixer.Rate"/>
    /// pairs per second.</summary>
    void Start(Action<Span<float>> fillBuffer);
}
