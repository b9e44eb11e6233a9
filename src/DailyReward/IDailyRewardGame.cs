using Trillium.Engine;

namespace Trillium.DailyReward;

/// <summary>What the daily reward asks of the game around it.</summary>
public interface IDailyRewardGame
{
    static IDailyRewardGame I => Game.Current.Get<IDailyRewardGame>(() => new Nobody());

    /// <summary>Newcomers have enough to look at.</summary>
    bool IsFirstSession { get; }

    /// <summary>A reward was claimed on this day of the streak.</summary>
    void TrackClaim(int day, bool isDoubled);

    /// <summary>While no game is around it.</summary>
    sealed class Nobody : IDailyRewardGame
    {
        public bool IsFirstSession => false;
        public void TrackClaim(int day, bool isDoubled) { }
    }
}
