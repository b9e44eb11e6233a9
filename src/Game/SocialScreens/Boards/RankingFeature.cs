using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Social;
using Trillium.Sync;

namespace Trillium.SocialScreens;

/// <summary>Adds the home screen's tab with the rankings, and sends the player's scores to them.</summary>
public sealed class RankingFeature : Feature
{
    bool hasTriedToSendLevel;

    /// <summary>Once the player is signed in, sends their level even if it has not changed, because the cloud deletes entries that are not sent again
    /// within 30 days.</summary>
    public RankingFeature(StarChest starChest)
    {
        starChest.StarsWon += stars =>
        {
            Rankings.I.Stars.Collect(stars);
            SendStars();
        };
        SocialListener.I.OnLoggedIn += success =>
        {
            if (!success || hasTriedToSendLevel) return;
            hasTriedToSendLevel = true;
            SendLevelAgain();
        };
    }

    public override HomeTab Tab => new(TabType.LeaderBoard, () => new SocialPage(new RankingLayer(), FirebaseRemoteConfigMgr.LeaderboardUnlockLevel));

    /// <summary>Sends again what the cloud has not received yet: stars that are not sent by the end of the month are lost. Once a day, sends the level
    /// in any case, because the window may stay open for months.</summary>
    public override void OnHomeOpened(int visit)
    {
        SendStars();
        if (HomePopupSequence.I.IsNewDay) SendLevelAgain();
        else SendNewLevel();
    }

    public override void OnLevelEnd(LevelResult result)
    {
        if (result.IsWon) SendNewLevel();
    }

    static void SendStars() => Game.Current.Scope.Run(Rankings.I.Stars.Push(), "Stars");

    static void SendNewLevel() => Game.Current.Scope.Run(Rankings.I.Players.Push(), "Player ranking");

    static void SendLevelAgain() => Game.Current.Scope.Run(SendLevel(), "Player ranking");

    static IEnumerator<Wait> SendLevel()
    {
        yield return Wait.Until(() => !CloudSave.IsOutdated);
        yield return Wait.For(Rankings.I.Players.Push(isForced: true));
    }
}
