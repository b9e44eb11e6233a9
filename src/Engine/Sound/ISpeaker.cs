namespace Trillium.Engine;

/// <summary>Where the mix is heard.</summary>
public interface ISpeaker : IDisposable
{
    /// <summary>Begins to ask for samples, on a thread of its own: left and right alternate, <see cref="Mixer.Rate"/> pairs a second. A
    /// machine without sound never asks.</summary>
    void Start(Action<Span<float>> fill);
}
