using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>The bar with the multipliers of <see cref="StarMultipliers"/>.</summary>
public sealed class MultiplierBar : Image
{
    static readonly (float X, int Multiplier)[] labels = [(38, 2), (114, 3), (202, 4), (310, 5), (418, 4), (506, 3), (582, 2)];

    public MultiplierBar() : base("kit/multiplier-bar")
    {
        foreach (var (x, multiplier) in labels)
            Add(new Label($"x{multiplier}", Look.OutlinedText with { Size = multiplier * 6 + 20 }) { X = x - StarMultipliers.HalfWidth, Y = 46 });
    }
}
