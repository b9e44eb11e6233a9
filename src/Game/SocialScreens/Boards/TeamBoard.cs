using Trillium.Engine;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Ranks teams by the sum of their members' levels.</summary>
public sealed class TeamBoard() : ScoreBoard(Cloud.Leaderboards.Teams)
{
    public override string OwnId => SocialAccountData.GuildId;

    protected override IEnumerator<Wait> FindScore(Action<int> callback)
    {
        if (!SocialAccountData.HasGuild) yield break;
        var request = new Request<GuildInfo>(GuildManager.I.LoadInfo);
        yield return request;
        if (request.Succeeded) callback(request.Value!.Members.Sum(member => member.Level));
    }

    protected override bool MustSend(int score, int lastSentScore) => score != lastSentScore;
}
