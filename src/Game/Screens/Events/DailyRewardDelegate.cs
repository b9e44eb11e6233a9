using Trillium.App;
using Trillium.DailyReward;
using Trillium.Engine;

namespace Trillium.Screens;

/// <summary>Implements what the daily reward needs from the game, because its project cannot reference it.</summary>
public sealed class DailyRewardDelegate : IDailyRewardHost
{
    /// <summary>False from the second day on: on a computer that sleeps at night, the first session can last for weeks.</summary>
    public bool IsFirstSession => GameData.IsFirstSession() && Day.DaysSince(GameData.InstallDate(), GameData.UtcNow) < 1;

    public void TrackClaim(int day, bool isDoubled) => GameEventLog.TrackDailyReward(day, isDoubled);
}
