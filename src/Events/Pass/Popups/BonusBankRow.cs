using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>The bank at the end of the road.</summary>
sealed class BonusBankRow : RoadRow
{
    readonly Image roadBelow, chest, padlock;
    readonly Label text;
    readonly Row claimRow;
    readonly ProgressBar bar;
    readonly PushButton claim;

    public BonusBankRow(MissionPassPopup popup) : base(popup)
    {
        Height = 2 * Length;
        Children =
        [
            roadBelow = new("pass/road-left") { Y = 1.5f * Length + 1, Height = Length + 2 },
            new Box
            {
                Y = Length, Size = new(1000, 296),
                Children =
                [
                    new SoftShadow(),
                    new Skin("kit/cell-berry"),
                    chest = new("icons/coins-chest") { Anchor = Anchor.Left, Position = new(168, -10), Size = new(258, 226) },
                    padlock = new("icons/lock") { Anchor = Anchor.Left, Position = new(270, 66), Size = new(96, 96) },
                    new Label(popup.ShownState.Plan.Data.BonusBankName, Look.Title(Look.Berry, 66) with { Top = "#FFF3B0", Bottom = "#FFC23C" })
                    {
                        Position = new(150, 62),
                    },
                    text = new("", Look.LightText with { Size = 36 }) { Position = new(150, 132), Size = new(620, 100), Wraps = true },
                    claimRow = new()
                    {
                        Position = new(150, 212), Gap = 26,
                        Children =
                        [
                            bar = new(Look.Honey) { Size = new(390, 62) },
                            claim = new("CLAIM", Look.Leaf) { Size = new(212, 98), OnClick = Claim },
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
        text.Y = claimRow.Active ? 126 : 172;
        var texts = state.Plan.Data;
        text.Text = state.Plan.Format(!state.IsActivePass ? texts.TextActiveToGetBonusBank
            : claimRow.Active ? texts.TextBonusBankMission : texts.TextBonusBankBenefit);
        var (level, size) = (state.Progress.BonusBankLevel, state.Plan.Bank.Steps);
        (bar.Progress, bar.Text) = ((float)level / size, $"{level}/{size}");
        claim.Interactable = state.IsBankFull;
    }

    void Claim() => Rewards.Claim(() =>
    {
        if (Popup.ClaimBank() is not { Length: > 0 } rewards) return;
        Rewards.Show(chest, rewards);
        Refresh();
    });
}
