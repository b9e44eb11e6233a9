using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>Who is in a team. A press shows them from near; where the player leads, it offers to send them away.</summary>
sealed class MemberList : Box
{
    readonly ListView<TeamMember> list;
    readonly Func<bool> isLed;
    TeamMember? picked;

    /// <param name="isLed">Whether the player is the head of this team.</param>
    public MemberList(Func<bool> isLed) : base("members")
    {
        this.isLed = isLed;
        Children =
        [
            list = new(() => new MemberRow(Press, member => member == picked, Remove))
            {
                Anchor = Anchor.Fill, Size = new(-40, 0), Before = 16, After = 30, IsRanking = true, Children = [new ScrollBar()],
            },
        ];
    }

    public IReadOnlyList<TeamMember> Members
    {
        set
        {
            picked = null;
            list.Items = value;
        }
    }

    void Press(TeamMember member)
    {
        if (!isLed() || member.IsOwn || member == picked)
        {
            SocialPopUpManager.ShowPopUp(new VisitorCard(member.Person));
            return;
        }
        picked = member;
        list.Items = list.Items;
    }

    void Remove(TeamMember member) => SocialPopUpManager.ShowPopUp(TeamQuestion.Remove(member.Person),
        yes: () => SocialGuildManager.I.KickMember(member.Person.Id));
}
