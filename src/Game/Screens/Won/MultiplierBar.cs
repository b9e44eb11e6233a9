using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>The bar with the multipliers of <see cref="StarMultipliers"/>.</summary>
public sealed class MultiplierBar : Image
{
    /// <summary>Distances of the labels from the left end of the bar.</summary>
    static readonly float[] labelPositions = [38, 114, 202, 310, 418, 506, 582];

    public MultiplierBar() : base("kit/multiplier-bar")
    {
        foreach (var x in labelPositions.Select(position => position - StarMultipliers.HalfWidth))
        {
            var multiplier = StarMultipliers.GetMultiplier(x);
            Add(new Label($"x{multiplier}", Look.OutlinedText with { Size = multiplier * 6 + 20 }) { X = x, Y = 46 });
        }
    }
}
