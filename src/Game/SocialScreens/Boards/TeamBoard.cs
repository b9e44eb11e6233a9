using Trillium.Engine;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Teams by the levels of their members.</summary>
public sealed class TeamBoard() : RankingBoard(Cloud.Leaderboards.Teams)
{
    public override string OwnId => SocialAccountData.GuildId;

    protected override IEnumerator<Wait> Measure(Action<int?> answer)
    {
        if (!SocialAccountData.HasGuild) yield break;
        var team = new Reply<GuildInfo>(GuildManager.I.LoadInfo);
        yield return team;
        // What the team knows of the player may be older than what they have reached.
        int LevelOf(MemberInfo member) => member.Uid == SocialAccountData.UserID ? SocialAccountData.UserLevel : member.Level;
        if (team.Succeeded) answer(team.Value!.Members.Sum(LevelOf));
    }

    protected override bool IsNews(int score, int last) => score != last;
}
