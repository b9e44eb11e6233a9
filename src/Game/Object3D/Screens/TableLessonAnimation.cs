using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Object3D;

/// <summary>Animations for the lessons about the 3D table.</summary>
sealed class TableLessonAnimation : DemoAnimation
{
    const string FlowerPicture = "tiles/00-garden/trillium";
    const float PieceSize = 128, ScaleInDock = 0.72f;

    /// <summary>Duration of a piece's flight and of the whole animation, in seconds.</summary>
    const float FlightTime = 0.45f, TotalTime = 5;

    /// <summary>Pieces jump back to their start between these two moments, in seconds, while they are invisible.</summary>
    const float ResetStart = TotalTime - 0.5f, ResetEnd = ResetStart + 0.001f;

    /// <summary>Positions of the pieces that the lessons use.</summary>
    static readonly Vector2 left = new(236, 214), middle = new(420, 168), right = new(596, 236);

    /// <summary>Movement of the clasp of two linked pieces into the dock.</summary>
    static readonly Vector2 claspMove = (DockPosition(1) + DockPosition(2)) / 2 - left - new Vector2(PieceSize / 2, 0);

    TableLessonAnimation(AnimationClip clip, params IEnumerable<Box> parts) : base("table/lesson", clip, parts) { }

    /// <summary>Shows how three matching pieces are taken one after the other.</summary>
    public static TableLessonAnimation TakeTriple() => new(
        Vanish(Fly(Fly(Fly(AnimateTaps(left, middle, right), "left", left, 0, 0.7f), "middle", middle, 1, 1.7f), "right", right, 2, 2.7f),
            3.4f, "left", "middle", "right"),
    [
        .. Dock(), .. CreateOtherPieces(),
        Tile("left", FlowerPicture, left, PieceSize, -7), Tile("middle", FlowerPicture, middle, PieceSize, 4),
        Tile("right", FlowerPicture, right, PieceSize, 9), CreateHand(left),
    ]);

    /// <summary>Shows how a hidden piece is taken, which then turns out to complete a triple.</summary>
    public static TableLessonAnimation HiddenObject() => new(
        Burst(Vanish(Fly(AnimateTaps(middle), "middle", middle, 2, 0.7f), 2.5f, "middle", "one", "two"), "cover", 1.5f)
            .Turn("cover", (1.2f, 0), (1.3f, 8), (1.4f, -8), (1.5f, 0)),
    [
        .. Dock(), DockTile("one", FlowerPicture, 0), DockTile("two", FlowerPicture, 1), .. CreateOtherPieces(),
        CreateCoveredTile("covered", right, 9), CreateCoveredTile("middle", middle, 4), CreateHand(middle),
    ]);

    /// <summary>Shows that two linked pieces are taken together.</summary>
    public static TableLessonAnimation LinkedObject() => new(
        Burst(Fly(Fly(AnimateTaps(left), "left", left, 1, 0.7f), "middle", left + new Vector2(PieceSize, 0), 2, 0.7f), "clasp", 1.3f)
            .Move("clasp", (0.7f, 0, 0), (0.7f + FlightTime, claspMove.X, claspMove.Y), (ResetStart, claspMove.X, claspMove.Y), (ResetEnd, 0, 0)),
    [
        .. Dock("bee"), .. CreateOtherPieces(),
        Tile("left", FlowerPicture, left, PieceSize), Tile("middle", "tiles/00-garden/acorn", left + new Vector2(PieceSize, 0), PieceSize),
        new Image("table/clasp") { Name = "clasp", Anchor = Anchor.TopLeft, Position = left + new Vector2(PieceSize / 2, 0), Size = new(96, 52) },
        CreateHand(left),
    ]);

    /// <summary>Creates an animation in which the hand taps each position, one per second.</summary>
    static AnimationClip AnimateTaps(params Vector2[] positions)
    {
        List<Keyframe> path = [(0, 60, 120)], scales = [(0, 1)];
        for (var i = 0; i < positions.Length; i++)
        {
            var (x, y) = (positions[i].X - positions[0].X, positions[i].Y - positions[0].Y);
            path.AddRange([(i + 0.5f, x, y), (i + 0.85f, x, y)]);
            scales.AddRange([(i + 0.5f, 1), (i + 0.62f, 0.86f), (i + 0.8f, 1)]);
        }
        path.Add((positions.Length + 0.6f, 60, 120));
        return new AnimationClip("show", TotalTime).Move("hand", [.. path]).Scale("hand", [.. scales])
            .Fade("hand", (0, 0), (0.3f, 1), (positions.Length, 1), (positions.Length + 0.4f, 0));
    }

    /// <summary>Adds the flight of a piece into the dock to an animation.</summary>
    static AnimationClip Fly(AnimationClip clip, string piece, Vector2 from, int slot, float start)
    {
        var move = DockPosition(slot) - from;
        return clip
            .Move(piece, (start, 0, 0), (start + FlightTime, move.X, move.Y), (ResetStart, move.X, move.Y), (ResetEnd, 0, 0))
            .Scale(piece, (start, 1), (start + FlightTime / 3, 1.15f), (start + FlightTime, ScaleInDock), (ResetStart, ScaleInDock), (ResetEnd, 1))
            .Fade(piece, (TotalTime - 0.8f, 1), (TotalTime - 0.6f, 0), (TotalTime - 0.4f, 0), (TotalTime, 1));
    }

    /// <summary>Adds the disappearance of matching pieces to an animation.</summary>
    static AnimationClip Vanish(AnimationClip clip, float start, params string[] pieces)
    {
        foreach (var piece in pieces)
            clip.Scale(piece, (start, 1), (start + 0.12f, 1.12f), (start + 0.32f, 0), (ResetStart, 0), (ResetEnd, 1));
        return clip;
    }

    /// <summary>Adds the bursting of a cover or a clasp to an animation.</summary>
    static AnimationClip Burst(AnimationClip clip, string part, float start) => clip
        .Scale(part, (start, 1), (start + 0.28f, 1.75f), (ResetStart, 1.75f), (ResetEnd, 1))
        .Fade(part, (start, 1), (start + 0.28f, 0), (TotalTime - 0.4f, 0), (TotalTime, 1));

    /// <summary>Creates pieces on the table that the lesson does not use.</summary>
    static IEnumerable<Box> CreateOtherPieces() =>
    [
        Tile("", "tiles/00-garden/bee", new(150, 318), PieceSize, 12), Tile("", "tiles/00-garden/clover", new(330, 292), PieceSize, -8),
        Tile("", "tiles/00-garden/acorn", new(500, 322), PieceSize, 5), Tile("", "tiles/00-garden/pear", new(668, 330), PieceSize, -14),
        Tile("", "tiles/00-garden/bluebell", new(166, 110), PieceSize, 6), Tile("", "tiles/00-garden/snail", new(662, 120), PieceSize, -5),
    ];

    static Image CreateCoveredTile(string name, Vector2 position, float angle)
    {
        var piece = Tile(name, FlowerPicture, position, PieceSize, angle);
        piece.Add(new Image("table/cover") { Name = name == "middle" ? "cover" : "", Y = 66, Size = new(PieceSize + 6, 142) });
        return piece;
    }

    static Image CreateHand(Vector2 tip) => new("level/hand")
    {
        Name = "hand", Anchor = Anchor.TopLeft, Pivot = new(0.58f, 0.96f), Position = tip + new Vector2(20, 24), Size = new(150, 195), Rotation = 150,
    };
}
