using System.Numerics;
using Trillium.Engine;

namespace Trillium.Object3D;

/// <summary>Displays the pieces in 3D, from the perspective in which the table's pictures are drawn.</summary>
/// <param name="lift">Distance by which the table is moved up on the canvas.</param>
public sealed class TableView(List<Picture> kinds, float lift) : SpaceView(CreateCamera(lift), Tray,
    [.. kinds.Select(CreateFace), new(Picture.Find("table/cover")), new(Picture.Find("table/buckle"))], Picture.Find("table/glow"))
{
    public static readonly SpaceFloor Tray = new(new(0, 0.05f, 1.3f), new(7.5f, 10.7f));

    /// <summary>Points of a piece, relative to its size. It is covered if something lies above one of them.</summary>
    static readonly Vector3[] coverTestPoints =
        [new(0, 0.5f, 0), new(-0.3f, 0.5f, -0.3f), new(0.3f, 0.5f, -0.3f), new(-0.3f, 0.5f, 0.3f), new(0.3f, 0.5f, 0.3f)];

    /// <summary>Indexes of the faces of covers and links.</summary>
    public int CoverFace => kinds.Count;
    public int BuckleFace => kinds.Count + 1;

    public int GetFaceIndex(DragableObject piece) => kinds.IndexOf(piece.Picture);

    /// <summary>Returns the visible piece at a point of the canvas; for a linked pair, the closer of the two.</summary>
    public DragableObject? GetPieceAt(Vector2 canvasPoint) => FindAt(canvasPoint) switch
    {
        LinkedObject link =>
            new[] { link.Owner, link.DependentObject }.MinBy(piece => Vector2.Distance(Camera.ToCanvas(piece.SpacePosition), canvasPoint)),
        var solid => solid as DragableObject,
    };

    /// <summary>Returns what lies on a piece or on the one linked to it, and so prevents taking it; null if nothing does.</summary>
    public Solid? FindCovering(DragableObject piece)
    {
        var (movableSolid, link) = (piece.MovableSolid, piece.Link);
        return FindCovering(piece, movableSolid) ?? (link is null ? null : FindCovering(link.GetOther(piece), movableSolid));
    }

    Solid? FindCovering(DragableObject piece, Solid movableSolid)
    {
        var (position, rotation) = (piece.SpacePosition, piece.SpaceRotation);
        foreach (var point in coverTestPoints)
            if (FindAbove(position + Vector3.Transform(point * piece.Size, rotation), movableSolid) is { } above) return above;
        return null;
    }

    /// <summary>Shows a particle effect at a position in space.</summary>
    public void ShowEffect(Template<Particles> kind, Vector3 position) => ShowEffect(kind, Camera.ToCanvas(position), 0);

    public void ShowEffect(Template<Particles> kind, Vector2 canvasPoint, float delay)
    {
        var particles = Pool.I.Take(kind, this);
        particles.CanvasPosition = canvasPoint;
        particles.Delay = delay;
    }

    static SpaceCamera CreateCamera(float lift) => new(pitch: 53, distance: 40, target: new(0, 0, -0.75f), unit: 125, lift);

    static SolidFace CreateFace(Picture kind) => new(Picture.Find("table/face"), kind, new(13.5f, 23.5f, 78, 78));
}
