namespace Trillium.Ports;

/// <summary>Ads that are heard while the game goes on.</summary>
public interface IAudioAds
{
    bool IsPlaying { get; }
    /// <summary>Answers whether one was played.</summary>
    void Show(string location, Action<bool> played);
    void Remove();
}
