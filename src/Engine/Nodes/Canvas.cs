using System.Numerics;

namespace Trillium.Engine;

/// <summary>A sheet of 1080 x 1920 units on which its tree is drawn.
/// Whether it shows, and whether it listens, is apart from whether its nodes live.</summary>
public class Canvas : Box
{
    /// <summary>Nobody waits longer than this for a slow machine.</summary>
    const double LongestWait = 1;

    bool isMade;
    double? firstDrawn;

    public static readonly Vector2 DesignSize = new(1080, 1920);

    public Canvas(string name = "") : base(name)
    {
        Anchor = Anchor.TopLeft;
        Pivot = default;
        Size = DesignSize;
    }

    public bool Visible { get; set; } = true;

    public bool TakesInput { get; set; } = true;

    /// <summary>Its height among all canvases; unset, it lies where it stands in the tree of the canvas around it.</summary>
    public int? Layer
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            Game.TreeChanged();
        }
    }

    /// <summary>Draws whoever has an <see cref="Visual.Order"/> by it instead of by the tree; equal orders keep the tree's order.</summary>
    public bool Sorted { get; init; }

    /// <summary>Whether it stays unseen until all its pictures and letters are made: a card must not appear in pieces.</summary>
    public bool AppearsWhole { get; init; }

    /// <summary>Whether it and all canvases around it show.</summary>
    public bool IsShown => Visible && IsActive && (Above<Canvas>()?.IsShown ?? true);

    /// <summary>Whether it and all canvases around it show and listen.</summary>
    public bool IsListening => TakesInput && Visible && IsActive && (Above<Canvas>()?.IsListening ?? true);

    /// <summary>Whether it was seen already, or has waited long enough.</summary>
    internal bool WasSeen
    {
        get => !AppearsWhole || isMade || Game.Clock.Real - (firstDrawn ??= Game.Clock.Real) > LongestWait;
        set => isMade = value;
    }

    /// <summary>It is not seen just now. What it was made of may be gone when it comes back.</summary>
    internal void ForgetSeen() => (isMade, firstDrawn) = (false, null);
}
