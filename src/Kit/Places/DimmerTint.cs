using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>In what light a place lies while only what a lesson teaches stands out. It multiplies the place's colours, so it is of their kind:
/// green light turns a peach sky olive.</summary>
public sealed record DuskLight(Color Above, Color Below)
{
    public static readonly DuskLight Leaf = new("#CFE4EE", "#98CDB4");
    public static readonly DuskLight Berry = new("#C2CDF2", "#A9ABE0");
    public static readonly DuskLight Rose = new("#D2C0E8", "#C29CCB");
    public static readonly DuskLight Sea = new("#BED2F0", "#B8C9EC");
}
