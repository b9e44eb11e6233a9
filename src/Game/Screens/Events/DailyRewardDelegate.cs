using Trillium.App;
using Trillium.DailyReward;

namespace Trillium.Screens;

/// <summary>Gives the daily reward access to the game.</summary>
public sealed class DailyRewardDelegate : IDailyRewardGame
{
    public bool IsFirstSession => GameData.IsFirstSession();
    public void TrackClaim(int day, bool isDoubled) => GameEventLog.TrackDailyReward(day, isDoubled);
}
