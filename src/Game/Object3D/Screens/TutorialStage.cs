using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>The lessons of the table, each played on a small one: a hand takes pieces, and three alike vanish.</summary>
sealed class TutorialStage : Stage
{
    const string Flower = "tiles/00-garden/trillium";
    const float Piece = 128, SizeInDock = 0.72f;

    /// <summary>How long a piece flies, and all of it takes.</summary>
    const float Flight = 0.45f, Length = 5;

    /// <summary>Everything is put back between these two moments, unseen.</summary>
    const float End = Length - 0.5f, Again = End + 0.001f;

    static readonly Vector2 left = new(236, 214), middle = new(420, 168), right = new(596, 236);

    /// <summary>The way of the clasp, to between the second and the third place.</summary>
    static readonly Vector2 toDock = (PlaceInDock(1) + PlaceInDock(2)) / 2 - left - new Vector2(Piece / 2, 0);

    TutorialStage(Act act, params IEnumerable<Box> parts) : base("table/lesson", act, parts) { }

    public static TutorialStage Drag() => new(
        Vanish(Fly(Fly(Fly(Tap(left, middle, right), "left", left, 0, 0.7f), "middle", middle, 1, 1.7f), "right", right, 2, 2.7f),
            3.4f, "left", "middle", "right"),
    [
        .. Dock(), .. Heap(),
        Tile("left", Flower, left, Piece, -7), Tile("middle", Flower, middle, Piece, 4), Tile("right", Flower, right, Piece, 9), Hand(left),
    ]);

    public static TutorialStage HiddenObject() => new(
        Burst(Vanish(Fly(Tap(middle), "middle", middle, 2, 0.7f), 2.5f, "middle", "one", "two"), "cover", 1.5f)
            .Turn("cover", (1.2f, 0), (1.3f, 8), (1.4f, -8), (1.5f, 0)),
    [
        .. Dock(), InDock("one", Flower, 0), InDock("two", Flower, 1), .. Heap(),
        Wrapped("covered", right, 9), Wrapped("middle", middle, 4), Hand(middle),
    ]);

    public static TutorialStage LinkedObject() => new(
        Burst(Fly(Fly(Tap(left), "left", left, 1, 0.7f), "middle", left + new Vector2(Piece, 0), 2, 0.7f), "clasp", 1.3f)
            .Move("clasp", (0.7f, 0, 0), (0.7f + Flight, toDock.X, toDock.Y), (End, toDock.X, toDock.Y), (Again, 0, 0)),
    [
        .. Dock("bee"), .. Heap(),
        Tile("left", Flower, left, Piece), Tile("middle", "tiles/00-garden/acorn", left + new Vector2(Piece, 0), Piece),
        new Image("table/clasp") { Name = "clasp", Anchor = Anchor.TopLeft, Position = left + new Vector2(Piece / 2, 0), Size = new(96, 52) },
        Hand(left),
    ]);

    /// <summary>The hand taps at each place, a second after the other.</summary>
    static Act Tap(params Vector2[] places)
    {
        List<Moment> way = [(0, 60, 120)], press = [(0, 1)];
        for (var i = 0; i < places.Length; i++)
        {
            var (x, y) = (places[i].X - places[0].X, places[i].Y - places[0].Y);
            way.AddRange([(i + 0.5f, x, y), (i + 0.85f, x, y)]);
            press.AddRange([(i + 0.5f, 1), (i + 0.62f, 0.86f), (i + 0.8f, 1)]);
        }
        way.Add((places.Length + 0.6f, 60, 120));
        return new Act("show", Length).Move("hand", [.. way]).Scale("hand", [.. press])
            .Fade("hand", (0, 0), (0.3f, 1), (places.Length, 1), (places.Length + 0.4f, 0));
    }

    /// <summary>A piece flies from its place into the dock, and is back in the end.</summary>
    static Act Fly(Act act, string piece, Vector2 from, int place, float start)
    {
        var way = PlaceInDock(place) - from;
        return act
            .Move(piece, (start, 0, 0), (start + Flight, way.X, way.Y), (End, way.X, way.Y), (Again, 0, 0))
            .Scale(piece, (start, 1), (start + Flight / 3, 1.15f), (start + Flight, SizeInDock), (End, SizeInDock), (Again, 1))
            .Fade(piece, (Length - 0.8f, 1), (Length - 0.6f, 0), (Length - 0.4f, 0), (Length, 1));
    }

    static Act Vanish(Act act, float start, params string[] pieces)
    {
        foreach (var piece in pieces)
            act.Scale(piece, (start, 1), (start + 0.12f, 1.12f), (start + 0.32f, 0), (End, 0), (Again, 1));
        return act;
    }

    /// <summary>What held a piece flies apart.</summary>
    static Act Burst(Act act, string part, float start) => act
        .Scale(part, (start, 1), (start + 0.28f, 1.75f), (End, 1.75f), (Again, 1))
        .Fade(part, (start, 1), (start + 0.28f, 0), (Length - 0.4f, 0), (Length, 1));

    /// <summary>What else lies on the cloth.</summary>
    static IEnumerable<Box> Heap() =>
    [
        Tile("", "tiles/00-garden/bee", new(150, 318), Piece, 12), Tile("", "tiles/00-garden/clover", new(330, 292), Piece, -8),
        Tile("", "tiles/00-garden/acorn", new(500, 322), Piece, 5), Tile("", "tiles/00-garden/pear", new(668, 330), Piece, -14),
        Tile("", "tiles/00-garden/bluebell", new(166, 110), Piece, 6), Tile("", "tiles/00-garden/snail", new(662, 120), Piece, -5),
    ];

    static Image Wrapped(string name, Vector2 place, float angle)
    {
        var piece = Tile(name, Flower, place, Piece, angle);
        piece.Add(new Image("table/cover") { Name = name == "middle" ? "cover" : "", Y = 66, Size = new(Piece + 6, 142) });
        return piece;
    }

    static Image Hand(Vector2 tip) => new("level/hand")
    {
        Name = "hand", Anchor = Anchor.TopLeft, Pivot = new(0.58f, 0.96f), Position = tip + new Vector2(20, 24), Size = new(150, 195), Rotation = 150,
    };
}
