using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>Shows a team in a ranking, with its number of members.</summary>
sealed class TeamRow : RankedRow<RankingRow>
{
    readonly TeamBadge badge;
    readonly Label memberCountLabel;

    public TeamRow(Action<RankingRow> onClicked) : this(new TeamBadge(), onClicked) { }

    TeamRow(TeamBadge badge, Action<RankingRow> onClicked) : base(new Box { Children = [badge] }, spaceAfterName: 320)
    {
        this.badge = badge;
        Add(new Row
        {
            Anchor = Anchor.Right, Position = new(-250, -5), Gap = 6,
            Children =
            [
                new Image("kit/people") { Size = new(50, 50) },
                memberCountLabel = new("", Look.SecondaryText with { Size = 33 }) { AutoSize = true },
            ],
        });
        Clicked += () => onClicked(Item);
    }

    protected override void Show(RankingRow row)
    {
        var team = row.Entry!;
        badge.Id = team.BadgeId;
        memberCountLabel.Text = $"{team.MemberCount}";
        Fill(row.Place, team.DisplayName, team.Value, row.IsOwn);
    }
}
