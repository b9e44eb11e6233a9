using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>The soft leaf-green shadow below whatever floats over a scene; it takes its parent's shape.</summary>
public sealed class SoftShadow : Skin
{
    /// <summary>The blur that the picture has around its shape.</summary>
    const float Blur = 40;

    public SoftShadow() : base("kit/soft-shadow")
    {
        Tint = Look.Leaf.Deep.WithAlpha(0.3f);
        Spread = 0;
    }

    /// <summary>How far it reaches beyond the parent's edge.</summary>
    public float Spread { init => Size = new(2 * (Blur + value), 2 * (Blur + value)); }

    /// <summary>How far it lies below the parent.</summary>
    public float Drop { init => Y = value; }
}
