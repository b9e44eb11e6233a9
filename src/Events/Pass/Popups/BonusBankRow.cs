using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Row at the end of the road with the bonus bank, a chest that owners of the pass fill with further steps.</summary>
sealed class BonusBankRow : RoadRow
{
    readonly Image roadBelow, chest, padlock;
    readonly Label explanation;
    readonly Row claimRow;
    readonly ProgressBar progressBar;
    readonly PushButton claimButton;

    public BonusBankRow(MissionPassPopup popup) : base(popup)
    {
        Height = 2 * RowHeight;
        Children =
        [
            roadBelow = new("pass/road-left") { Y = 1.5f * RowHeight + 1, Height = RowHeight + 2 },
            new Box
            {
                Y = RowHeight, Size = new(1000, 296),
                Children =
                [
                    new SoftShadow(),
                    new Skin("kit/cell-berry"),
                    chest = new("icons/coins-chest") { Anchor = Anchor.Left, Position = new(168, -10), Size = new(258, 226) },
                    padlock = new("icons/lock") { Anchor = Anchor.Left, Position = new(270, 66), Size = new(96, 96) },
                    new Label(popup.ShownState.Plan.Data.BonusBankName, Look.Title(Look.Berry, 66) with { Top = "#FFF3B0", Bottom = "#FFC23C" })
                    {
                        Position = new(150, 62), Size = new(620, 88), ShrinksToFit = true,
                    },
                    explanation = new("", Look.LightText with { Size = 36 }) { Position = new(150, 132), Size = new(620, 100), Wraps = true },
                    claimRow = new()
                    {
                        Position = new(150, 212), Gap = 26,
                        Children =
                        [
                            progressBar = new(Look.Honey) { Size = new(390, 62) },
                            claimButton = new("CLAIM", Look.Leaf) { Size = new(212, 98), OnClick = Claim },
                        ],
                    },
                ],
            },
        ];
    }

    protected override void Show(int index)
    {
        base.Show(index);
        roadBelow.Picture = GetRoadPicture(index + 1);
        Refresh();
    }

    public override void Refresh()
    {
        var state = Popup.ShownState;
        padlock.Active = !state.IsActivePass;
        claimRow.Active = state is { IsActivePass: true, Position.IsComplete: true };
        explanation.Y = claimRow.Active ? 126 : 172;
        var texts = state.Plan.Data;
        explanation.Text = state.Plan.Format(!state.IsActivePass ? texts.TextActiveToGetBonusBank
            : claimRow.Active ? texts.TextBonusBankMission : texts.TextBonusBankBenefit);
        var (stepCount, requiredSteps) = (state.Progress.BonusBankLevel, state.Plan.Bank.RequiredSteps);
        (progressBar.Progress, progressBar.Text) = ((float)stepCount / requiredSteps, $"{stepCount}/{requiredSteps}");
        claimButton.Interactable = state.IsBankFull;
    }

    void Claim() => Rewards.Claim(() =>
    {
        if (Popup.ClaimBank() is not { Length: > 0 } rewards) return;
        Rewards.Show(chest, rewards);
        Refresh();
    });
}
