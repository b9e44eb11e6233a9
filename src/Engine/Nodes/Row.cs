using System.Numerics;

namespace Trillium.Engine;

/// <summary>Sets its children side by side, skipping those switched off, and takes their common size.</summary>
public class Row(string name = "") : LayoutBox(name)
{
    public float Gap { get; set; }

    /// <summary>How close its children move together where there is no room for <see cref="Gap"/>, before it <see cref="Shrinks"/>.</summary>
    public float? LeastGap { get; init; }

    /// <summary>Whether they stand below each other instead.</summary>
    public bool Upright { get; init; }

    /// <summary>Keeps its own size and spreads its children over it, with the same gap between them, before the first and after the last.</summary>
    public bool Spreads { get; init; }

    /// <summary>Whether it is drawn smaller where it is longer than what it stands on.</summary>
    public bool Shrinks { get; init; }

    public override void Arrange()
    {
        var (length, breadth, count) = (0f, 0f, 0);
        foreach (var child in ChildList)
        {
            if (child is not Box { Active: true } box) continue;
            var size = box.Area.Size * Vector2.Abs(box.Scale);
            length += Upright ? size.Y : size.X;
            count++;
            breadth = Math.Max(breadth, Upright ? size.X : size.Y);
        }
        var room = Above<Visual>() is Box { Area.Size: var outer } ? Upright ? outer.Y : outer.X : float.PositiveInfinity;
        var gap = Spreads ? ((Upright ? Size.Y : Size.X) - length) / (count + 1) : Gap;
        if (LeastGap is { } least && count > 1) gap = Math.Clamp((room - length) / (count - 1), Math.Min(least, gap), gap);
        length += gap * Math.Max(0, count - 1);
        if (!Spreads) Size = Upright ? new(breadth, length) : new(length, breadth);

        if (Shrinks) Zoom = Math.Min(1, room / Math.Max(1, length));

        var at = -length / 2;
        foreach (var child in ChildList)
        {
            if (child is not Box { Active: true } box) continue;
            var size = box.Area.Size * Vector2.Abs(box.Scale);
            box.Anchor = Anchor.Center;
            box.Position = Upright
                ? new((box.Pivot.X - 0.5f) * size.X, at + box.Pivot.Y * size.Y)
                : new(at + box.Pivot.X * size.X, (box.Pivot.Y - 0.5f) * size.Y);
            at += (Upright ? size.Y : size.X) + gap;
        }
    }
}
