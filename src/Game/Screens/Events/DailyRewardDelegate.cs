using Trillium.App;
using Trillium.DailyReward;

namespace Trillium.Screens;

/// <summary>The game as the daily reward sees it.</summary>
public sealed class DailyRewardDelegate : IDailyRewardGame
{
    public bool IsFirstSession => GameData.IsFirstSession();
    public void TrackClaim(int day, bool isDoubled) => GameEventLog.TrackDailyReward(day, isDoubled);
}
