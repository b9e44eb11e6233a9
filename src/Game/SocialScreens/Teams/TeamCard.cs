using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Shows a team and its members, with buttons to join, edit or leave it.</summary>
public sealed class TeamCard : SocialPopUp
{
    const float ButtonY = 1650;

    readonly Skin card;
    readonly Label descriptionLabel, levelLabel, scoreLabel;
    readonly TeamBadge badge = new(isLarge: true);
    readonly TeamStatistic memberStatistic = new("kit/people") { Position = new(-99, 296) },
        placeStatistic = new("kit/trophy") { Position = new(131, 296), Active = false };
    readonly MemberList memberList;
    readonly Box buttons;
    GuildInfo team;

    public TeamCard(GuildInfo team)
    {
        this.team = team;
        Name = "Team";
        Children =
        [
            Panel = new Panel(ProfanityFilter.ReplaceAll(team.Name), Look.Leaf)
            {
                Y = 930, Size = new(996, 1820), OnClose = OnClickClose, Header = new Image(SeasonArt.FindPicture("picnic/header")) { Y = 350 },
                Children =
                [
                    new Box { Position = new(-282, 381), Size = new(290, 300), Children = [badge] },
                    memberStatistic, placeStatistic,
                    card = new("kit/card") { Anchor = Anchor.Top, Position = new(157, 438), Alpha = 0.75f },
                    new ScrollView
                    {
                        Position = new(157, 408), Size = new(462, 116), Children = [new ScrollBar()],
                        Content = descriptionLabel = new("", Look.Text with { Size = 31 })
                        {
                            Width = 462, Wraps = true, AutoSize = true, Align = TextAlign.Left, IsPlainText = true,
                        },
                    },
                    levelLabel = new("", Look.Text with { Size = 32 }) { X = 157, Size = new(462, 44), Align = TextAlign.Left },
                    scoreLabel = new("", Look.Text with { Size = 32 }) { X = 157, Size = new(462, 44), Align = TextAlign.Right },
                    new Box
                    {
                        Y = 1046, Size = new(908, 980),
                        Children =
                        [
                            new Skin(SeasonArt.FindPicture("chat/ground")),
                            memberList = new(() => IsOwn && OwnTeam.I.IsHead) { Anchor = Anchor.Fill },
                        ],
                    },
                    buttons = new() { Y = ButtonY, Size = new(900, 150) },
                ],
            },
        ];
        Refresh();
    }

    bool IsOwn => team.Id == SocialAccountData.GuildId;

    protected override void OnCreate()
    {
        OwnTeam.I.Changed += OnOwnTeamChanged;
        Run(LoadDetails());
    }

    protected override void OnDestroy() => OwnTeam.I.Changed -= OnOwnTeamChanged;

    IEnumerator<Wait> LoadDetails()
    {
        yield return Wait.For(ProfileCache.I.LoadMembers(team.Id));
        memberList.Members = ProfileCache.I.GetMembers(team);
        var rank = new Request<int>(onAnswer => LeaderboardManager.I.GetRank(Cloud.Leaderboards.Teams, team.Id, callback: onAnswer));
        yield return rank;
        placeStatistic.Active = rank is { Succeeded: true, Value: >= 0 };
        placeStatistic.Text = TeamStatistic.FormatOrdinal(rank.Value + 1);
    }

    /// <summary>Updates the card if it shows the player's own team.</summary>
    void OnOwnTeamChanged()
    {
        if (OwnTeam.I.Info is not { } own || own.Id != team.Id) return;
        team = own;
        Refresh();
    }

    void Refresh()
    {
        badge.Id = team.BadgeId;
        memberStatistic.Text = $"{team.Members.Count}/{TeamRules.MaxMember}";
        memberStatistic.IsObstacle = !IsOwn && team.Members.Count >= TeamRules.MaxMember;
        descriptionLabel.Text = ProfanityFilter.ReplaceAll(team.Description);
        var hasDescription = team.Description.Length > 0;
        card.Size = new(540, hasDescription ? 190 : 90);
        levelLabel.Y = scoreLabel.Y = card.Y + (hasDescription ? 50 : 0);
        levelLabel.Text = $"From level {Math.Max(team.RequiredLevel, TeamRules.LevelToShowGuild)}";
        levelLabel.Style = levelLabel.Style with { Top = !IsOwn && SocialAccountData.UserLevel < team.RequiredLevel ? Look.Petal.Deep : "#2F7A50" };
        scoreLabel.Text = $"Score {NumberLabel.GroupThousands(team.Members.Sum(member => member.Level))}";
        memberList.Members = ProfileCache.I.GetMembers(team);
        buttons.DestroyChildren();
        buttons.Add(new Row { Anchor = Anchor.Center, Gap = 30, Children = [.. CreateButtons()] });
    }

    IEnumerable<PushButton> CreateButtons()
    {
        if (!IsOwn)
        {
            var isLevelTooLow = SocialAccountData.UserLevel < team.RequiredLevel;
            yield return new(isLevelTooLow ? $"LEVEL {team.RequiredLevel}" : team.Members.Count >= TeamRules.MaxMember ? "FULL" : "JOIN",
                SocialGuildManager.FindObstacle(team) is null ? Look.Honey : Look.Disabled)
            {
                Size = new(460, 146), Icon = isLevelTooLow ? "icons/lock" : "", OnClick = () => SocialGuildManager.I.ApplyToGuild(team),
            };
            yield break;
        }
        if (OwnTeam.I.IsHead)
            yield return new("EDIT", Look.Sky)
            {
                Size = new(400, 146), Icon = "icons/pencil", OnClick = () => SocialPopUpManager.ShowPopUp(new TeamForm(team)),
            };
        yield return new("LEAVE", Look.Petal)
        {
            Size = new(400, 146), OnClick = SocialGuildManager.I.ConfirmLeaving,
        };
    }
}
