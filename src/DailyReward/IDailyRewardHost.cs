using Trillium.Engine;

namespace Trillium.DailyReward;

/// <summary>Functions that the daily reward needs from the game. The game implements them, because this project cannot refer to it.</summary>
public interface IDailyRewardHost
{
    static IDailyRewardHost I => Game.Current.Get<IDailyRewardHost>(() => new NullDailyRewardHost());

    /// <summary>Whether the player has started the game for the first time. The daily reward stays hidden then, so as not to distract them.</summary>
    bool IsFirstSession { get; }

    /// <summary>Sends a tracking event for a reward claimed on this day of the streak.</summary>
    void TrackClaim(int day, bool isDoubled);

    /// <summary>Used if the game has registered no implementation.</summary>
    sealed class NullDailyRewardHost : IDailyRewardHost
    {
        public bool IsFirstSession => false;
        public void TrackClaim(int day, bool isDoubled) { }
    }
}
