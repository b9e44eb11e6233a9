using System.Runtime.InteropServices;

namespace Trillium.Engine;

/// <summary>The canvases of a player in the order in which they are drawn, and the way through their trees.</summary>
sealed class Scenery
{
    readonly List<Canvas> layers = [];
    readonly List<Entry> sorted = [];

    readonly record struct Entry(long Key, Visual Visual, float Alpha) : IComparable<Entry>
    {
        public int CompareTo(Entry other) => Key.CompareTo(other.Key);
    }

    public IReadOnlyList<Canvas> Layers => layers;

    public void Gather(Node root)
    {
        layers.Clear();
        Gather(root, inside: false);
        // An insertion sort is stable, and there are few.
        for (var i = 1; i < layers.Count; i++)
            for (var j = i; j > 0 && (layers[j].Layer ?? 0) < (layers[j - 1].Layer ?? 0); j--)
                (layers[j], layers[j - 1]) = (layers[j - 1], layers[j]);
    }

    void Gather(Node node, bool inside)
    {
        if (!node.IsActive) return;
        if (node is Canvas canvas && (canvas.Layer is not null || !inside))
        {
            layers.Add(canvas);
            inside = true;
        }
        foreach (var child in node.ChildList) Gather(child, inside);
    }

    public void Draw(Painter painter)
    {
        foreach (var canvas in layers)
        {
            if (!canvas.IsShown) continue;
            var alpha = 1f;
            for (var above = canvas.Above<Visual>(); above is not null; above = above.Above<Visual>()) alpha *= above.Alpha;
            if (canvas.Sorted) DrawSorted(canvas, alpha, painter);
            else Draw(canvas, alpha, painter, isLayer: true);
        }
    }

    static void Draw(Node node, float alpha, Painter painter, bool isLayer = false)
    {
        if (!node.IsActive) return;
        var clips = false;
        if (node is Visual visual)
        {
            if (visual is Canvas canvas && !isLayer && (canvas.Layer is not null || !canvas.Visible)) return;
            alpha *= visual.Alpha;
            if (alpha <= 0) return;
            Draw(visual, alpha, painter);
            clips = visual is Box { Clips: true };
            if (clips) painter.PushClip(visual.CanvasArea);
        }
        foreach (var child in CollectionsMarshal.AsSpan(node.ChildList)) Draw(child, alpha, painter);
        if (clips) painter.PopClip();
    }

    static void Draw(Visual visual, float alpha, Painter painter)
    {
        painter.Place = visual.Place;
        painter.Alpha = alpha;
        visual.Draw(painter);
    }

    void DrawSorted(Canvas canvas, float alpha, Painter painter)
    {
        sorted.Clear();
        Collect(canvas, alpha, isLayer: true);
        // The place in the tree is part of the key, which makes the sort stable.
        CollectionsMarshal.AsSpan(sorted).Sort();
        foreach (var entry in sorted) Draw(entry.Visual, entry.Alpha, painter);
    }

    void Collect(Node node, float alpha, bool isLayer = false)
    {
        if (!node.IsActive) return;
        if (node is Visual visual)
        {
            if (visual is Canvas { Layer: not null } && !isLayer) return;
            alpha *= visual.Alpha;
            if (alpha <= 0) return;
            sorted.Add(new(((long)visual.Order << 32) + sorted.Count, visual, alpha));
        }
        foreach (var child in CollectionsMarshal.AsSpan(node.ChildList)) Collect(child, alpha);
    }
}
