using System.Runtime.InteropServices;
using Trillium.Engine;

namespace Trillium.Object3D;

/// <summary>Chooses the pieces of a game, mixes them, and hangs covers and links on them.</summary>
static class PieceDealer
{
    /// <summary>Three of each kind, and again from the first kind once all have come.</summary>
    public static List<DragableObject> Spawn(int triples, IReadOnlyList<Picture> kinds) =>
        [.. Enumerable.Range(0, 3 * triples).Select(i => new DragableObject(kinds[i / 3 % kinds.Count]))];

    /// <summary>Mixes the pieces of a heap, which nobody could order.</summary>
    public static void Mix(List<DragableObject> pieces, Random random) => random.Shuffle(CollectionsMarshal.AsSpan(pieces));

    /// <summary>Mixes the pieces of a layout, the bottom layer first. Few of them can be taken at a time, so the three of each kind lie not far from
    /// each other on the way down.</summary>
    public static List<DragableObject> Mix(List<DragableObject> pieces, IReadOnlyList<MahjongTileLogic> map, Random random)
    {
        const int spread = 8;
        var triples = pieces.Chunk(3).ToArray();
        random.Shuffle(triples);
        var order = triples.SelectMany(triple => triple).Select((piece, i) => (Piece: piece, Turn: i + random.NextDouble() * spread))
            .OrderBy(each => each.Turn).Select(each => each.Piece);
        var cells = Enumerable.Range(0, pieces.Count).OrderByDescending(cell => map[cell].Y).ThenBy(_ => random.Next());
        return [.. cells.Zip(order).OrderBy(each => each.First).Select(each => each.Second)];
    }

    /// <param name="map">The cells on which the pieces will lie; none in a heap.</param>
    public static void HangExtras(List<DragableObject> pieces, IReadOnlyList<MahjongTileLogic>? map, IReadOnlyList<ExtraObjectShare> shares,
        Random random)
    {
        // Links are harder to place, so they come first.
        foreach (var (kind, percent) in shares.OrderBy(share => share.Kind))
        {
            var wanted = (int)(pieces.Count * percent / 100);
            if (kind == ExtraObjectType.LinkedObject) Link(pieces, map, wanted / 2, random);
            else Cover(pieces, wanted, random);
        }
    }

    static void Cover(List<DragableObject> pieces, int count, Random random)
    {
        // The later a piece stands in the list, the higher it lies. The lowest of each three is covered first: whoever unwraps it finds the two
        // others open. Linked ones come last.
        var order = pieces.GroupBy(piece => piece.Face).SelectMany(kind => kind.Reverse().Select((piece, i) => (Piece: piece, Turn: 2 - i % 3)))
            .OrderBy(each => each.Turn).ThenBy(each => each.Piece.Link is not null).ThenBy(_ => random.Next());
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
                // Every other pair is of one kind, for two at a time fill the holder quickly. A pair falls with its owner, who has to be the first.
                var others = pieces.Skip(owner + 1).Where(piece => piece.Link is null).ToList();
                return (count % 2 == 0 ? others.Find(piece => piece.Face == pieces[owner].Face) : null) ?? others.FirstOrDefault();
            }
            for (var i = 0; i < pieces.Count; i++)
                if (map[i] == map[owner] with { X = map[owner].X + 1 } && pieces[i].Link is null) return pieces[i];
            return null;
        }
    }
}
