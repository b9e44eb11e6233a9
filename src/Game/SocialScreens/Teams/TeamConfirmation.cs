using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Asks for confirmation before the player leaves the team, joins another one or removes a member.</summary>
public sealed class TeamConfirmation : SocialPopUp
{
    /// <param name="isTeamDeleted">Whether to warn that the team will be deleted with its chat.</param>
    TeamConfirmation(Box picture, string text, string yesText, string noText = "STAY", bool isTeamDeleted = false)
    {
        Name = "Confirm";
        var warningHeight = isTeamDeleted ? 60 : 0;
        Children =
        [
            Panel = new Card
            {
                Y = 940, Size = new(860, 760 + warningHeight),
                Children =
                [
                    new Box { Y = 200, Size = new(700, 260), Children = [picture] },
                    new Label(text, Look.Text with { Size = 46 }) { Y = 420, Size = new(700, 150), Wraps = true, IsPlainText = true },
                    new Label(isTeamDeleted ? "The team and its chat will be gone" : "", Look.Text with { Size = 36, Top = Look.Petal.Deep })
                    {
                        Y = 515,
                    },
                    new PushButton(yesText, Look.Petal) { Position = new(-195, 590 + warningHeight), Size = new(360, 136), OnClick = OnClickYes },
                    new PushButton(noText, Look.Leaf) { Position = new(195, 590 + warningHeight), Size = new(360, 136), OnClick = OnClickClose },
                ],
            },
        ];
    }

    /// <summary>Creates a popup that asks whether to leave the team.</summary>
    public static TeamConfirmation Leave(GuildInfo team) =>
        new(CreateBadge(team), $"Leave {GetName(team)}?", "LEAVE", isTeamDeleted: team.Members.Count == 1);

    /// <summary>Creates a popup that asks whether to remove a member from the team.</summary>
    public static TeamConfirmation Remove(Person member) =>
        new(new LargeAvatar(member.Portrait) { Anchor = Anchor.Center, Size = new(250, 250) },
            $"Remove {ProfanityFilter.ReplaceAll(member.Name)} from the team?", "REMOVE", "KEEP");

    /// <summary>Creates a popup that asks whether to link this device to an account outside the team.</summary>
    public static TeamConfirmation Link(LostTeam lost) => new(CreateBadge(lost.Team),
        $"Link this device and leave {GetName(lost.Team)}?", "LINK", isTeamDeleted: lost.IsDeleted);

    /// <param name="from">The player's team, or null if it has not been loaded.</param>
    public static TeamConfirmation Change(GuildInfo? from, GuildInfo to) => new(
        new Row
        {
            Anchor = Anchor.Center, Gap = 40,
            Children = [.. from is null ? Array.Empty<Box>() : [CreateBadge(from), new Image("icons/next") { Size = new(90, 90) }], CreateBadge(to)],
        },
        $"Leave {(from is null ? "your team" : GetName(from))} for {GetName(to)}?", "CHANGE", isTeamDeleted: from?.Members.Count == 1);

    static Box CreateBadge(GuildInfo team) =>
        new() { Anchor = Anchor.Center, Size = new(240, 250), Children = [new TeamBadge(team.BadgeId, isLarge: true)] };

    static string GetName(GuildInfo team) => ProfanityFilter.ReplaceAll(team.Name);
}
