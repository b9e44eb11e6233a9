using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Contains the targets of flying rewards on a full screen. Raised above the <see cref="GiftBackground"/> while rewards are shown.</summary>
public sealed class GiftTargets : Canvas
{
    public GiftTargets() : base("gift targets") => (Anchor, Size) = (Anchor.Fill, default);
}
