using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>The part of a screen that stays visible while earned rewards fly to it, such as the coin counter.</summary>
public sealed class RewardTargetCanvas : Canvas
{
    public RewardTargetCanvas() : base("gift targets") => (Anchor, Size) = (Anchor.Fill, default);
}
