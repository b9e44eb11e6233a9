using Trillium.Engine;

namespace Trillium.DailyReward;

/// <summary>Functions of the game that the daily reward calls.</summary>
public interface IDailyRewardGame
{
    static IDailyRewardGame I => Game.Current.Get<IDailyRewardGame>(() => new NullDailyRewardGame());

    /// <summary>Whether the player is new. The daily reward stays hidden then, so as not to distract them.</summary>
    bool IsFirstSession { get; }

    /// <summary>Sends a tracking event for a reward claimed on this day of the streak.</summary>
    void TrackClaim(int day, bool isDoubled);

    /// <summary>Used if the game has registered no implementation, as in tests.</summary>
    sealed class NullDailyRewardGame : IDailyRewardGame
    {
        public bool IsFirstSession => false;
        public void TrackClaim(int day, bool isDoubled) { }
    }
}
