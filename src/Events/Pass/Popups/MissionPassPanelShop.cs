using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Events;

/// <summary>Sells the pass. Shows the total of the gifts that it unlocks.</summary>
public sealed class MissionPassPanelShop : PopUp
{
    /// <summary>With more rewards, the two rows are longer and everything in them is smaller.</summary>
    const int RewardsPerRow = 4;

    readonly MissionPassGameEvent pass;

    public MissionPassPanelShop(MissionPassGameEvent pass)
    {
        this.pass = pass;
        Name = "MissionPassShop";
        var state = pass.State;
        string?[] displayOrder = [.. state.Plan.Data.ItemIndexesInShop, Rewards.I.Coins.Code];
        var allRewards = RewardData.ToRewards(state.Plan.CheckPoints.SelectMany(point => point.Vip).Select(RewardData.From))
            .OrderBy(reward => Array.IndexOf(displayOrder, reward.Kind.Code) is >= 0 and var index ? index : displayOrder.Length).ToArray();
        var rowCount = allRewards.Length > RewardsPerRow ? 2 : 1;
        var reachedGiftCount = state.Plan.CheckPoints.Where((_, i) => state.GetState(new(i, IsVip: true)) == RewardState.Locked).Count();
        var reasonToBuy = reachedGiftCount > 0 ? $"Claim {reachedGiftCount} of its rewards right away!\n" : "";
        var duration = pass.EndsToday ? "The pass ends today!" : "It lasts until the road closes!";
        Children =
        [
            new Rays { Y = 640 },
            Panel = new Panel(state.Plan.Data.RewardPassName, Look.Berry)
            {
                Y = 980, Size = new(940, 1470), OnClose = Close,
                Children =
                [
                    new Image("icons/mission-pass") { Y = 366, Size = new(310, 310), Children = [new Wobble { Strength = 0.25f }] },
                    new Label("All this is waiting along the road:", Look.Text with { Size = 42 }) { Y = 538 },
                    new Grid
                    {
                        Y = 746, CellSize = new(170, 160), Gap = new(14, 30), Rows = rowCount,
                        Zoom = MathF.Min(1, RewardsPerRow / MathF.Ceiling(allRewards.Length / (float)rowCount)),
                        Children = [.. allRewards.Select(reward => new RewardView(reward) { Size = new(150, 150) })],
                    },
                    new Label(reasonToBuy + duration, Look.Text with { Size = 40 }) { Y = 1010 },
                    new BuyButton("MissionPass")
                    {
                        Y = 1178, Size = new(560, 186), ShowsTerms = true, GetTimeLeft = () => pass.TimeLeft, GrantExtras = pass.ActivatePass,
                        OnObtained = _ => Close(),
                    },
                ],
            },
        ];
    }

    public override void OnEnter(bool isAnimated)
    {
        Sounds.I.Play("open_shop");
        base.OnEnter(isAnimated);
        pass.CloseWithSeason(this);
    }
}
