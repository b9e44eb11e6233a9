using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Shows a team member, with a button to remove them after the head of the team has selected the row.</summary>
sealed class MemberRow : RankedRow<TeamMember>
{
    readonly Avatar avatar;
    readonly Image crown;
    readonly Row helpRow;
    readonly Label helpCountLabel = new("", Look.SecondaryText with { Size = 33 }) { AutoSize = true };
    readonly PushButton remove;
    readonly Func<TeamMember, bool> isSelected;

    public MemberRow(Action<TeamMember> onClick, Func<TeamMember, bool> isSelected, Action<TeamMember> remove)
        : this(new Avatar(), new Row { Anchor = Anchor.Left, Pivot = new(0, 0.5f), Y = 25, Gap = 6 }, onClick, isSelected, remove) { }

    MemberRow(Avatar avatar, Row helpRow, Action<TeamMember> onClick, Func<TeamMember, bool> isSelected, Action<TeamMember> remove)
        : base(avatar, helpRow)
    {
        (this.avatar, this.helpRow, this.isSelected) = (avatar, helpRow, isSelected);
        helpRow.Add(new Image("chat/helper-blossom") { Size = new(42, 42) });
        helpRow.Add(helpCountLabel);
        Add(crown = new("icons/crown") { Anchor = Anchor.Left, Position = new(162, -46), Rotation = -18, Size = new(50, 50) });
        Add(this.remove = new("REMOVE", Look.Petal)
        {
            Anchor = Anchor.Right, Position = new(-150, -2), Size = new(250, 92), OnClick = () => remove(Item),
        });
        Clicked += () => onClick(Item);
    }

    protected override void Show(TeamMember member)
    {
        var person = member.Person;
        avatar.Show(person.Portrait, person.Country);
        crown.Active = member.IsHead;
        remove.Active = isSelected(member);
        helpRow.Active = member.HelpCount > 0;
        helpCountLabel.Text = NumberLabel.GroupThousands(member.HelpCount);
        Fill(member.Place, member.IsOwn ? "You" : ProfanityFilter.ReplaceAll(person.Name), person.Level ?? 0, member.IsOwn, "Level");
    }
}
