using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>The part of a screen to which earned rewards fly, such as the coin counter. While they fly, the <see cref="RewardBackground"/> hides the
/// rest of the screen.</summary>
public sealed class RewardTargetCanvas : Canvas
{
    public RewardTargetCanvas() : base("gift targets") => (Anchor, Size) = (Anchor.Fill, default);
}
