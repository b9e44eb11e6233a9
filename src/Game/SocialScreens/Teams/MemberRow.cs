using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>A member of a team. The head can pick one to send them away.</summary>
sealed class MemberRow : StandingRow<TeamMember>
{
    readonly Avatar avatar;
    readonly Image crown;
    readonly PushButton remove;
    readonly Func<TeamMember, bool> isPicked;

    public MemberRow(Action<TeamMember> open, Func<TeamMember, bool> isPicked, Action<TeamMember> remove) : this(new Avatar(), open, isPicked, remove) { }

    MemberRow(Avatar avatar, Action<TeamMember> open, Func<TeamMember, bool> isPicked, Action<TeamMember> remove) : base(avatar)
    {
        (this.avatar, this.isPicked) = (avatar, isPicked);
        Add(crown = new("icons/crown") { Anchor = Anchor.Left, Position = new(162, -46), Rotation = -18, Size = new(50, 50) });
        Add(this.remove = new("REMOVE", Look.Petal) { Anchor = Anchor.Right, Position = new(-150, -2), Size = new(250, 92), OnClick = () => remove(Item) });
        Clicked += () => open(Item);
    }

    protected override void Show(TeamMember member)
    {
        var person = member.Person;
        avatar.Show(person.Portrait, person.Country);
        crown.Active = member.IsHead;
        remove.Active = isPicked(member);
        Fill(member.Place, member.IsOwn ? "You" : ProfanityFilter.ReplaceAll(person.Name), person.Level ?? 0, member.IsOwn, "Level");
    }
}
