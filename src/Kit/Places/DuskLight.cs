using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>In what light a place lies while only what a lesson teaches stands out. It multiplies the place's colours, so it is of their kind:
/// green light turns a peach sky olive.</summary>
public sealed record DuskLight(Color Above, Color Below)
{
    public static readonly DuskLight Leaf = new("#86B9D6", "#4E9A84");
    public static readonly DuskLight Berry = new("#8FA6E6", "#6B6FC4");
    public static readonly DuskLight Rose = new("#A88AD0", "#8F5C9C");
    public static readonly DuskLight Sea = new("#86ACE2", "#7A9AD8");
}
