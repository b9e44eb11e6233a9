namespace Trillium.Kit;

/// <summary>Whoever has videos that earn the player something. While nobody does, the buttons for them stay away.</summary>
public interface IRewardedVideos
{
    /// <summary>Whether there is ever one to watch.</summary>
    bool AreThere { get; }

    /// <summary>Whether one could be shown now. Cheap enough to ask in every frame.</summary>
    bool IsRewardAvailable();

    /// <summary>Answers once, in a later frame: whether one was watched to its end.</summary>
    void ShowRewardVideo(Action<bool> callback, string reason);
}
