using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Shows a team in the search, with a button to join it.</summary>
sealed class JoinRow : PaperRow<GuildInfo>
{
    readonly TeamBadge badge = new();
    readonly Label nameLabel, memberCountLabel, levelLabel;
    readonly PushButton joinButton;

    public JoinRow(Action<GuildInfo> onClicked)
    {
        (Anchor, Size) = (Anchor.FillTop, new(-4, 144));
        Add(new Box { Anchor = Anchor.Left, Position = new(74, -6), Size = new(112, 112), Children = [badge] });
        Add(nameLabel = new("", Look.Text with { Size = 42, Weight = FontWeight.ExtraBold })
        {
            Anchor = Anchor.Fill, Position = new(-56, -30), Size = new(-420, 0), Align = TextAlign.Left, ShrinksToFit = true,
        });
        Add(new Image("kit/people") { Anchor = Anchor.Left, Position = new(178, 24), Size = new(50, 50) });
        Add(memberCountLabel = new("", Look.SecondaryText with { Size = 33 })
        {
            Anchor = Anchor.Left, Position = new(264, 24), Size = new(110, 44), Align = TextAlign.Left,
        });
        Add(levelLabel = new("", Look.Text with { Size = 33 })
        {
            Anchor = Anchor.Left, Position = new(484, 24), Size = new(250, 44), Align = TextAlign.Left,
        });
        Add(joinButton = new("JOIN", Look.Leaf)
        {
            Anchor = Anchor.Right, Position = new(-132, -4), Size = new(212, 98), OnClick = () => SocialGuildManager.I.ApplyToGuild(Item),
        });
        Clicked += () => onClicked(Item);
    }

    protected override void Show(GuildInfo team)
    {
        badge.Id = team.BadgeId;
        nameLabel.Text = ProfanityFilter.ReplaceAll(team.Name);
        memberCountLabel.Text = $"{team.Members.Count}/{TeamRules.MaxMember}";
        var isLevelTooLow = SocialAccountData.UserLevel < team.RequiredLevel;
        levelLabel.Text = $"From level {Math.Max(team.RequiredLevel, TeamRules.LevelToShowGuild)}";
        levelLabel.Style = levelLabel.Style with { Top = isLevelTooLow ? Look.Petal.Deep : Look.SecondaryText.Top };
        var canJoin = SocialGuildManager.FindObstacle(team) is null;
        (joinButton.Text, joinButton.Icon) = (canJoin || !isLevelTooLow ? canJoin ? "JOIN" : "FULL" : "", isLevelTooLow ? "icons/lock" : "");
        // Highlight the button of the first team, if the player can join it.
        joinButton.Colors = !canJoin ? Look.Disabled : ItemIndex == 0 ? Look.Honey : Look.Leaf;
    }
}
