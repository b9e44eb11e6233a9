using System.Numerics;
using Trillium.Object3D;

namespace Trillium.Tools;

/// <summary>Plays on the table with what can be seen of it: chooses the points of the canvas to tap.</summary>
sealed class TablePlayer(TableLevel level)
{
    static readonly Vector3[] spots = [new(0, 0.5f, 0), new(-0.3f, 0.5f, 0), new(0.3f, 0.5f, 0), new(0, 0.5f, 0.3f), new(0, 0.5f, -0.3f)];

    /// <summary>The point of the canvas at which the best piece can be tapped.</summary>
    public Vector2? Choose()
    {
        var waiting = level.Holder.Loose().CountBy(piece => piece.Face).ToDictionary();
        var free = level.Pieces.Where(piece => !piece.IsCovered).Select(piece => (Piece: piece, Point: Find(piece)))
            .Where(seen => seen.Point is not null).ToList();
        var seen = free.Where(each => !IsHidden(each.Piece)).CountBy(each => each.Piece.Face).ToDictionary();
        return free.OrderByDescending(each => Worth(each.Piece)).Select(each => each.Point).FirstOrDefault();

        // How the holder would look with it, and what could be fetched then. What opens the heap decides between equals.
        double Worth(DragableObject piece)
        {
            var (then, left, worth, unknown) = (new Dictionary<int, int>(waiting), new Dictionary<int, int>(seen), piece.SpacePlace.Y * 0.2, 0);
            foreach (var taken in piece.Link is { } link ? new[] { piece, link.Other(piece) } : [piece])
            {
                if (IsHidden(taken))
                {
                    unknown++;
                    continue;
                }
                left[taken.Face] = left.GetValueOrDefault(taken.Face) - 1;
                then[taken.Face] = then.GetValueOrDefault(taken.Face) + 1;
                if (then[taken.Face] < 3) continue;
                then.Remove(taken.Face);
                worth += 2;
            }
            if (then.Values.Sum() + unknown >= Kit.DockSize.Usual) return -100;
            // Wise players unwrap while there is room, for later nothing may be left that matches.
            var risk = waiting.Values.Sum() switch { <= 2 => 0.2, 3 => 1.2, _ => 2.5 };
            return worth - unknown * risk - then.Sum(kind =>
                left.GetValueOrDefault(kind.Key) >= 3 - kind.Value ? 1 - 0.2 * kind.Value : 1.5 + 0.5 * kind.Value);
        }
    }

    static bool IsHidden(DragableObject piece) => piece.ExtraObjects.Any(extra => extra is HiddenObject);

    /// <summary>Where on the canvas a finger meets it, if anywhere.</summary>
    Vector2? Find(DragableObject piece)
    {
        foreach (var spot in spots)
        {
            var point = level.Table.Camera.ToCanvas(piece.SpacePlace + Vector3.Transform(spot * piece.Size, piece.SpaceTurn));
            if (level.Table.PieceAt(point) == piece) return point;
        }
        return null;
    }
}
