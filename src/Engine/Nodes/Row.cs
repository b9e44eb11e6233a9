using System.Numerics;

namespace Trillium.Engine;

/// <summary>Arranges its active children in a row or a column.</summary>
public class Row(string name = "") : LayoutBox(name)
{
    public float Gap { get; set; }

    /// <summary>The gap can shrink to this value if the row would be longer than its parent. Null if it cannot shrink.</summary>
    public float? MinGap { get; init; }

    /// <summary>Whether the children are arranged from top to bottom, and not from left to right.</summary>
    public bool IsVertical { get; init; }

    /// <summary>Whether it keeps its size and distributes the children evenly.</summary>
    public bool DistributesEvenly { get; init; }

    /// <summary>Whether it is scaled down if it is longer than its parent.</summary>
    public bool ShrinksToFit { get; init; }

    public override void Arrange()
    {
        var (length, breadth, count) = (0f, 0f, 0);
        foreach (var child in ChildList)
        {
            if (child is not Box { Active: true } box) continue;
            var size = box.Area.Size * Vector2.Abs(box.Scale);
            length += IsVertical ? size.Y : size.X;
            count++;
            breadth = Math.Max(breadth, IsVertical ? size.X : size.Y);
        }
        var available = FindParent<Visual>() is Box { Area.Size: var parentSize } ? IsVertical ? parentSize.Y : parentSize.X : float.PositiveInfinity;
        var gap = DistributesEvenly ? ((IsVertical ? Size.Y : Size.X) - length) / (count + 1) : Gap;
        if (MinGap is { } minGap && count > 1) gap = Math.Clamp((available - length) / (count - 1), Math.Min(minGap, gap), gap);
        length += gap * Math.Max(0, count - 1);
        if (!DistributesEvenly) Size = IsVertical ? new(breadth, length) : new(length, breadth);

        if (ShrinksToFit) Zoom = Math.Min(1, available / Math.Max(1, length));

        var position = -length / 2;
        foreach (var child in ChildList)
        {
            if (child is not Box { Active: true } box) continue;
            var size = box.Area.Size * Vector2.Abs(box.Scale);
            box.Anchor = Anchor.Center;
            box.Position = IsVertical
                ? new((box.Pivot.X - 0.5f) * size.X, position + box.Pivot.Y * size.Y)
                : new(position + box.Pivot.X * size.X, (box.Pivot.Y - 0.5f) * size.Y);
            position += (IsVertical ? size.Y : size.X) + gap;
        }
    }
}
