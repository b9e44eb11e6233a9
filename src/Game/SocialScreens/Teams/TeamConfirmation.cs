using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Asks once more before somebody leaves a team.</summary>
public sealed class TeamQuestion : SocialPopUp
{
    TeamQuestion(Box picture, string text, string yes)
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
                    new Label(text, Look.Text with { Size = 46 }) { Y = 420, Size = new(700, 150), Wraps = true, IsPlain = true },
                    new PushButton(yes, Look.Petal) { Position = new(-195, 590), Size = new(360, 136), OnClick = OnClickYes },
                    new PushButton("STAY", Look.Leaf) { Position = new(195, 590), Size = new(360, 136), OnClick = OnClickClose },
                ],
            },
        ];
    }

    public static TeamQuestion Leave(GuildInfo team) => new(Badge(team), $"Leave {NameOf(team)}?", "LEAVE");

    public static TeamQuestion Remove(Person member) =>
        new(new LargeAvatar(member.Portrait) { Anchor = Anchor.Center, Size = new(250, 250) },
            $"Send {ProfanityFilter.ReplaceAll(member.Name)} away from the team?", "REMOVE");

    /// <param name="from">The own team, if it has been seen.</param>
    public static TeamQuestion Change(GuildInfo? from, GuildInfo to) => new(
        new Row
        {
            Anchor = Anchor.Center, Gap = 40,
            Children = [.. from is null ? Array.Empty<Box>() : [Badge(from), new Image("icons/next") { Size = new(90, 90) }], Badge(to)],
        },
        $"Leave {(from is null ? "your team" : NameOf(from))} for {NameOf(to)}?", "CHANGE");

    static Box Badge(GuildInfo team) =>
        new() { Anchor = Anchor.Center, Size = new(240, 250), Children = [new TeamBadge(team.BadgeId, isLarge: true)] };

    static string NameOf(GuildInfo team) => ProfanityFilter.ReplaceAll(team.Name);
}
