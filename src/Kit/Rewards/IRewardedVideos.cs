namespace Trillium.Kit;

/// <summary>Shows video ads that earn the player something. Without an implementation, the buttons for them are hidden.</summary>
public interface IRewardedVideos
{
    /// <summary>Whether the game has video ads at all, even if none is available now.</summary>
    bool IsSupported { get; }

    /// <summary>Whether a video can be shown now. Fast enough to call in every frame.</summary>
    bool IsRewardAvailable();

    /// <summary>Calls back after this method has returned, with whether a video was watched to its end.</summary>
    void ShowRewardVideo(Action<bool> callback, string placement);
}
