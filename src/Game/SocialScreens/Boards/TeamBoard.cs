using Trillium.Engine;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Teams by the levels of their members.</summary>
public sealed class TeamBoard() : RankingBoard(Cloud.Boards.Teams)
{
    public override string OwnId => SocialAccountData.GuildId;

    protected override IEnumerator<Wait> Measure(Action<int?> answer)
    {
        if (!SocialAccountData.HasGuild) yield break;
        var team = new Reply<GuildInfo>(GuildManager.I.LoadInfo);
        yield return team;
        if (team.Succeeded) answer(team.Value!.Members.Sum(member => member.Uid == SocialAccountData.UserID ? SocialAccountData.UserLevel : member.Level));
    }

    protected override bool IsNews(int score, int last) => score != last;
}
