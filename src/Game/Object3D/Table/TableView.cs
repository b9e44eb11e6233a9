using System.Numerics;
using Trillium.Engine;

namespace Trillium.Object3D;

/// <summary>Displays the pieces of a game in 3D, from the perspective in which the picture of the table is drawn.</summary>
/// <param name="lift">Distance by which the table is moved up on the canvas.</param>
public sealed class TableView(List<Picture> pictures, float lift) : SpaceView(CreateCamera(lift), Tray,
    [.. pictures.Select(CreateFace), new(Picture.Find("table/cover")), new(Picture.Find("table/buckle"))], Picture.Find("table/glow"))
{
    public static readonly SpaceFloor Tray = new(new(0, 0.05f, 1.3f), new(7.5f, 10.7f));

    /// <summary>Points on the upper side of a piece, relative to its size. The piece is covered if something lies above one of them.</summary>
    static readonly Vector3[] coverTestPoints =
        [new(0, 0.5f, 0), new(-0.3f, 0.5f, -0.3f), new(0.3f, 0.5f, -0.3f), new(-0.3f, 0.5f, 0.3f), new(0.3f, 0.5f, 0.3f)];

    /// <summary>Indexes of the pictures on covers and on links, see <see cref="Solid.FaceIndex"/>.</summary>
    public int CoverFaceIndex => pictures.Count;
    public int BuckleFaceIndex => pictures.Count + 1;

    public int GetFaceIndex(DragableObject piece) => pictures.IndexOf(piece.Picture);

    /// <summary>Returns the visible piece on the table at a point of the canvas.</summary>
    public DragableObject? GetPieceAt(Vector2 canvasPoint) => FindAt(canvasPoint) switch
    {
        LinkedObject link =>
            new[] { link.Owner, link.DependentObject }.MinBy(piece => Vector2.Distance(Camera.ToCanvas(piece.SpacePosition), canvasPoint)),
        var solid => solid as DragableObject,
    };

    /// <summary>Returns the solid above a piece or above the one linked to it; null if there is none.</summary>
    public Solid? FindCovering(DragableObject piece)
    {
        var (movableSolid, link) = (piece.MovableSolid, piece.Link);
        return FindCovering(piece, movableSolid) ?? (link is null ? null : FindCovering(link.GetOther(piece), movableSolid));
    }

    Solid? FindCovering(DragableObject piece, Solid movableSolid)
    {
        var (position, rotation, size) = (piece.SpacePosition, piece.SpaceRotation, piece.Size);
        // A piece can lie with its picture down.
        if (piece.Up.Y < 0) size.Y = -size.Y;
        foreach (var point in coverTestPoints)
            if (FindAbove(position + Vector3.Transform(point * size, rotation), movableSolid) is { } above) return above;
        return null;
    }

    /// <summary>Shows a particle effect at a position in space.</summary>
    public void ShowEffect(Template<Particles> effect, Vector3 position) => ShowEffect(effect, Camera.ToCanvas(position), 0);

    public void ShowEffect(Template<Particles> effect, Vector2 canvasPoint, float delay)
    {
        var particles = Pool.I.Take(effect, this);
        particles.CanvasPosition = canvasPoint;
        particles.Delay = delay;
    }

    static SpaceCamera CreateCamera(float lift) => new(pitch: 53, distance: 40, target: new(0, 0, -0.75f), unitSize: 125, lift);

    static SolidFace CreateFace(Picture picture) => new(Picture.Find("table/face"), picture, new(13.5f, 23.5f, 78, 78));
}
