using System.Globalization;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Creates a team, or edits the one that the player leads. The name of an existing team cannot be changed here.</summary>
public sealed class TeamForm : SocialPopUp
{
    readonly GuildInfo? team;
    readonly int price;
    readonly TeamBadge badge;
    readonly Box badgeBox;
    readonly BadgeGrid badgeGrid;
    readonly InputField nameField, descriptionField, levelField;
    readonly PushButton payButton, minusButton, plusButton;
    int requiredLevel;

    /// <param name="team">The team to edit; null for a new one.</param>
    /// <param name="hasNeighbours">Whether the cloud has neighbours, who join new teams.</param>
    public TeamForm(GuildInfo? team = null, bool hasNeighbours = false)
    {
        this.team = team;
        price = team is null ? TeamRules.PriceCreateGuild : TeamRules.PriceEditGuild;
        requiredLevel = Math.Clamp(team?.RequiredLevel ?? 0, TeamRules.LevelToShowGuild, TeamRules.MaxLevelRequired);
        badgeGrid = new(team?.BadgeId ?? "") { Y = 806 };
        Name = "TeamForm";
        Children =
        [
            Panel = new Panel(team is null ? "New Team" : "Edit Team", Look.Leaf)
            {
                Y = 940, Size = new(996, 1760), OnClose = OnClickClose,
                Header = new Image(SeasonArt.FindPicture("picnic/meadow")) { Y = 400 },
                Children =
                [
                    badgeBox = new() { Y = 380, Size = new(288, 298), Children = [badge = new(badgeGrid.ChosenId, isLarge: true)] },
                    badgeGrid,
                    CreateLabel(team is null ? "Name: choose once" : "Name: cannot be changed", 960),
                    nameField = new("What is it called?")
                    {
                        Y = 1028, Size = new(852, 92), MaxLength = TeamRules.GuildNameLimit, Text = team?.Name ?? "", Interactable = team is null,
                    },
                    CreateLabel("About us", 1110),
                    descriptionField = new("What is your team like?")
                    {
                        Y = 1204, Size = new(852, 142), MaxLength = TeamRules.MaxDescriptionLength, IsMultiline = true, AcceptsLineBreaks = false,
                        Padding = new(36, 23), Text = team?.Description ?? "",
                    },
                    new Label("Open from level", Look.Text with { Size = 40 })
                    {
                        Position = new(-220, 1354), Size = new(412, 60), Align = TextAlign.Left,
                    },
                    levelField = new("")
                    {
                        Position = new(230, 1354), Size = new(300, 88), Padding = new(112, 6), MaxLength = 2, Style = Look.Text with { Size = 50 },
                    },
                    minusButton = new("−", Look.Sky)
                    {
                        Position = new(82, 1354), Size = new(104, 100), FontSize = 110, OnClick = () => ChangeLevel(-1),
                    },
                    plusButton = new("+", Look.Sky)
                    {
                        Position = new(378, 1354), Size = new(104, 100), FontSize = 110, OnClick = () => ChangeLevel(1),
                    },
                    new Label(team is not null ? ""
                        : $"{(hasNeighbours ? "Neighbours will soon come and join you." : "Others can find and join it.")}<br>"
                            + "Joining another team costs nothing.", Look.SecondaryText with { Size = 34 })
                    {
                        Y = 1454, Size = new(852, 96), Wraps = true,
                    },
                    payButton = new($"{(team is null ? "CREATE" : "SAVE")} {NumberLabel.GroupThousands(price)}", Look.Honey)
                    {
                        Y = team is null ? 1592 : 1540, Size = new(640, 164), Icon = "icons/coin-on-white", OnClick = Submit,
                    },
                ],
            },
        ];
        badgeGrid.Changed += () =>
        {
            badge.Id = badgeGrid.ChosenId;
            badgeBox.Appear();
            Refresh();
        };
        nameField.Changed += Refresh;
        descriptionField.Changed += Refresh;
        levelField.EditEnded += () =>
        {
            requiredLevel = int.TryParse(levelField.Text, NumberStyles.None, CultureInfo.InvariantCulture, out var typed) ? typed : 0;
            ChangeLevel(0);
        };
        if (team is null) InitialFocus = nameField;
        Refresh();
    }

    string TrimmedName => nameField.Text.Trim();

    bool IsNewOrChanged =>
        team is null || badgeGrid.ChosenId != team.BadgeId || descriptionField.Text.Trim() != team.Description
            || requiredLevel != Math.Max(team.RequiredLevel, TeamRules.LevelToShowGuild);

    /// <summary>The player's own level, unless the team already requires more.</summary>
    int MaxLevel => Math.Max(TeamRules.LevelToShowGuild,
        Math.Min(TeamRules.MaxLevelRequired, Math.Max(SocialAccountData.UserLevel, team?.RequiredLevel ?? 0)));

    void Refresh()
    {
        levelField.Text = $"{requiredLevel}";
        (minusButton.Interactable, plusButton.Interactable) = (requiredLevel > TeamRules.LevelToShowGuild, requiredLevel < MaxLevel);
        payButton.Interactable = TrimmedName.Length > 0 && IsNewOrChanged;
        // If coins are missing, the button stays enabled: a press shows a message about it.
        payButton.Colors = Stock.Coins.Count >= price ? Look.Honey : Look.Petal;
    }

    void ChangeLevel(int step)
    {
        requiredLevel = Math.Clamp(requiredLevel + step, TeamRules.LevelToShowGuild, MaxLevel);
        Refresh();
    }

    void Submit()
    {
        if (team is null && TrimmedName.Length < TeamRules.MinNameLength) ShowProblem($"A name needs at least {TeamRules.MinNameLength} letters");
        else if (team is null && !Cloud.TextClassifier.IsAllowedName(TrimmedName)) ShowProblem("A team cannot have this name");
        else if (Stock.Coins.Count < price) ShowProblem("You need more coins");
        else if (team is not null) SocialGuildManager.I.UpdateGuildInfo(team.Id, EditableFields);
        else SocialGuildManager.I.CreateGuild(EditableFields.Merge(new()
        {
            ["name"] = TrimmedName, ["isPublic"] = true, ["country"] = SocialAccountData.UserCountry,
        }));
    }

    Fields EditableFields => new()
    {
        ["description"] = descriptionField.Text.Trim(), ["badgeId"] = badgeGrid.ChosenId,
        ["levelRequire"] = requiredLevel.ToString(CultureInfo.InvariantCulture),
    };

    static void ShowProblem(string message)
    {
        Sounds.I.Play("ui_decline");
        Toast.Show(message, 1400);
    }

    static Label CreateLabel(string text, float y) =>
        new(text, Look.Text with { Size = 31, Top = "#2A6B50" }) { Position = new(0, y), Size = new(832, 44), Align = TextAlign.Left };
}
