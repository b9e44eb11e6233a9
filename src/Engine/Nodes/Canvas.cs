using System.Numerics;

namespace Trillium.Engine;

/// <summary>An area on which its children are drawn. It can be hidden while its nodes remain active.</summary>
public class Canvas : Box
{
    /// <summary>The longest time for which <see cref="AppearsWhole"/> keeps a canvas hidden, in seconds.</summary>
    const double MaxWaitSeconds = 1;

    bool isReady;
    double? waitStart;

    public static readonly Vector2 DesignSize = new(1080, 1920);

    public Canvas(string name = "") : base(name)
    {
        Anchor = Anchor.TopLeft;
        Pivot = default;
        Size = DesignSize;
    }

    public bool Visible { get; set; } = true;

    public bool AcceptsInput { get; set; } = true;

    /// <summary>Canvases with a higher layer are drawn above others. If null, the canvas is drawn as a part of the canvas around it, or with layer 0
    /// if there is none.</summary>
    public int? Layer
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            Game.OnTreeChanged();
        }
    }

    /// <summary>Whether visuals that have an <see cref="Visual.Order"/> are sorted by it. Has no effect if the canvas is drawn as a part of another
    /// one.</summary>
    public bool IsSorted { get; init; }

    /// <summary>Whether it is enlarged until it covers the whole window. Its nodes receive no input.</summary>
    public bool FillsWindow { get; init; }

    /// <summary>Whether it stays hidden until its pictures and letters are ready, at most for <see cref="MaxWaitSeconds"/>.</summary>
    public bool AppearsWhole { get; init; }

    /// <summary>Whether it and all canvases around it are visible.</summary>
    public bool IsShown => Visible && IsActive && (FindParent<Canvas>()?.IsShown ?? true);

    /// <summary>Whether it and all canvases around it are visible and accept input.</summary>
    public bool IsInteractive => AcceptsInput && Visible && IsActive && (FindParent<Canvas>()?.IsInteractive ?? true);

    /// <summary>False while it has to wait for its textures. The first read starts the time limit.</summary>
    internal bool CanAppear
    {
        get => !AppearsWhole || isReady || Game.Clock.Real - (waitStart ??= Game.Clock.Real) > MaxWaitSeconds;
        set => isReady = value;
    }

    /// <summary>Makes it wait for its textures again: they may be deleted while it is hidden.</summary>
    internal void ResetAppearance() => (isReady, waitStart) = (false, null);
}
