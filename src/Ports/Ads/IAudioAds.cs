namespace Trillium.Ports;

/// <summary>Plays audio ads while the game continues.</summary>
public interface IAudioAds
{
    bool IsPlaying { get; }
    /// <summary>Calls back with whether an ad was played.</summary>
    void Show(string location, Action<bool> onFinished);
    /// <summary>Ends the current ad. Does nothing if none is playing.</summary>
    void Remove();
}
