using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.SocialScreens;

/// <summary>Ranks players by their level.</summary>
public sealed class PlayerBoard() : ScoreBoard(Cloud.Leaderboards.Players)
{
    public override string OwnId => SocialAccountData.UserID;

    protected override IEnumerator<Wait> FindScore(Action<int?> callback)
    {
        callback(SocialAccountData.UserLevel);
        yield break;
    }

    protected override Fields GetDetails() => new()
    {
        ["displayName"] = SocialAccountData.UserName, [SocialAccountData.PortraitField] = SocialAccountData.UserPortrait.Code,
    };

    protected override bool MustSend(int score, int lastSentScore) => score > lastSentScore;
}
