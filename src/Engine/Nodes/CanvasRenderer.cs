using System.Numerics;
using System.Runtime.InteropServices;

namespace Trillium.Engine;

/// <summary>Draws the canvases of a game and the visuals on them, in the right order.</summary>
sealed class CanvasRenderer
{
    readonly List<Canvas> canvases = [];
    readonly List<SortedVisual> visuals = [];

    readonly record struct SortedVisual(long Key, Visual Visual, float ParentAlpha, Color ParentLight);

    /// <summary>The canvases that are not drawn as a part of another one, from the lowest to the highest.</summary>
    public IReadOnlyList<Canvas> Layers => canvases;

    public void Clear() => canvases.Clear();

    /// <summary>Adds a canvas, unless it is drawn as a part of another one. Call it in tree order.</summary>
    public void Add(Canvas canvas, bool isNested)
    {
        if (isNested && canvas.Layer is null) return;
        var index = canvases.FindLastIndex(other => (other.Layer ?? 0) <= (canvas.Layer ?? 0)) + 1;
        canvases.Insert(index, canvas);
    }

    public void Draw(Painter painter)
    {
        foreach (var canvas in canvases)
        {
            if (!canvas.IsShown || canvas.Alpha <= 0)
            {
                canvas.ResetAppearance();
                continue;
            }
            var (alpha, light) = (1f, Color.White);
            for (var parent = canvas.FindParent<Visual>(); parent is not null; parent = parent.FindParent<Visual>())
                (alpha, light) = (alpha * parent.Alpha, light * parent.Light);
            if (TryPrepare(canvas, alpha, light, painter)) Draw(canvas, alpha, light, painter);
        }
    }

    /// <summary>Returns whether the canvas can be drawn. If it must not appear in pieces, requests its missing textures first.</summary>
    bool TryPrepare(Canvas canvas, float alpha, Color light, Painter painter)
    {
        if (canvas.CanAppear || painter.IsPreloading) return true;
        painter.BeginPreload();
        Draw(canvas, alpha, light, painter);
        return canvas.CanAppear = painter.EndPreload();
    }

    /// <summary>Requests the missing textures of a node and its children. Returns whether all are ready.</summary>
    public bool TryLoadTextures(Node node, Painter painter)
    {
        painter.BeginPreload();
        Draw(node, alpha: 1, Color.White, painter);
        return painter.EndPreload();
    }

    void Draw(Canvas canvas, float alpha, Color light, Painter painter)
    {
        if (canvas.IsSorted) DrawSorted(canvas, alpha, light, painter);
        else Draw(canvas, alpha, light, painter, isRoot: true);
    }

    /// <summary>Draws a node and its children. In a sorted canvas, skips children that have an order: they are drawn separately.</summary>
    void Draw(Node node, float alpha, Color light, Painter painter, bool isRoot = false, bool isSorted = false)
    {
        if (!node.IsActive) return;
        var isClipping = false;
        PixelRect? outerClip = null;
        Matrix3x2? outerView = null;
        if (node is Visual visual)
        {
            var canvas = AsCanvas(visual);
            if (!isRoot && (canvas is { Layer: not null } or { Visible: false } || (isSorted && visual.Order is not null))) return;
            // Skip transparent visuals, but not while preloading: they may be about to fade in.
            if ((alpha * visual.Alpha <= 0 && !painter.IsPreloading) || (!isRoot && canvas is not null && !TryPrepare(canvas, alpha, light, painter)))
                return;
            alpha *= visual.Alpha;
            light *= visual.Light;
            painter.Alpha = alpha;
            painter.Light = light;
            if (visual.ExceedsCanvas) outerClip = painter.BeginExceeding();
            if (canvas is { FillsWindow: true }) outerView = painter.BeginWindowZoom();
            visual.DrawSafely(painter);
            isClipping = visual is Box { ClipsChildren: true };
            if (isClipping) painter.PushClip(visual.CanvasArea);
        }
        foreach (var child in CollectionsMarshal.AsSpan(node.ChildList)) Draw(child, alpha, light, painter, isSorted: isSorted);
        if (isClipping) painter.PopClip();
        if (outerView is { } view) painter.EndWindowZoom(view);
        if (outerClip is { } clip) painter.EndExceeding(clip);
    }

    /// <summary>Checks the flag first, because that is faster than a type check.</summary>
    static Canvas? AsCanvas(Visual visual) => visual.IsCanvasOrLayout ? visual as Canvas : null;

    void DrawSorted(Canvas canvas, float alpha, Color light, Painter painter)
    {
        visuals.Clear();
        CollectSorted(canvas, alpha, light, isRoot: true);
        // The key includes the position in the tree, which makes the sort stable.
        CollectionsMarshal.AsSpan(visuals).Sort(static (first, second) => first.Key.CompareTo(second.Key));
        foreach (var entry in visuals) Draw(entry.Visual, entry.ParentAlpha, entry.ParentLight, painter, isRoot: true, isSorted: true);
    }

    /// <summary>Lists the canvas and the visuals in it that have an order, with the opacity and light of their parents.</summary>
    void CollectSorted(Node node, float alpha, Color light, bool isRoot = false)
    {
        if (!node.IsActive) return;
        if (node is Visual visual)
        {
            if (!isRoot && AsCanvas(visual) is { Layer: not null } or { Visible: false }) return;
            if (isRoot || visual.Order is not null) visuals.Add(new(((long)(visual.Order ?? 0) << 32) + visuals.Count, visual, alpha, light));
            alpha *= visual.Alpha;
            if (alpha <= 0) return;
            light *= visual.Light;
        }
        foreach (var child in CollectionsMarshal.AsSpan(node.ChildList)) CollectSorted(child, alpha, light);
    }
}
