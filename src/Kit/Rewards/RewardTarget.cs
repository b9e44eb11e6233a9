using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Makes what it stands on the place into which boosters and the like fly when they are given.</summary>
public sealed class RewardTarget : Node
{
    public Visual Place => (Visual)Parent!;
}
