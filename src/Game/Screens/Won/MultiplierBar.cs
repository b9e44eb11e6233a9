using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>The bands of <see cref="StarBands"/> with their figures.</summary>
public sealed class MultiplierBar : Image
{
    static readonly (float X, int Times)[] figures = [(38, 2), (114, 3), (202, 4), (310, 5), (418, 4), (506, 3), (582, 2)];

    public MultiplierBar() : base("kit/multiplier-bar")
    {
        foreach (var (x, times) in figures)
            Add(new Label($"x{times}", Look.Mark with { Size = times * 6 + 20 }) { X = x - StarBands.HalfWidth, Y = 46 });
    }
}
