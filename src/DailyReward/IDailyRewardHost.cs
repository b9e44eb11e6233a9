using Trillium.Engine;

namespace Trillium.DailyReward;

/// <summary>Functions that the game implements for the daily reward, because this project cannot refer to the game.</summary>
public interface IDailyRewardHost
{
    static IDailyRewardHost I => Game.Current.Get<IDailyRewardHost>(() => new NullDailyRewardHost());

    /// <summary>Whether this is the game's first start on this device, and its first day. The daily reward is hidden from new players then.</summary>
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
