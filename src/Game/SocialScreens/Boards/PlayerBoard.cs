using Trillium.Cloud;
using Trillium.Engine;

namespace Trillium.SocialScreens;

/// <summary>Players by their level.</summary>
public sealed class PlayerBoard() : RankingBoard(Cloud.Leaderboards.Players)
{
    public override string OwnId => SocialAccountData.UserID;

    protected override IEnumerator<Wait> Measure(Action<int?> answer)
    {
        answer(SocialAccountData.UserLevel);
        yield break;
    }

    protected override Fields Describe() => new()
    {
        ["displayName"] = SocialAccountData.UserName, [SocialAccountData.PortraitField] = SocialAccountData.UserPortrait.Text,
    };

    protected override bool IsNews(int score, int last) => score > last;
}
