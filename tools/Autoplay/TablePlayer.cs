using System.Numerics;
using Trillium.Object3D;

namespace Trillium.Tools;

/// <summary>Chooses the points of the canvas to tap, based only on what is visible on the table.</summary>
sealed class TablePlayer(TableLevel level)
{
    static readonly Vector3[] spots = [new(0, 0.5f, 0), new(-0.3f, 0.5f, 0), new(0.3f, 0.5f, 0), new(0, 0.5f, 0.3f), new(0, 0.5f, -0.3f)];

    /// <summary>Returns the point of the canvas at which to tap the best piece; null if no piece can be tapped.</summary>
    public Vector2? Choose()
    {
        var heldByKind = level.Holder.FindUnmatched().CountBy(piece => piece.Face).ToDictionary();
        var free = level.Pieces.Where(piece => !piece.IsCovered).Select(piece => (Piece: piece, Point: FindTapPoint(piece)))
            .Where(seen => seen.Point is not null).ToList();
        var seen = free.Where(each => !IsHidden(each.Piece)).CountBy(each => each.Piece.Face).ToDictionary();
        return free.OrderByDescending(each => GetValue(each.Piece)).Select(each => each.Point).FirstOrDefault();

        // Rates the content of the holder after taking the piece, and which triples could be completed then. Between equal pieces, prefers the higher
        // one, to uncover the heap.
        double GetValue(DragableObject piece)
        {
            var (heldAfterTap, visible, value, unknown) =
                (new Dictionary<int, int>(heldByKind), new Dictionary<int, int>(seen), piece.SpacePosition.Y * 0.2, 0);
            foreach (var taken in piece.Link is { } link ? new[] { piece, link.GetOther(piece) } : [piece])
            {
                if (IsHidden(taken))
                {
                    unknown++;
                    continue;
                }
                visible[taken.Face] = visible.GetValueOrDefault(taken.Face) - 1;
                heldAfterTap[taken.Face] = heldAfterTap.GetValueOrDefault(taken.Face) + 1;
                if (heldAfterTap[taken.Face] < 3) continue;
                heldAfterTap.Remove(taken.Face);
                value += 2;
            }
            if (heldAfterTap.Values.Sum() + unknown >= Kit.DockSize.Default) return -100;
            // Reveal covered pieces while there is room, because later there may be no matching pieces left.
            var risk = heldByKind.Values.Sum() switch { <= 2 => 0.2, 3 => 1.2, _ => 2.5 };
            return value - unknown * risk - heldAfterTap.Sum(kind =>
                visible.GetValueOrDefault(kind.Key) >= 3 - kind.Value ? 1 - 0.2 * kind.Value : 1.5 + 0.5 * kind.Value);
        }
    }

    static bool IsHidden(DragableObject piece) => piece.ExtraObjects.Any(extra => extra is HiddenObject);

    /// <summary>Returns a point of the canvas at which the piece can be touched; null for none.</summary>
    Vector2? FindTapPoint(DragableObject piece)
    {
        foreach (var spot in spots)
        {
            var point = level.Table.Camera.ToCanvas(piece.SpacePosition + Vector3.Transform(spot * piece.Size, piece.SpaceRotation));
            if (level.Table.GetPieceAt(point) == piece) return point;
        }
        return null;
    }
}
