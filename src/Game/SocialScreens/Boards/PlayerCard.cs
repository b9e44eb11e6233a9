using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Shows a player: portrait, country, level, and the team if there is one.</summary>
public sealed class PlayerCard : SocialPopUp
{
    /// <summary>Distance from one line to the next, and from the middle of the last one to the lower edge of the card.</summary>
    const float LineDistance = 154, LastLineToBottom = 212;

    static readonly TextStyle numberStyle = Look.Text with { Size = 56, Weight = FontWeight.ExtraBold };

    readonly Person person;
    readonly LargeAvatar avatar;
    readonly Card card;

    public PlayerCard(Person person)
    {
        this.person = person;
        Name = "Visitor";
        Children =
        [
            Panel = new Box
            {
                Y = 940, Size = new(780, 570),
                Children =
                [
                    card = new()
                    {
                        Anchor = Anchor.FillTop, Pivot = new(0.5f, 0), Size = new(42, 570),
                        Children =
                        [
                            new Image(SeasonArt.FindPicture("portraits/card-lawn")) { Y = 5, Pivot = new(0.5f, 0) },
                            new Label(ProfanityFilter.ReplaceAll(person.Name), Look.Text with { Size = 70, Weight = FontWeight.ExtraBold })
                            {
                                Y = 332, Size = new(690, 90), ShrinksToFit = true, IsPlainText = true,
                            },
                            new Label(Countries.I.Find(person.Country).Name + (person.IsNeighbour ? " · Invented neighbour" : ""),
                                Look.SecondaryText with { Size = 36 })
                            {
                                Y = 398, Size = new(690, 50), ShrinksToFit = true,
                            },
                        ],
                    },
                    avatar = new(person.Portrait) { Y = 34, Size = new(428, 428) },
                    new Box { Position = new(160, 170), Size = new(92, 92), Children = [new Flag(person.Country)] },
                    .. person.IsNeighbour ? new[] { CreateNeighbourMark() } : [],
                    new CloseButton { Position = new(370, 30), OnClick = OnClickClose },
                ],
            },
        ];
    }

    /// <summary>Loads details about the player, such as their team.</summary>
    protected override void OnCreate()
    {
        if (person.Level is not null) ShowDetails(person.Level);
        else LeaderboardManager.I.GetAroundRanks(Cloud.Leaderboards.Players, 1, person.Id, callback: answer =>
        {
            if (IsAlive) ShowDetails(answer.Value is [var entry, ..] ? entry.Value : null);
        });
    }

    /// <param name="level">Null if the player is no longer ranked by level, for example because they have not played for a month.</param>
    void ShowDetails(int? level)
    {
        if (level is { } knownLevel)
            AddLine(new Icon("kit/home"), "Level", new Label(NumberLabel.GroupThousands(knownLevel), numberStyle) { AutoSize = true });
        LoadProfile();
    }

    void LoadProfile() => FirestoreManager.I.GetData(Collection.User, person.Id, answer =>
    {
        if (!IsAlive || !answer.Succeeded) return;
        // The device of a deleted player soon has a new account, with the same id but without a name.
        if (answer.Value.Fields.GetString("displayName").Length == 0)
        {
            OnClickClose();
            Toast.Show("This player is no longer here");
            return;
        }
        var user = answer.Value.Fields;
        avatar.Portrait = Portrait.ForPlayer(user.GetString(SocialAccountData.PortraitField), person.Name);
        if (user.GetString("guild") is { Length: > 0 } guildId) GuildManager.I.GetInfo(guildId, ShowTeam);
    });

    void ShowTeam(Answer<GuildInfo> answer)
    {
        if (!IsAlive || !answer.Succeeded) return;
        var team = answer.Value;
        var line = AddLine(new TeamBadge(team.BadgeId), ProfanityFilter.ReplaceAll(team.Name), new Image("icons/next") { Size = new(60, 60) });
        line.Clicked += () =>
        {
            OnClickClose();
            Game.Find<ITeamCardOpener>()?.Open(team.Id);
        };
        line.Add(new PressEffect());
        if (team.Members.FirstOrDefault(member => member.Uid == person.Id) is { HelpCount: > 0 } helper)
            AddLine(new Icon("chat/helper-blossom"), "Gifts to friends",
                new Label(NumberLabel.GroupThousands(helper.HelpCount), numberStyle) { AutoSize = true });
    }

    static Box CreateNeighbourMark() => new()
    {
        Position = new(-160, 170), Size = new(92, 92),
        Children = [new Icon("kit/portrait-leaf"),
            new Box { Anchor = Anchor.Center, Y = -2, Size = new(60, 60), Children = [new Icon("kit/mushroom")] }],
    };

    /// <summary>Adds a line and enlarges the card.</summary>
    Control AddLine(Icon picture, string caption, Box rightSide)
    {
        card.Height += LineDistance;
        Panel!.Y -= LineDistance / 2;
        return card.Add(CreateLine(picture, caption, card.Height - LastLineToBottom, rightSide));
    }

    static Control CreateLine(Icon picture, string caption, float y, Box rightSide) => new()
    {
        Y = y, Size = new(704, 138),
        Children =
        [
            new Skin("kit/row"),
            new Box { Anchor = Anchor.Left, Position = new(76, -5), Size = new(100, 100), Children = [picture] },
            new Label(caption, Look.Text with { Size = 42 })
            {
                Anchor = Anchor.Fill, Size = new(-350, 0), Position = new(-25, -5), Align = TextAlign.Left, ShrinksToFit = true, IsPlainText = true,
            },
            new Row { Anchor = Anchor.Right, Pivot = new(1, 0.5f), Position = new(-36, -5), Children = [rightSide] },
        ],
    };
}
