using System.Runtime.InteropServices;
using Trillium.Engine;

namespace Trillium.Object3D;

/// <summary>Creates and shuffles the pieces of a game, and adds covers and links.</summary>
static class PieceDealer
{
    /// <summary>Creates three pieces of each kind, beginning again with the first kind if necessary.</summary>
    public static List<DragableObject> Spawn(int triples, IReadOnlyList<Picture> kinds) =>
        [.. Enumerable.Range(0, 3 * triples).Select(i => new DragableObject(kinds[i / 3 % kinds.Count]))];

    /// <summary>Shuffles the pieces of a heap.</summary>
    public static void Shuffle(List<DragableObject> pieces, Random random) => random.Shuffle(CollectionsMarshal.AsSpan(pieces));

    /// <summary>Shuffles the pieces of a layout, the bottom layer first. Puts the three of each kind at similar depths, because only a few pieces can
    /// be taken at a time.</summary>
    public static List<DragableObject> Shuffle(List<DragableObject> pieces, IReadOnlyList<MahjongTileLogic> map, Random random)
    {
        const int spread = 8;
        var triples = pieces.Chunk(3).ToArray();
        random.Shuffle(triples);
        var order = triples.SelectMany(triple => triple).Select((piece, i) => (Piece: piece, SortKey: i + random.NextDouble() * spread))
            .OrderBy(each => each.SortKey).Select(each => each.Piece);
        var cells = Enumerable.Range(0, pieces.Count).OrderByDescending(cell => map[cell].Y).ThenBy(_ => random.Next());
        return [.. cells.Zip(order).OrderBy(each => each.First).Select(each => each.Second)];
    }

    /// <param name="map">Positions of the pieces in a layout; null for a heap.</param>
    public static void AddObstacles(List<DragableObject> pieces, IReadOnlyList<MahjongTileLogic>? map, IReadOnlyList<ExtraObjectShare> shares,
        Random random)
    {
        // Links are harder to place, so they come first.
        foreach (var (kind, percent) in shares.OrderBy(share => share.Kind))
        {
            var count = (int)(pieces.Count * percent / 100);
            if (kind == ExtraObjectType.LinkedObject) Link(pieces, map, count / 2, random);
            else Cover(pieces, count, random);
        }
    }

    static void Cover(List<DragableObject> pieces, int count, Random random)
    {
        // Later pieces in the list lie higher. Cover the lowest of each triple first: when it is revealed, the other two are visible. Linked pieces
        // come last.
        var order = pieces.GroupBy(piece => piece.Face).SelectMany(kind => kind.Reverse().Select((piece, i) => (Piece: piece, SortKey: 2 - i % 3)))
            .OrderBy(each => each.SortKey).ThenBy(each => each.Piece.Link is not null).ThenBy(_ => random.Next());
        foreach (var (piece, _) in order.Take(count)) piece.InitStepExtraObject(new HiddenObject());
    }

    static void Link(List<DragableObject> pieces, IReadOnlyList<MahjongTileLogic>? map, int count, Random random)
    {
        var order = Enumerable.Range(0, pieces.Count).ToArray();
        random.Shuffle(order);
        foreach (var owner in order)
        {
            if (count == 0) return;
            if (pieces[owner].Link is not null || Neighbour(owner) is not { } dependent) continue;
            pieces[owner].InitStepExtraObject(new LinkedObject(dependent));
            count--;
        }

        DragableObject? Neighbour(int owner)
        {
            if (map is null)
            {
                // Every second pair consists of one kind, because pairs fill the holder quickly. A pair falls with its owner, which must be the first
                // in the list.
                var others = pieces.Skip(owner + 1).Where(piece => piece.Link is null).ToList();
                return (count % 2 == 0 ? others.Find(piece => piece.Face == pieces[owner].Face) : null) ?? others.FirstOrDefault();
            }
            for (var i = 0; i < pieces.Count; i++)
                if (map[i] == map[owner] with { X = map[owner].X + 1 } && pieces[i].Link is null) return pieces[i];
            return null;
        }
    }
}
