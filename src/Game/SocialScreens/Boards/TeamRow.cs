using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>Shows a team in a ranking, with its number of members.</summary>
sealed class TeamRow : RankedRow<RankingRow>
{
    readonly TeamBadge badge;
    readonly Label members;

    public TeamRow(Action<RankingRow> open) : this(new TeamBadge(), open) { }

    TeamRow(TeamBadge badge, Action<RankingRow> open) : base(new Box { Children = [badge] }, afterName: 320)
    {
        this.badge = badge;
        Add(new Row
        {
            Anchor = Anchor.Right, Position = new(-250, -5), Gap = 6,
            Children =
            [
                new Image("kit/people") { Size = new(50, 50) },
                members = new("", Look.SecondaryText with { Size = 33 }) { AutoSize = true },
            ],
        });
        Clicked += () => open(Item);
    }

    protected override void Show(RankingRow row)
    {
        var team = row.Entry!;
        badge.Id = team.BadgeId;
        members.Text = $"{team.CountMember}";
        Fill(row.Place, team.DisplayName, team.Value, row.IsOwn);
    }
}
