using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;
using Trillium.Sync;

namespace Trillium.SocialScreens;

/// <summary>Lets the player choose between two gardens (saved progress): this device's and that of the account being entered.</summary>
public sealed class SocialPopUpSwitchAccount : SocialPopUp
{
    readonly GardenSnapshot localGarden, savedGarden;
    readonly Cell localCell, savedCell;
    readonly Box checkMark;
    readonly PushButton keepButton;
    bool? isLocalChosen;

    public SocialPopUpSwitchAccount(GardenSnapshot localGarden, GardenSnapshot savedGarden, AccountChange change)
    {
        (this.localGarden, this.savedGarden) = (localGarden, savedGarden);
        var warning = new Label($"The other garden will be gone on all devices\n{change.LinkWarning}".TrimEnd(),
            Look.Text with { Size = 36, Top = Look.Petal.Deep })
        {
            Y = 1384, Pivot = new(0.5f, 0), Width = 860, Wraps = true, AutoSize = true, IsPlainText = true,
        };
        Name = "SwitchAccount";
        Children =
        [
            Panel = new Panel("Two Gardens", Look.Sky)
            {
                Y = 935, Size = new(996, 1516 + warning.Layout.Size.Y), OnClose = OnClickClose,
                Children =
                [
                    new Label("This account<br>already has a garden", Look.Text with { Size = 46, Weight = FontWeight.ExtraBold })
                    {
                        Y = 322, Size = new(800, 130), Wraps = true,
                    },
                    new Label("Which one do you want to keep?", Look.SecondaryText with { Size = 36 }) { Y = 418 },
                    localCell = CreateCell("On this device", SocialAccountData.UserName, localGarden, savedGarden, -219, () => Choose(true)),
                    savedCell = CreateCell("In the account", change.Name, savedGarden, localGarden, 219, () => Choose(false)),
                    checkMark = new Image("kit/portrait-honey")
                    {
                        Y = 508, Size = new(84, 84), Active = false,
                        Children = [new Image("icons/check") { Anchor = Anchor.Center, Size = new(58, 58) }],
                    },
                    keepButton = new("KEEP", Look.Honey) { Y = 1272, Size = new(570, 170), Interactable = false, OnClick = ConfirmChoice },
                    warning,
                ],
            },
        ];
    }

    /// <summary>Whether the player keeps this device's garden; null if they have cancelled.</summary>
    public bool? KeepsLocalGarden { get; private set; }

    void Choose(bool isLocal)
    {
        isLocalChosen = isLocal;
        (localCell.Kind, savedCell.Kind) = isLocal ? (CellKind.Highlighted, CellKind.Default) : (CellKind.Default, CellKind.Highlighted);
        (checkMark.Active, checkMark.X) = (true, isLocal ? -40 : 398);
        keepButton.Interactable = true;
        keepButton.Text = $"Keep level {NumberLabel.GroupThousands((isLocal ? localGarden : savedGarden).Level + 1)}";
    }

    void ConfirmChoice()
    {
        KeepsLocalGarden = isLocalChosen;
        OnClickYes();
    }

    /// <param name="owner">The player's name; empty if unknown.</param>
    static Cell CreateCell(string place, string owner, GardenSnapshot garden, GardenSnapshot other, float x, Action onChosen) => new()
    {
        Position = new(x, 816), Size = new(420, 660), OnClick = onChosen,
        Children =
        [
            new Box
            {
                Y = 190, Size = new(380, 320),
                Children = [new Icon(garden.Level < other.Level ? "account/garden-young" : "account/garden-grown")],
            },
            new Label(owner.Length > 0 ? $"{ProfanityFilter.ReplaceAll(owner)}'s garden" : "",
                Look.Text with { Size = 36, Weight = FontWeight.ExtraBold })
            {
                Y = 382, Size = new(370, 50), ShrinksToFit = true, IsPlainText = true,
            },
            new Label(place, Look.SecondaryText with { Size = 34 }) { Y = 428 },
            new Label($"Level {NumberLabel.GroupThousands(garden.Level + 1)}", Look.Text with { Size = 60, Weight = FontWeight.ExtraBold })
            {
                Y = 496,
            },
            new Row
            {
                Y = 582, Gap = 20,
                Children =
                [
                    new Image("kit/coin") { Size = new(62, 62) },
                    new Label(NumberLabel.GroupThousands(garden.Coins), Look.Text with { Size = 46, Weight = FontWeight.ExtraBold })
                    {
                        AutoSize = true,
                    },
                ],
            },
        ],
    };
}
