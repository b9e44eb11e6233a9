using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Background of a popup: the scene behind the popup, blurred and tinted. Blocks input to everything below.</summary>
public class BlurredBackground : Control
{
    /// <summary>How much larger than the canvas the picture is, so that its blurred edges are not visible.</summary>
    static readonly Vector2 overhang = new(16, 16);

    /// <summary>Larger than any window, in canvas units. The window may show more than the canvas.</summary>
    static readonly Vector2 blockedSize = new(20_000, 20_000);

    readonly Image image;

    public BlurredBackground() : base("veil")
    {
        Anchor = Anchor.Fill;
        Children =
        [
            new Box { Anchor = Anchor.Center, Size = blockedSize, CatchesPointer = true },
            image = new Image("scenes/garden") { Anchor = Anchor.Fill, Size = overhang, IsOpaque = true },
        ];
    }

    /// <summary>The place to show; null for the one that is visible behind the popup.</summary>
    public Place? SourcePlace { get; init; }

    /// <summary>Shows the currently visible place, unless <see cref="SourcePlace"/> is set.</summary>
    public void UpdatePlace() => image.Picture = (SourcePlace ?? Places.I.Visible).PopUpBackground;

    protected override void OnCreate() => UpdatePlace();
}
