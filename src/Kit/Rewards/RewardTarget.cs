using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Makes its parent the target of flying rewards other than coins.</summary>
public sealed class RewardTarget : Node
{
    public Visual Visual => (Visual)Parent!;
}
