using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Who has come how far, in the world and in the player's own country.</summary>
public sealed class RankingFeature : Feature
{
    bool isRenewed;

    /// <summary>The cloud forgets who has not been there for a month, so each run of the game says once that the player is.</summary>
    public RankingFeature() => SocialListener.I.OnLoggedIn += success =>
    {
        if (!success || isRenewed) return;
        isRenewed = true;
        Game.Current.Scope.Run(Rankings.I.Players.Push(isForced: true), "The own place");
    };

    public override HomeTab Tab => new(TabType.LeaderBoard, () => new SocialPage(new RankingLayer(), FirebaseRemoteConfigMgr.LeaderboardEnable));

    /// <summary>Stars count for the month in which the cloud hears of them.</summary>
    public override void OnHome(int visit) => Game.Current.Scope.Run(Rankings.I.Stars.Push(), "Stars");

    public override void OnLevelEnd(LevelResult result)
    {
        if (result.IsWon) Rankings.I.Stars.Collect(result.Stars);
    }
}
