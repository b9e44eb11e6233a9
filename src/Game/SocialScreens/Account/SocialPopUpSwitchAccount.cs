using Trillium.Engine;
using Trillium.Kit;
using Trillium.Sync;

namespace Trillium.SocialScreens;

/// <summary>Lets the player choose between two gardens (saved progress): this device's and that of the account being entered.</summary>
public sealed class SocialPopUpSwitchAccount : SocialPopUp
{
    /// <summary>Height of a line that tells what the player loses.</summary>
    const int LossHeight = 54;

    readonly GardenSnapshot localGarden, savedGarden;
    readonly Cell localCell, savedCell;
    readonly Box checkMark;
    readonly PushButton keepButton;
    bool isLocalChosen;

    /// <param name="lostTeam">The team that this device leaves; null for none.</param>
    public SocialPopUpSwitchAccount(GardenSnapshot localGarden, GardenSnapshot savedGarden, LostTeam? lostTeam)
    {
        (this.localGarden, this.savedGarden) = (localGarden, savedGarden);
        string[] losses =
        [
            "The other garden will be gone",
            .. lostTeam is null ? [] : new[] { lostTeam.Text },
            .. lostTeam is { IsDeleted: true } ? new[] { "The team and its chat will be gone, too" } : [],
        ];
        Name = "SwitchAccount";
        Children =
        [
            Panel = new Panel("Two Gardens", Look.Sky)
            {
                Y = 935, Size = new(996, 1516 + losses.Length * LossHeight), OnClose = OnClickClose,
                Children =
                [
                    new Label("This account<br>already has a garden.", Look.Text with { Size = 46, Weight = FontWeight.ExtraBold })
                    {
                        Y = 322, Size = new(800, 130), Wraps = true,
                    },
                    new Label("Which one do you want to keep?", Look.SecondaryText with { Size = 36 }) { Y = 418 },
                    localCell = CreateCell("This garden", localGarden, savedGarden, -219, () => Choose(true)),
                    savedCell = CreateCell("Saved garden", savedGarden, localGarden, 219, () => Choose(false)),
                    checkMark = new Image("kit/portrait-honey")
                    {
                        Y = 508, Size = new(84, 84), Children = [new Image("icons/check") { Anchor = Anchor.Center, Size = new(58, 58) }],
                    },
                    keepButton = new("", Look.Honey) { Y = 1272, Size = new(570, 170), OnClick = ConfirmChoice },
                    .. losses.Select((text, i) => new Label(text, Look.Text with { Size = 36, Top = Look.Petal.Deep })
                    {
                        Y = 1410 + i * LossHeight, Size = new(800, LossHeight), ShrinksToFit = true, IsPlainText = true,
                    }),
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
        keepButton.Text = $"Keep level {NumberLabel.GroupThousands((isLocal ? localGarden : savedGarden).Level + 1)}";
    }

    void ConfirmChoice()
    {
        KeepsLocalGarden = isLocalChosen;
        OnClickYes();
    }

    static Cell CreateCell(string name, GardenSnapshot garden, GardenSnapshot other, float x, Action onChosen) => new()
    {
        Position = new(x, 816), Size = new(420, 660), OnClick = onChosen,
        Children =
        [
            new Box
            {
                Y = 190, Size = new(380, 320),
                Children = [new Icon(garden.Level < other.Level ? "account/garden-young" : "account/garden-grown")],
            },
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
