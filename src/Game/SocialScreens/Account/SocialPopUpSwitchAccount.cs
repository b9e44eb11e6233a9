using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>Lets the player choose between two gardens (saved progress): this device's and that of the account being entered.</summary>
public sealed class SocialPopUpSwitchAccount : SocialPopUp
{
    readonly GardenSnapshot localGarden, savedGarden;
    readonly Cell localCell, savedCell;
    readonly Box checkMark;
    readonly PushButton keepButton;
    bool isLocalChosen;

    public SocialPopUpSwitchAccount(GardenSnapshot localGarden, GardenSnapshot savedGarden)
    {
        (this.localGarden, this.savedGarden) = (localGarden, savedGarden);
        Name = "SwitchAccount";
        Children =
        [
            Panel = new Panel("Two Gardens", Look.Sky)
            {
                Y = 935, Size = new(996, 1650), OnClose = OnClickClose,
                Children =
                [
                    new Label("This account<br>already has a garden.", Look.Text with { Size = 46, Weight = FontWeight.ExtraBold })
                    {
                        Y = 322, Size = new(800, 130), Wraps = true,
                    },
                    new Label("Which one do you want to keep?", Look.SecondaryText with { Size = 36 }) { Y = 418 },
                    localCell = CreateCell("This garden", localGarden, "account/garden-young", -219, () => Choose(true)),
                    savedCell = CreateCell("Saved garden", savedGarden, "account/garden-grown", 219, () => Choose(false)),
                    checkMark = new Image("kit/portrait-honey")
                    {
                        Y = 508, Size = new(84, 84), Children = [new Image("icons/check") { Anchor = Anchor.Center, Size = new(58, 58) }],
                    },
                    keepButton = new("", Look.Honey) { Y = 1352, Size = new(570, 170), OnClick = ConfirmChoice },
                    new Label("The other garden will be gone", Look.Text with { Size = 36, Top = Look.Petal.Deep }) { Y = 1490 },
                ],
            },
        ];
        Choose(localGarden.Level >= savedGarden.Level);
    }

    /// <summary>Whether the player keeps this device's garden; null if they have cancelled.</summary>
    public bool? KeepsLocalGarden { get; private set; }

    void Choose(bool isLocal)
    {
        this.isLocalChosen = isLocal;
        (localCell.Kind, savedCell.Kind) = isLocal ? (CellKind.Highlighted, CellKind.Default) : (CellKind.Default, CellKind.Highlighted);
        checkMark.X = isLocal ? -40 : 398;
        keepButton.Text = $"Keep level {(isLocal ? localGarden : savedGarden).Level + 1}";
    }

    void ConfirmChoice()
    {
        KeepsLocalGarden = isLocalChosen;
        OnClickYes();
    }

    static Cell CreateCell(string name, GardenSnapshot garden, string picture, float x, Action onChosen) => new()
    {
        Position = new(x, 856), Size = new(420, 740), OnClick = onChosen,
        Children =
        [
            new Box { Y = 190, Size = new(380, 320), Children = [new Icon(picture)] },
            new Label(name, Look.SecondaryText with { Size = 36 }) { Y = 402 },
            new Label($"Level {NumberLabel.GroupThousands(garden.Level + 1)}", Look.Text with { Size = 60, Weight = FontWeight.ExtraBold })
            {
                Y = 472,
            },
            new Row
            {
                Y = 570, Gap = 20,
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
