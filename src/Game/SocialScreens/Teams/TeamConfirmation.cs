using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Asks for confirmation before the player leaves the team, joins another one or removes a member.</summary>
public sealed class TeamConfirmation : SocialPopUp
{
    TeamConfirmation(Box picture, string text, string yesText, string noText = "STAY")
    {
        Name = "Confirm";
        Children =
        [
            Panel = new Card
            {
                Y = 940, Size = new(860, 760),
                Children =
                [
                    new Box { Y = 200, Size = new(700, 260), Children = [picture] },
                    new Label(text, Look.Text with { Size = 46 }) { Y = 420, Size = new(700, 150), Wraps = true, IsPlainText = true },
                    new PushButton(yesText, Look.Petal) { Position = new(-195, 590), Size = new(360, 136), OnClick = OnClickYes },
                    new PushButton(noText, Look.Leaf) { Position = new(195, 590), Size = new(360, 136), OnClick = OnClickClose },
                ],
            },
        ];
    }

    /// <summary>Creates a popup that asks whether to leave the team.</summary>
    public static TeamConfirmation Leave(GuildInfo team) => new(CreateBadge(team), $"Leave {GetName(team)}?", "LEAVE");

    /// <summary>Creates a popup that asks whether to remove a member from the team.</summary>
    public static TeamConfirmation Remove(Person member) =>
        new(new LargeAvatar(member.Portrait) { Anchor = Anchor.Center, Size = new(250, 250) },
            $"Remove {ProfanityFilter.ReplaceAll(member.Name)} from the team?", "REMOVE", "KEEP");

    /// <param name="from">The player's team, or null if it has not been loaded.</param>
    public static TeamConfirmation Change(GuildInfo? from, GuildInfo to) => new(
        new Row
        {
            Anchor = Anchor.Center, Gap = 40,
            Children = [.. from is null ? Array.Empty<Box>() : [CreateBadge(from), new Image("icons/next") { Size = new(90, 90) }], CreateBadge(to)],
        },
        $"Leave {(from is null ? "your team" : GetName(from))} for {GetName(to)}?", "CHANGE");

    static Box CreateBadge(GuildInfo team) =>
        new() { Anchor = Anchor.Center, Size = new(240, 250), Children = [new TeamBadge(team.BadgeId, isLarge: true)] };

    static string GetName(GuildInfo team) => ProfanityFilter.ReplaceAll(team.Name);
}
