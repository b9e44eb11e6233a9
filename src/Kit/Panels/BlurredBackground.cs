using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Background of a popup: the visible place, blurred and darkened so that it does not distract. Blocks input to everything below.</summary>
public class BlurredBackground : Control
{
    /// <summary>Extends beyond the canvas, because its edges are blurred, too.</summary>
    static readonly Vector2 overhang = new(60, 107);

    readonly Image image;

    public BlurredBackground() : base("veil")
    {
        Anchor = Anchor.Fill;
        Children = [image = new Image("scenes/garden") { Anchor = Anchor.Fill, Size = overhang, IsOpaque = true }];
    }

    /// <summary>The place to show; null for the one that is visible when it is created.</summary>
    public Place? SourcePlace { get; init; }

    /// <summary>Shows the place that is visible now.</summary>
    public void UpdatePlace() => image.Picture = (SourcePlace ?? Places.I.Visible).PopUpBackground;

    protected override void OnCreate() => UpdatePlace();
}
