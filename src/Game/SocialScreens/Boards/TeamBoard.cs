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
        var team = new Reply<GuildInfo>(GuildManager.I.LoadInfo);
        yield return team;
        // The player's level in the team's document may be outdated.
        int GetLevel(MemberInfo member) => member.Uid == SocialAccountData.UserID ? SocialAccountData.UserLevel : member.Level;
        if (team.Succeeded) callback(team.Value!.Members.Sum(GetLevel));
    }

    protected override bool HasChanged(int score, int sent) => score != sent;
}
