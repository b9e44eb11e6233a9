using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>Who is in a team. A press shows them from near; where the player leads, it offers to send them away.</summary>
sealed class MemberList : Box
{
    /// <summary>How high a member's row is, and the picnic.</summary>
    const float RowHeight = 123, PicnicHeight = 530;

    readonly ListView<TeamMember> list;
    readonly Picnic picnic = new() { Anchor = Anchor.Bottom, Y = -PicnicHeight / 2 - 20, Zoom = 0.8f };
    readonly Func<bool> isLed;
    TeamMember? picked;

    /// <param name="isLed">Whether the player is the head of this team.</param>
    public MemberList(Func<bool> isLed) : base("members")
    {
        this.isLed = isLed;
        Children =
        [
            picnic,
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
            // A few members leave room for those who may still come.
            picnic.Active = value.Count * RowHeight + PicnicHeight < Area.Height;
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
