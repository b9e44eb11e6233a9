using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>Lists the members of a team. The head of the team can remove members.</summary>
sealed class MemberList : Box
{
    const float RowHeight = 123, PicnicHeight = 530;

    readonly ListView<TeamMember> list;
    readonly Picnic picnic = new() { Anchor = Anchor.Bottom, Y = -PicnicHeight / 2 - 20, Zoom = 0.8f };
    readonly Func<bool> isHead;
    TeamMember? selected;

    /// <param name="isHead">Returns whether the player is the head of the team.</param>
    public MemberList(Func<bool> isHead) : base("members")
    {
        this.isHead = isHead;
        Children =
        [
            picnic,
            list = new(() => new MemberRow(OnMemberClicked, member => member == selected, ConfirmRemoval))
            {
                Anchor = Anchor.Fill, Size = new(-40, 0), SpaceBefore = 16, SpaceAfter = 30, IsRanking = true, Children = [new ScrollBar()],
            },
        ];
    }

    public IReadOnlyList<TeamMember> Members
    {
        set
        {
            selected = null;
            list.Items = value;
            // The picnic is shown if there is enough space below the members.
            picnic.Active = value.Count * RowHeight + PicnicHeight < Area.Height;
        }
    }

    void OnMemberClicked(TeamMember member)
    {
        if (!isHead() || member.IsOwn || member == selected)
        {
            SocialPopUpManager.ShowPopUp(new PlayerCard(member.Person));
            return;
        }
        selected = member;
        list.Items = list.Items;
    }

    void ConfirmRemoval(TeamMember member) => SocialPopUpManager.ShowPopUp(TeamConfirmation.Remove(member.Person),
        onYes: () => SocialGuildManager.I.KickMember(member.Person.Id));
}
