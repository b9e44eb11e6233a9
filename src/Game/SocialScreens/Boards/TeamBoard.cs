using Trillium.Engine;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Ranks teams by the sum of their members' levels.</summary>
public sealed class TeamBoard() : ScoreBoard(Cloud.Leaderboards.Teams)
{
    public override string OwnId => SocialAccountData.GuildId;

    protected override IEnumerator<Wait> FindScore(Action<int?> callback)
    {
        if (!SocialAccountData.HasGuild) yield break;
        var request = new Request<GuildInfo>(GuildManager.I.LoadInfo);
        yield return request;
        // Uses the player's current level, because the team's document may contain an older one.
        int GetLevel(MemberInfo member) => member.Uid == SocialAccountData.UserID ? SocialAccountData.UserLevel : member.Level;
        if (request.Succeeded) callback(request.Value!.Members.Sum(GetLevel));
    }

    protected override bool MustSend(int score, int lastSentScore) => score != lastSentScore;
}
