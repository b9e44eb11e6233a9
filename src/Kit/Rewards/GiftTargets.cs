using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>What gifts fly to on a full screen. While they are shown it stands out before their <see cref="GiftGround"/>.</summary>
public sealed class GiftTargets : Canvas
{
    public GiftTargets() : base("gift targets") => (Anchor, Size) = (Anchor.Fill, default);
}
