using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>Shows rewards side by side, smaller if there are too many for its width.</summary>
public sealed class RewardRow : Box
{
    public RewardRow(IEnumerable<Reward> rewards, float itemSize, float gap) => Children =
    [
        new Row
        {
            Anchor = Anchor.Center, Gap = gap, ShrinksToFit = true,
            Children = [.. rewards.Select(reward => new RewardView(reward) { Size = new(itemSize, itemSize) })],
        },
    ];
}
