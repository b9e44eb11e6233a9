using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>Shows what a booster does, over and over.</summary>
public sealed class BoosterStage : Puppet
{
    const string Kind = "tiles/00-garden/trillium";
    const float TileInDock = 92;

    BoosterStage(Act act, params IEnumerable<Box> parts) : base("show")
    {
        Size = new(820, 620);
        Children = [new Skin("shop/booster-stage"), .. parts];
        Acts = [act];
    }

    protected override void OnCreate() => Play("show", loops: true);

    // The tiles drift towards the magnet and back.
    static readonly Act magnet = new Act("show", 2.2f)
        .Move("left", (0, 0, 0), (1.1f, 13, 9), (2.2f, 0, 0)).Turn("left", (0, 0), (1.1f, 4), (2.2f, 0))
        .Move("middle", (0, 0, 0), (1.1f, 0, 16), (2.2f, 0, 0))
        .Move("right", (0, 0, 0), (1.1f, -13, 9), (2.2f, 0, 0)).Turn("right", (0, 0), (1.1f, -4), (2.2f, 0))
        .Scale("arcs", (0, 1.25f), (0.55f, 0.9f), (1.1f, 1.25f), (1.65f, 0.9f), (2.2f, 1.25f))
        .Fade("arcs", (0, 0), (0.25f, 1), (0.55f, 0), (1.1f, 0), (1.35f, 1), (1.65f, 0));

    // The last tile leaps out of the dock, back to its place on the board.
    static readonly Act undo = new Act("show", 2.8f)
        .Move("last", (0, 0, 0), (0.6f, 0, 0), (0.95f, 130, -410, Ease.OutQuad), (1.25f, 260, -366, Ease.InQuad), (2.4f, 260, -366), (2.8f, 0, 0))
        .Scale("last", (0.6f, 1), (1.25f, 1.4f), (2.4f, 1.4f), (2.401f, 1))
        .Turn("last", (0.6f, 0), (1.25f, 360, Ease.InOutSine), (2.4f, 360), (2.401f, 0))
        .Fade("last", (2.3f, 1), (2.45f, 0), (2.65f, 0), (2.8f, 1))
        .Turn("sign", (0, 0), (0.3f, 8), (0.75f, -12, Ease.OutBack), (1.6f, 0), (2.8f, 0))
        .Scale("sign", (0, 1), (0.75f, 1.06f), (1.6f, 1), (2.8f, 1));

    // Four tiles change places round the crossing ways.
    static readonly Act shuffle = new Act("show", 3.2f)
        .Move("one", (0, 0, 0), (0.4f, 0, 0), (1.2f, 520, 20), (2, 520, 20), (2.8f, 0, 0))
        .Move("two", (0, 0, 0), (0.4f, 0, 0), (1.2f, -520, 240), (2, -520, 240), (2.8f, 0, 0))
        .Move("three", (0, 0, 0), (0.4f, 0, 0), (1.2f, 520, -20), (2, 520, -20), (2.8f, 0, 0))
        .Move("four", (0, 0, 0), (0.4f, 0, 0), (1.2f, -520, -240), (2, -520, -240), (2.8f, 0, 0))
        .Scale("sign", (0.3f, 1), (0.7f, 1.1f), (1.2f, 1), (1.9f, 1), (2.3f, 1.1f), (2.8f, 1));

    // A tile finds room where none was left.
    static readonly Act extraPlace = new Act("show", 2.6f)
        .Scale("sign", (0, 1), (0.3f, 1.08f), (0.6f, 1), (2.6f, 1))
        .Move("new", (0, 0, -330), (0.7f, 0, -330), (1.15f, 0, 0, Ease.InQuad), (2.6f, 0, 0))
        .Fade("new", (0, 0), (0.3f, 1), (2.3f, 1), (2.5f, 0), (2.6f, 0))
        .Scale("new", (1.14f, 1, 1), (1.22f, 1.08f, 0.9f), (1.4f, 1, 1));

    public static BoosterStage Magnet() => new(
        magnet,
        Tile("left", Kind, new(174, 250), 170, -20), Tile("right", Kind, new(646, 250), 170, 20), Tile("middle", Kind, new(410, 166), 188, 4),
        new Image("effects/ring") { Name = "arcs", Anchor = Anchor.TopLeft, Position = new(410, 300), Size = new(330, 200), Tint = "#FFFDF0" },
        Sign(BoosterType.Hint, new(410, 462), new(316, 362), -5));

    public static BoosterStage Undo() => new(
        undo,
    [
        .. Dock("bee", "acorn", "clover"),
        Tile("last", Kind, PlaceInDock(3), TileInDock), Sign(BoosterType.TileReturn, new(290, 250), new(330, 295), 0),
    ]);

    public static BoosterStage Shuffle() => new(
        shuffle,
        Tile("one", Kind, new(150, 190), 150, -8), Tile("two", "tiles/00-garden/bee", new(670, 190), 150, 8),
        Tile("three", "tiles/00-garden/clover", new(150, 430), 150, 6), Tile("four", "tiles/00-garden/acorn", new(670, 430), 150, -6),
        Sign(BoosterType.Shuffle, new(410, 310), new(370, 305), 0));

    public static BoosterStage ExtraPlace() => new(
        extraPlace,
    [
        .. Dock("bee", "acorn", "pear", "clover", "sunflower", "strawberry"),
        Tile("new", Kind, PlaceInDock(6), TileInDock), Sign(BoosterType.ExtraBox, new(230, 240), new(300, 300), -4),
    ]);

    /// <summary>The dock as it lies in a level, made smaller: seven places, the first of them taken.</summary>
    static IEnumerable<Box> Dock(params string[] kinds) =>
    [
        new Image("level/dock-tray") { Anchor = Anchor.TopLeft, Position = new(410, 536), Size = new(800, 178) },
        .. Enumerable.Range(0, 7).Select(i =>
            new Image("level/dock-place") { Anchor = Anchor.TopLeft, Position = PlaceInDock(i) + new Vector2(0, 2), Size = new(TileInDock, 101) }),
        .. kinds.Select((kind, i) => Tile(kind, $"tiles/00-garden/{kind}", PlaceInDock(i), TileInDock)),
    ];

    static Vector2 PlaceInDock(int index) => new(112 + 99.3f * index, 532);

    static Image Tile(string name, string picture, Vector2 place, float width, float angle = 0) => new("level/tile")
    {
        Name = name, Anchor = Anchor.TopLeft, Position = place, Size = new(width, width * 1.08f), Rotation = angle,
        Children = [new Image(picture) { Y = width * 0.5f, Size = new(width * 0.8f, width * 0.8f) }],
    };

    static Image Sign(BoosterType booster, Vector2 place, Vector2 size, float angle) =>
        new(booster.LargePicture) { Name = "sign", Anchor = Anchor.TopLeft, Position = place, Size = size, Rotation = angle };
}
