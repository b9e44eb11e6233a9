using Trillium.Engine;

namespace Trillium.DailyReward;

/// <summary>What the daily reward asks of the game around it.</summary>
public interface IDailyRewardGame
{
    static IDailyRewardGame I => Game.Current.Get<IDailyRewardGame>(() => new Nobody());

    /// <summary>Newcomers have enough to look at.</summary>
    bool IsFirstSession { get; }

    /// <summary>Whether there is ever one to watch.</summary>
    bool HasVideos { get; }

    bool IsVideoAvailable { get; }

    /// <summary>Answers once, whether it was watched to its end.</summary>
    void WatchVideo(string placement, Action<bool> answer);

    /// <summary>A reward was claimed on this day of the streak.</summary>
    void TrackClaim(int day, bool isDoubled);

    /// <summary>While no game is around it.</summary>
    sealed class Nobody : IDailyRewardGame
    {
        public bool IsFirstSession => false;
        public bool HasVideos => false;
        public bool IsVideoAvailable => false;
        public void WatchVideo(string placement, Action<bool> answer) => Game.Current.Post(() => answer(false));
        public void TrackClaim(int day, bool isDoubled) { }
    }
}
