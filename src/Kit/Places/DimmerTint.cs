using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Upper and lower colour of a gradient that darkens a background scene, for example during a tutorial. The gradient is multiplied with the
/// scene.</summary>
public sealed record DimmerTint(Color Top, Color Bottom)
{
    public static readonly DimmerTint Leaf = new("#CFE4EE", "#98CDB4");
    public static readonly DimmerTint Berry = new("#C2CDF2", "#A9ABE0");
    public static readonly DimmerTint Rose = new("#D2C0E8", "#C29CCB");
    public static readonly DimmerTint Sea = new("#BED2F0", "#B8C9EC");
}
