using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Marks its parent as the place to which earned rewards fly. Coins fly to the <see cref="CoinCounter"/> instead.</summary>
public sealed class RewardTarget : Node
{
    public Visual Visual => (Visual)Parent!;
}
