using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Asks for confirmation before the player leaves the team, joins another one, removes a member or links this device.</summary>
public sealed class TeamConfirmation : SocialPopUp
{
    /// <param name="warning">The consequences, one on each line; empty for none.</param>
    TeamConfirmation(Box picture, string question, string yesText, string noText = "STAY", string warning = "")
    {
        Name = "Confirm";
        Label questionLabel = CreateLabel(question, Look.Text with { Size = 46 }),
            warningLabel = CreateLabel(warning, Look.Text with { Size = 36, Top = Look.Petal.Deep });
        // The card grows with long names.
        var questionHeight = MathF.Max(150, questionLabel.Layout.Size.Y);
        var warningHeight = warning.Length > 0 ? warningLabel.Layout.Size.Y + 10 : 0;
        (questionLabel.Y, warningLabel.Y) = (345 + questionHeight / 2, 345 + questionHeight + warningHeight / 2);
        var buttonY = 440 + questionHeight + warningHeight;
        Children =
        [
            Panel = new Card
            {
                Y = 940, Size = new(860, buttonY + 165),
                Children =
                [
                    new Box { Y = 200, Size = new(700, 260), Children = [picture] },
                    questionLabel, warningLabel,
                    new PushButton(yesText, Look.Petal) { Position = new(-195, buttonY), Size = new(360, 136), OnClick = OnClickYes },
                    new PushButton(noText, Look.Leaf) { Position = new(195, buttonY), Size = new(360, 136), OnClick = OnClickClose },
                ],
            },
        ];
    }

    public static TeamConfirmation Leave(LostTeam lost) =>
        new(CreateBadge(lost.Team), $"Leave {GetName(lost.Team)}?", "LEAVE", warning: lost.Warning);

    /// <summary>Creates a popup that asks whether to remove a member from the team.</summary>
    public static TeamConfirmation Remove(Person member) =>
        new(new LargeAvatar(member.Portrait) { Anchor = Anchor.Center, Size = new(250, 250) },
            $"Remove {ProfanityFilter.ReplaceAll(member.Name)}?", "REMOVE", "KEEP");

    /// <summary>Creates a popup that asks whether to link this device to another account.</summary>
    public static TeamConfirmation Link(AccountChange change) =>
        new(change.LostTeam is { Team: var team } ? CreateBadge(team)
                : new Image("account/way-device") { Anchor = Anchor.Center, Size = new(240, 240) },
            "Link this device?", "LINK", "LATER", change.LinkWarning);

    public static TeamConfirmation Change(LostTeam lost, GuildInfo next) => new(
        new Row
        {
            Anchor = Anchor.Center, Gap = 40,
            Children = [CreateBadge(lost.Team), new Image("icons/next") { Size = new(90, 90) }, CreateBadge(next)],
        },
        $"Change to {GetName(next)}?", "CHANGE", warning: lost.Warning);

    static Label CreateLabel(string text, TextStyle style) => new(text, style) { Width = 740, Wraps = true, AutoSize = true, IsPlainText = true };

    static Box CreateBadge(GuildInfo team) =>
        new() { Anchor = Anchor.Center, Size = new(240, 250), Children = [new TeamBadge(team.BadgeId, isLarge: true)] };

    static string GetName(GuildInfo team) => ProfanityFilter.ReplaceAll(team.Name);
}
