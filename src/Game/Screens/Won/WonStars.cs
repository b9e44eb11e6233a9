using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>The three stars above the summary of a won level, which appear one after the other.</summary>
public sealed class WonStars : Box
{
    const float FirstDelay = 0.25f, Interval = 0.15f;

    readonly Image[] stars =
    [
        new("kit/star-large") { X = -208, Y = 24, Size = new(220, 220), Rotation = -13 },
        new("kit/star-large") { X = 208, Y = 24, Size = new(220, 220), Rotation = 13 },
        new("kit/star-large") { Size = new(296, 296) },
    ];

    public WonStars() => Children = stars;

    public void Show()
    {
        for (var i = 0; i < stars.Length; i++) stars[i].Appear(FirstDelay + Interval * i, 0.4f);
    }
}
