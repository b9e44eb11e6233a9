using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.SocialScreens;

/// <summary>Who has come how far, in the world and in the player's own country.</summary>
public sealed class RankingFeature : Feature
{
    public override HomeTab Tab => new(TabType.LeaderBoard, () => new SocialPage(new RankingLayer(), FirebaseRemoteConfigMgr.LeaderboardEnable));

    /// <summary>Stars count for the month in which the cloud hears of them.</summary>
    public override void OnHome(int visit) => Game.Current.Scope.Run(Rankings.I.Stars.Push(), "Stars");

    public override void OnLevelEnd(LevelResult result)
    {
        if (result.IsWon) Rankings.I.Stars.Collect(result.Stars);
    }
}
