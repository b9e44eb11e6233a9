using Trillium.App;
using Trillium.DailyReward;

namespace Trillium.Screens;

/// <summary>Implements what the daily reward needs from the game, because its project cannot reference it.</summary>
public sealed class DailyRewardDelegate : IDailyRewardHost
{
    public bool IsFirstSession => GameData.IsFirstSession();
    public void TrackClaim(int day, bool isDoubled) => GameEventLog.TrackDailyReward(day, isDoubled);
}
