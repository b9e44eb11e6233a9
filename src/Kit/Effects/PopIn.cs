using Trillium.Engine;

namespace Trillium.Kit;

public static class PopIn
{
    /// <summary>Lets a thing appear: it swells from small a little beyond its size and settles.</summary>
    public static Tween Appear(this Visual visual, float delay = 0, float seconds = 0.3f)
    {
        var scale = visual.Scale;
        visual.Scale = default;
        return visual.ScaleTo(scale, seconds).With(Ease.OutBack).After(delay);
    }
}
