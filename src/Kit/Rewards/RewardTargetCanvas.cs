using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Contains the targets of flying rewards on a full screen. Raised above the <see cref="RewardBackground"/> while they fly.</summary>
public sealed class RewardTargetCanvas : Canvas
{
    public RewardTargetCanvas() : base("gift targets") => (Anchor, Size) = (Anchor.Fill, default);
}
