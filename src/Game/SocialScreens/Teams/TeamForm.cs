using System.Globalization;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Creates a team, or edits the one that the player leads. The name of a team cannot be changed.</summary>
public sealed class TeamForm : SocialPopUp
{
    readonly GuildInfo? team;
    readonly int price;
    readonly TeamBadge badge;
    readonly Box sign;
    readonly BadgeGrid badges;
    readonly InputField name, description, level;
    readonly PushButton pay;
    int requiredLevel;

    /// <param name="team">The team to edit; null for a new one.</param>
    public TeamForm(GuildInfo? team = null)
    {
        this.team = team;
        price = team is null ? TeamRules.PriceCreateGuild : TeamRules.PriceEditGuild;
        requiredLevel = Math.Clamp(team?.LevelRequire ?? 0, TeamRules.LevelToShowGuild, TeamRules.MaxLevelRequired);
        badges = new(team?.BadgeId ?? "") { Y = 806 };
        Name = "TeamForm";
        Children =
        [
            Panel = new Panel(team is null ? "New Team" : "Edit Team", Look.Leaf)
            {
                Y = 940, Size = new(996, 1760), OnClose = OnClickClose,
                Header = new Image(SeasonArt.FindPicture("picnic/meadow")) { Y = 400 },
                Children =
                [
                    sign = new() { Y = 380, Size = new(288, 298), Children = [badge = new(badges.Chosen, isLarge: true)] },
                    badges,
                    CreateLabel("Name", 960),
                    name = new("What is it called?")
                    {
                        Y = 1028, Size = new(852, 92), MaxLength = TeamRules.GuildNameLimit, Text = team?.Name ?? "", Interactable = team is null,
                    },
                    CreateLabel("About us", 1110),
                    description = new("What is your team like?")
                    {
                        Y = 1204, Size = new(852, 142), MaxLength = TeamRules.MaxDescriptionLength, IsMultiline = true,
                        Text = team?.Description ?? "",
                    },
                    new Label("Open from level", Look.Text with { Size = 40 })
                    {
                        Position = new(-220, 1354), Size = new(412, 60), Align = TextAlign.Left,
                    },
                    level = new("")
                    {
                        Position = new(230, 1354), Size = new(300, 88), Padding = new(112, 6), MaxLength = 2, Style = Look.Text with { Size = 50 },
                    },
                    new PushButton("−", Look.Sky)
                    {
                        Position = new(82, 1354), Size = new(104, 100), FontSize = 110, OnClick = () => ChangeLevel(-1),
                    },
                    new PushButton("+", Look.Sky)
                    {
                        Position = new(378, 1354), Size = new(104, 100), FontSize = 110, OnClick = () => ChangeLevel(1),
                    },
                    new Label(team is null ? "Neighbours will soon come and join you.<br>Joining another team costs nothing." : "",
                        Look.SecondaryText with { Size = 34 })
                    {
                        Y = 1454, Size = new(852, 96), Wraps = true,
                    },
                    pay = new($"{(team is null ? "CREATE" : "SAVE")} {NumberLabel.GroupThousands(price)}", Look.Honey)
                    {
                        Y = team is null ? 1592 : 1540, Size = new(640, 164), Icon = "icons/coin-on-white", OnClick = Pay,
                    },
                ],
            },
        ];
        badges.Changed += () =>
        {
            badge.Id = badges.Chosen;
            sign.Appear();
            Refresh();
        };
        name.Changed += Refresh;
        description.Changed += Refresh;
        level.Ended += () =>
        {
            requiredLevel = int.TryParse(level.Text, NumberStyles.None, CultureInfo.InvariantCulture, out var typed) ? typed : 0;
            ChangeLevel(0);
        };
        if (team is null) FirstField = name;
        Refresh();
    }

    string TrimmedName => name.Text.Trim();

    bool HasChanged =>
        team is null || badges.Chosen != team.BadgeId || description.Text.Trim() != team.Description
            || requiredLevel != Math.Max(team.LevelRequire, TeamRules.LevelToShowGuild);

    void Refresh()
    {
        level.Text = $"{requiredLevel}";
        pay.Interactable = TrimmedName.Length > 0 && HasChanged;
        // Not disabled, so that a press can tell that coins are missing.
        pay.Colors = Stock.Coins.Count >= price ? Look.Honey : Look.Petal;
    }

    /// <summary>Changes the required level. It cannot exceed the player's own level, unless the team already requires more.</summary>
    void ChangeLevel(int step)
    {
        var max = Math.Min(TeamRules.MaxLevelRequired, Math.Max(SocialAccountData.UserLevel, team?.LevelRequire ?? 0));
        requiredLevel = Math.Clamp(requiredLevel + step, TeamRules.LevelToShowGuild, Math.Max(TeamRules.LevelToShowGuild, max));
        Refresh();
    }

    void Pay()
    {
        if (team is null && TrimmedName.Length < TeamRules.MinNameLength) Decline($"A name needs at least {TeamRules.MinNameLength} letters");
        else if (team is null && !Cloud.TextClassifier.IsAllowedName(TrimmedName)) Decline("A team cannot have this name");
        else if (Stock.Coins.Count < price) Decline("You need more coins");
        else if (team is not null) SocialGuildManager.I.UpdateGuildInfo(Info);
        else SocialGuildManager.I.CreateGuild(Info.Merge(new()
        {
            ["name"] = TrimmedName, ["isPublic"] = true, ["country"] = SocialAccountData.UserCountry,
        }));
    }

    Fields Info => new()
    {
        ["description"] = description.Text.Trim(), ["badgeId"] = badges.Chosen,
        ["levelRequire"] = requiredLevel.ToString(CultureInfo.InvariantCulture),
    };

    static void Decline(string message)
    {
        Sounds.I.Play("ui_decline");
        Toast.Show(message, 1400);
    }

    static Label CreateLabel(string text, float y) =>
        new(text, Look.Text with { Size = 31, Top = "#2A6B50" }) { Position = new(0, y), Size = new(832, 44), Align = TextAlign.Left };
}
