using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>Lets the player choose between this device's garden and that of the account being entered. The one with the higher level is
/// preselected.</summary>
public sealed class SocialPopUpSwitchAccount : SocialPopUp
{
    readonly GardenSnapshot local, saved;
    readonly Cell localCell, savedCell;
    readonly Box check;
    readonly PushButton keep;
    bool isThisChosen;

    public SocialPopUpSwitchAccount(GardenSnapshot local, GardenSnapshot saved)
    {
        (this.local, this.saved) = (local, saved);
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
                    localCell = CreateCell("This garden", local, "account/garden-young", -219, () => Choose(true)),
                    savedCell = CreateCell("Saved garden", saved, "account/garden-grown", 219, () => Choose(false)),
                    check = new Image("kit/portrait-honey")
                    {
                        Y = 508, Size = new(84, 84), Children = [new Image("icons/check") { Anchor = Anchor.Center, Size = new(58, 58) }],
                    },
                    keep = new("", Look.Honey) { Y = 1352, Size = new(570, 170), OnClick = Keep },
                    new Label("The other garden will be gone", Look.Text with { Size = 36, Top = Look.Petal.Deep }) { Y = 1490 },
                ],
            },
        ];
        Choose(local.Level >= saved.Level);
    }

    /// <summary>Whether the player keeps this device's garden; null if they have cancelled.</summary>
    public bool? KeepsThis { get; private set; }

    void Choose(bool isThis)
    {
        this.isThisChosen = isThis;
        (localCell.Kind, savedCell.Kind) = isThis ? (CellKind.Highlighted, CellKind.Default) : (CellKind.Default, CellKind.Highlighted);
        check.X = isThis ? -40 : 398;
        keep.Text = $"Keep level {(isThis ? local : saved).Level + 1}";
    }

    void Keep()
    {
        KeepsThis = isThisChosen;
        OnClickYes();
    }

    static Cell CreateCell(string name, GardenSnapshot garden, string picture, float x, Action choose) => new()
    {
        Position = new(x, 856), Size = new(420, 740), OnClick = choose,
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
