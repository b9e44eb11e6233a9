using System.Runtime.InteropServices;

namespace Trillium.Engine;

/// <summary>The canvases of a game in the order in which they are drawn, and the way through their trees.</summary>
sealed class CanvasRenderer
{
    readonly List<Canvas> layers = [];
    readonly List<Entry> sorted = [];

    readonly record struct Entry(long Key, Visual Visual, float Alpha, Color Light);

    public IReadOnlyList<Canvas> Layers => layers;

    public void Forget() => layers.Clear();

    /// <summary>Canvases come in the order of the tree. Those that lie in another one and have no layer are drawn with it.</summary>
    public void Take(Canvas canvas, bool isInAnother)
    {
        if (isInAnother && canvas.Layer is null) return;
        var place = layers.FindLastIndex(other => (other.Layer ?? 0) <= (canvas.Layer ?? 0)) + 1;
        layers.Insert(place, canvas);
    }

    public void Draw(Painter painter)
    {
        foreach (var canvas in layers)
        {
            if (!canvas.IsShown || canvas.Alpha <= 0)
            {
                canvas.ForgetSeen();
                continue;
            }
            var (alpha, light) = (1f, Color.White);
            for (var above = canvas.Above<Visual>(); above is not null; above = above.Above<Visual>())
                (alpha, light) = (alpha * above.Alpha, light * above.Light);
            if (IsWhole(canvas, alpha, light, painter)) Draw(canvas, alpha, light, painter);
        }
    }

    /// <summary>Whether it may be seen. For one that must not appear in pieces, what it lacks is made first.</summary>
    bool IsWhole(Canvas canvas, float alpha, Color light, Painter painter)
    {
        if (canvas.WasSeen || painter.IsRehearsal) return true;
        painter.BeginRehearsal();
        Draw(canvas, alpha, light, painter);
        return canvas.WasSeen = painter.EndRehearsal();
    }

    /// <summary>Whether all pictures and letters of a node and of those below it are made. What they lack is made from now on.</summary>
    public bool IsMade(Node node, Painter painter)
    {
        painter.BeginRehearsal();
        Draw(node, alpha: 1, Color.White, painter);
        return painter.EndRehearsal();
    }

    void Draw(Canvas canvas, float alpha, Color light, Painter painter)
    {
        if (canvas.Sorted) DrawSorted(canvas, alpha, light, painter);
        else Draw(canvas, alpha, light, painter, isFirst: true);
    }

    /// <summary>Draws a node and its tree; in a sorted canvas without those below it that have an order of their own.</summary>
    void Draw(Node node, float alpha, Color light, Painter painter, bool isFirst = false, bool isSorted = false)
    {
        if (!node.IsActive) return;
        var clips = false;
        if (node is Visual visual)
        {
            var canvas = AsCanvas(visual);
            if (!isFirst && (canvas is { Layer: not null } or { Visible: false } || (isSorted && visual.Order is not null))) return;
            // What has yet to fade in must be there then.
            if ((alpha * visual.Alpha <= 0 && !painter.IsRehearsal) || (!isFirst && canvas is not null && !IsWhole(canvas, alpha, light, painter))) return;
            alpha *= visual.Alpha;
            light *= visual.Light;
            painter.Alpha = alpha;
            painter.Light = light;
            visual.Paint(painter);
            clips = visual is Box { Clips: true };
            if (clips) painter.PushClip(visual.CanvasArea);
        }
        foreach (var child in CollectionsMarshal.AsSpan(node.ChildList)) Draw(child, alpha, light, painter, isSorted: isSorted);
        if (clips) painter.PopClip();
    }

    /// <summary>Few visuals are one, and the types of the others need not be gone through for that.</summary>
    static Canvas? AsCanvas(Visual visual) => visual.IsCanvasOrLayout ? visual as Canvas : null;

    void DrawSorted(Canvas canvas, float alpha, Color light, Painter painter)
    {
        sorted.Clear();
        Collect(canvas, alpha, light, isFirst: true);
        // The place in the tree is part of the key, which makes the sort stable.
        CollectionsMarshal.AsSpan(sorted).Sort(static (one, other) => one.Key.CompareTo(other.Key));
        foreach (var entry in sorted) Draw(entry.Visual, entry.Alpha, entry.Light, painter, isFirst: true, isSorted: true);
    }

    /// <summary>Lists whoever has an order, each with what is left of the light from above it.</summary>
    void Collect(Node node, float alpha, Color light, bool isFirst = false)
    {
        if (!node.IsActive) return;
        if (node is Visual visual)
        {
            if (!isFirst && AsCanvas(visual) is { Layer: not null } or { Visible: false }) return;
            if (isFirst || visual.Order is not null) sorted.Add(new(((long)(visual.Order ?? 0) << 32) + sorted.Count, visual, alpha, light));
            alpha *= visual.Alpha;
            if (alpha <= 0) return;
            light *= visual.Light;
        }
        foreach (var child in CollectionsMarshal.AsSpan(node.ChildList)) Collect(child, alpha, light);
    }
}
