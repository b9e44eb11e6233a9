namespace Trillium.Ports;

/// <summary>Plays audio ads while the game continues.</summary>
public interface IAudioAds
{
    bool IsPlaying { get; }
    /// <summary>Plays an ad if one is due. Calls back with whether it has started.</summary>
    void Show(string location, Action<bool> onStarted);
    /// <summary>Ends the current ad.</summary>
    void Stop();
}
