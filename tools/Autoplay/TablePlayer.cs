using System.Numerics;
using Trillium.Object3D;

namespace Trillium.Tools;

/// <summary>A simulated player for 3D games, who knows only what is visible on the table.</summary>
sealed class TablePlayer(TableLevel level)
{
    /// <summary>Points on the upper side of a piece, relative to its centre and size. Other pieces may hide some of them.</summary>
    static readonly Vector3[] tapSpots = [new(0, 0.5f, 0), new(-0.3f, 0.5f, 0), new(0.3f, 0.5f, 0), new(0, 0.5f, 0.3f), new(0, 0.5f, -0.3f)];

    /// <summary>Returns the point of the canvas at which to tap the best piece; null if no piece can be tapped.</summary>
    public Vector2? Choose()
    {
        var heldByKind = level.Holder.FindUnmatched().CountBy(piece => piece.FaceIndex).ToDictionary();
        var freePieces = level.Pieces.Where(piece => !piece.IsCovered).Select(piece => (Piece: piece, Point: FindTapPoint(piece)))
            .Where(visible => visible.Point is not null).ToList();
        var visibleByKind = freePieces.Where(each => !HasHiddenPicture(each.Piece)).CountBy(each => each.Piece.FaceIndex).ToDictionary();
        return freePieces.OrderByDescending(each => GetValue(each.Piece)).Select(each => each.Point).FirstOrDefault();

        // Rates a piece by what the holder (the dock of 3D games) would contain after taking it. Prefers higher pieces, to uncover the heap.
        double GetValue(DragableObject piece)
        {
            var (heldAfterTap, visibleAfterTap, value, unknownCount) =
                (new Dictionary<int, int>(heldByKind), new Dictionary<int, int>(visibleByKind), piece.SpacePosition.Y * 0.2, 0);
            foreach (var taken in piece.Link is { } link ? new[] { piece, link.GetOther(piece) } : [piece])
            {
                if (HasHiddenPicture(taken))
                {
                    unknownCount++;
                    continue;
                }
                visibleAfterTap[taken.FaceIndex] = visibleAfterTap.GetValueOrDefault(taken.FaceIndex) - 1;
                heldAfterTap[taken.FaceIndex] = heldAfterTap.GetValueOrDefault(taken.FaceIndex) + 1;
                if (heldAfterTap[taken.FaceIndex] < 3) continue;
                heldAfterTap.Remove(taken.FaceIndex);
                value += 2;
            }
            if (heldAfterTap.Values.Sum() + unknownCount >= Kit.DockSize.Default) return -100;
            // The fuller the holder is, the riskier it is to take a piece with a hidden picture.
            var unknownPenalty = heldByKind.Values.Sum() switch { <= 2 => 0.2, 3 => 1.2, _ => 2.5 };
            return value - unknownCount * unknownPenalty - heldAfterTap.Sum(entry =>
                visibleAfterTap.GetValueOrDefault(entry.Key) >= 3 - entry.Value ? 1 - 0.2 * entry.Value : 1.5 + 0.5 * entry.Value);
        }
    }

    static bool HasHiddenPicture(DragableObject piece) => piece.ExtraObjects.Any(extra => extra is HiddenObject);

    /// <summary>Returns a point of the canvas at which the piece can be touched; null for none.</summary>
    Vector2? FindTapPoint(DragableObject piece)
    {
        foreach (var spot in tapSpots)
        {
            var point = level.Table.Camera.ToCanvas(piece.SpacePosition + Vector3.Transform(spot * piece.Size, piece.SpaceRotation));
            if (level.Table.GetPieceAt(point) == piece) return point;
        }
        return null;
    }
}
