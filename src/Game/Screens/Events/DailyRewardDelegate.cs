using Trillium.Ads;
using Trillium.App;
using Trillium.DailyReward;

namespace Trillium.Screens;

/// <summary>The game as the daily reward sees it.</summary>
public sealed class DailyRewardDelegate : IDailyRewardGame
{
    public bool IsFirstSession => GameData.IsFirstSession();
    public bool HasVideos => FirebaseRemoteConfigMgr.HasAds;
    public bool IsVideoAvailable => AdsManager.I.IsRewardAvailable();
    public void WatchVideo(string placement, Action<bool> answer) => RewardedVideo.Watch(placement, answer);
    public void TrackClaim(int day, bool isDoubled) => GameEventLog.TrackDailyReward(day, isDoubled);
}
