using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Upper and lower colour of a gradient that darkens a background scene, for example during a tutorial. The gradient is multiplied with the
/// scene.</summary>
public sealed record DimmerTint(Color Top, Color Bottom)
{
    public static readonly DimmerTint Leaf = new("#CFE4EE", "#98CDB4");
    public static readonly DimmerTint Berry = new("#E6D4E4", "#C2B4E4");
    public static readonly DimmerTint Rose = new("#E4CDD6", "#D0A4B4");
    public static readonly DimmerTint Sea = new("#C9DBF1", "#BBCDEE");
    public static readonly DimmerTint Frost = new("#CFE6FA", "#BBD2F4");
}
