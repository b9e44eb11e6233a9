using System.Runtime.InteropServices;
using Trillium.Engine;

namespace Trillium.Object3D;

/// <summary>Creates and shuffles the pieces of a 3D game, and adds obstacles to them: covers and links.</summary>
static class PieceDealer
{
    /// <summary>Creates triples of pieces, each with the next picture.</summary>
    public static List<DragableObject> Spawn(int tripleCount, IReadOnlyList<Picture> pictures) =>
        [.. Enumerable.Range(0, 3 * tripleCount).Select(i => new DragableObject(pictures[i / 3 % pictures.Count]))];

    /// <summary>Shuffles the pieces of a heap.</summary>
    public static void Shuffle(List<DragableObject> pieces, Random random) => random.Shuffle(CollectionsMarshal.AsSpan(pieces));

    /// <summary>Returns the pieces of a layout in random order, but keeps the pieces of a triple at similar heights, because only the upper pieces
    /// can be taken.</summary>
    public static List<DragableObject> Shuffle(List<DragableObject> pieces, IReadOnlyList<MahjongTileLogic> cells, Random random)
    {
        const int maxShift = 8;
        var triples = pieces.Chunk(3).ToArray();
        random.Shuffle(triples);
        var shuffled = triples.SelectMany(triple => triple).Select((piece, i) => (Piece: piece, SortKey: i + random.NextDouble() * maxShift))
            .OrderBy(each => each.SortKey).Select(each => each.Piece);
        var cellIndexes = Enumerable.Range(0, pieces.Count).OrderByDescending(index => cells[index].Y).ThenBy(_ => random.Next());
        return [.. cellIndexes.Zip(shuffled).OrderBy(each => each.First).Select(each => each.Second)];
    }

    /// <param name="cells">Positions of the pieces in a layout; null for a heap.</param>
    public static void AddObstacles(List<DragableObject> pieces, IReadOnlyList<MahjongTileLogic>? cells, IReadOnlyList<ExtraObjectShare> shares,
        Random random)
    {
        // Add links first, because covers are preferably added to pieces without a link.
        foreach (var (kind, percent) in shares.OrderBy(share => share.Kind))
        {
            var count = (int)(pieces.Count * percent / 100);
            if (kind == ExtraObjectType.LinkedObject) Link(pieces, cells, count / 2, random);
            else Cover(pieces, count, random);
        }
    }

    static void Cover(List<DragableObject> pieces, int count, Random random)
    {
        // Cover the lowest piece of each triple first: the other two are usually visible when it is revealed. The list begins with the lowest pieces.
        var candidates = pieces.GroupBy(piece => piece.FaceIndex)
            .SelectMany(group => group.Reverse().Select((piece, i) => (Piece: piece, SortKey: 2 - i % 3)))
            .OrderBy(each => each.SortKey).ThenBy(each => each.Piece.Link is not null).ThenBy(_ => random.Next());
        foreach (var (piece, _) in candidates.Take(count)) piece.InitStepExtraObject(new HiddenObject());
    }

    static void Link(List<DragableObject> pieces, IReadOnlyList<MahjongTileLogic>? cells, int pairsLeft, Random random)
    {
        var indexes = Enumerable.Range(0, pieces.Count).ToArray();
        random.Shuffle(indexes);
        foreach (var ownerIndex in indexes)
        {
            if (pairsLeft == 0) return;
            if (pieces[ownerIndex].Link is not null || FindPartner(ownerIndex) is not { } dependent) continue;
            pieces[ownerIndex].InitStepExtraObject(new LinkedObject(dependent));
            pairsLeft--;
        }

        DragableObject? FindPartner(int ownerIndex)
        {
            if (cells is null)
            {
                // Link pieces of the same kind in every second pair if possible, because different ones fill the holder quickly.
                var others = pieces.Skip(ownerIndex + 1).Where(piece => piece.Link is null).ToList();
                return (pairsLeft % 2 == 0 ? others.Find(piece => piece.FaceIndex == pieces[ownerIndex].FaceIndex) : null) ?? others.FirstOrDefault();
            }
            for (var i = 0; i < pieces.Count; i++)
                if (cells[i] == cells[ownerIndex] with { X = cells[ownerIndex].X + 1 } && pieces[i].Link is null) return pieces[i];
            return null;
        }
    }
}
