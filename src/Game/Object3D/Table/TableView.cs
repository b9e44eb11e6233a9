using System.Numerics;
using Trillium.Engine;

namespace Trillium.Object3D;

/// <summary>The space over the table, seen as its pictures are drawn.</summary>
/// <param name="lift">How much higher than usual the table stands on the canvas.</param>
public sealed class TableView(List<Picture> kinds, float lift) : SpaceView(Look(lift), Tray,
    [.. kinds.Select(FaceOf), new(Picture.Find("table/cover")), new(Picture.Find("table/buckle"))], Picture.Find("table/glow"))
{
    public static readonly SpaceFloor Tray = new(new(0, 0.05f, 1.3f), new(7.5f, 10.7f));

    /// <summary>Where something has to lie over a piece to cover it: in its middle, or well over a corner.</summary>
    static readonly Vector3[] spots = [new(0, 0.5f, 0), new(-0.3f, 0.5f, -0.3f), new(0.3f, 0.5f, -0.3f), new(-0.3f, 0.5f, 0.3f),
        new(0.3f, 0.5f, 0.3f)];

    /// <summary>The numbers of the faces that covers and links have.</summary>
    public int Cover => kinds.Count;
    public int Buckle => kinds.Count + 1;

    public int FaceOf(DragableObject piece) => kinds.IndexOf(piece.Picture);

    /// <summary>The piece that is seen at a point of the canvas; of a pair the nearer one.</summary>
    public DragableObject? PieceAt(Vector2 canvasPoint) => At(canvasPoint) switch
    {
        LinkedObject link =>
            new[] { link.Owner, link.DependentObject }.MinBy(piece => Vector2.Distance(Camera.ToCanvas(piece.SpacePlace), canvasPoint)),
        var solid => solid as DragableObject,
    };

    /// <summary>What lies on a piece, or on the one that is linked to it; such a piece cannot be taken.</summary>
    public Solid? Covering(DragableObject piece)
    {
        var (whole, link) = (piece.Whole, piece.Link);
        return Covering(piece, whole) ?? (link is null ? null : Covering(link.Other(piece), whole));
    }

    Solid? Covering(DragableObject piece, Solid whole)
    {
        var (place, turn) = (piece.SpacePlace, piece.SpaceTurn);
        foreach (var spot in spots)
            if (Above(place + Vector3.Transform(spot * piece.Size, turn), whole) is { } above) return above;
        return null;
    }

    /// <summary>Throws light and splinters from a place in space.</summary>
    public void Throw(Template<Particles> kind, Vector3 place) => Throw(kind, Camera.ToCanvas(place), 0);

    public void Throw(Template<Particles> kind, Vector2 canvasPoint, float delay)
    {
        var thrown = Pool.I.Take(kind, this);
        thrown.CanvasPosition = canvasPoint;
        thrown.Delay = delay;
    }

    static SpaceCamera Look(float lift) => new(pitch: 53, distance: 40, aim: new(0, 0, -0.75f), unit: 125, lift);

    static SolidFace FaceOf(Picture kind) => new(Picture.Find("table/face"), kind, new(13.5f, 23.5f, 78, 78));
}
