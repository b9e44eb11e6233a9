using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>A looping animation that shows what a booster does.</summary>
public sealed class BoosterAnimation : DemoAnimation
{
    const string SampleTilePicture = "tiles/00-garden/trillium";

    BoosterAnimation(AnimationClip clip, params IEnumerable<Box> parts) : base("shop/booster-stage", clip, parts) { }

    // The tiles drift towards the magnet and back.
    static readonly AnimationClip magnet = new AnimationClip("show", 2.2f)
        .Move("left", (0, 0, 0), (1.1f, 13, 9), (2.2f, 0, 0)).Turn("left", (0, 0), (1.1f, 4), (2.2f, 0))
        .Move("middle", (0, 0, 0), (1.1f, 0, 16), (2.2f, 0, 0))
        .Move("right", (0, 0, 0), (1.1f, -13, 9), (2.2f, 0, 0)).Turn("right", (0, 0), (1.1f, -4), (2.2f, 0))
        .Scale("arcs", (0, 1.25f), (0.55f, 0.9f), (1.1f, 1.25f), (1.65f, 0.9f), (2.2f, 1.25f))
        .Fade("arcs", (0, 0), (0.25f, 1), (0.55f, 0), (1.1f, 0), (1.35f, 1), (1.65f, 0));

    // The last tile leaps out of the dock, back to its place on the board.
    static readonly AnimationClip undo = new AnimationClip("show", 2.8f)
        .Move("last", (0, 0, 0), (0.6f, 0, 0), (0.95f, 130, -410, Ease.OutQuad), (1.25f, 260, -366, Ease.InQuad), (2.4f, 260, -366), (2.8f, 0, 0))
        .Scale("last", (0.6f, 1), (1.25f, 1.4f), (2.4f, 1.4f), (2.401f, 1))
        .Turn("last", (0.6f, 0), (1.25f, 360, Ease.InOutSine), (2.4f, 360), (2.401f, 0))
        .Fade("last", (2.3f, 1), (2.45f, 0), (2.65f, 0), (2.8f, 1))
        .Turn("sign", (0, 0), (0.3f, 8), (0.75f, -12, Ease.OutBack), (1.6f, 0), (2.8f, 0))
        .Scale("sign", (0, 1), (0.75f, 1.06f), (1.6f, 1), (2.8f, 1));

    // Four tiles swap places around the booster's icon.
    static readonly AnimationClip shuffle = new AnimationClip("show", 3.2f)
        .Move("one", (0, 0, 0), (0.4f, 0, 0), (1.2f, 520, 20), (2, 520, 20), (2.8f, 0, 0))
        .Move("two", (0, 0, 0), (0.4f, 0, 0), (1.2f, -520, 240), (2, -520, 240), (2.8f, 0, 0))
        .Move("three", (0, 0, 0), (0.4f, 0, 0), (1.2f, 520, -20), (2, 520, -20), (2.8f, 0, 0))
        .Move("four", (0, 0, 0), (0.4f, 0, 0), (1.2f, -520, -240), (2, -520, -240), (2.8f, 0, 0))
        .Scale("sign", (0.3f, 1), (0.7f, 1.1f), (1.2f, 1), (1.9f, 1), (2.3f, 1.1f), (2.8f, 1));

    // A tile drops into the last slot, which stands for the added one.
    static readonly AnimationClip extraSlot = new AnimationClip("show", 2.6f)
        .Scale("sign", (0, 1), (0.3f, 1.08f), (0.6f, 1), (2.6f, 1))
        .Move("new", (0, 0, -330), (0.7f, 0, -330), (1.15f, 0, 0, Ease.InQuad), (2.6f, 0, 0))
        .Fade("new", (0, 0), (0.3f, 1), (2.3f, 1), (2.5f, 0), (2.6f, 0))
        .Scale("new", (1.14f, 1, 1), (1.22f, 1.08f, 0.9f), (1.4f, 1, 1));

    // The cloud shakes, lightning flashes, and three tiles vanish.
    static readonly AnimationClip thunder = new AnimationClip("show", 3)
        .Turn("sign", (0.4f, 0), (0.5f, -5), (0.6f, 5), (0.7f, -5), (0.8f, 5), (0.9f, 0))
        .Scale("sign", (0.8f, 1), (0.95f, 1.12f, Ease.OutQuad), (1.3f, 1))
        .Fade("flash", (0.85f, 0), (0.92f, 1), (1.05f, 0.25f), (1.12f, 0.9f), (1.5f, 0))
        .Scale("left", (1, 1), (1.3f, 0, Ease.InBack), (2.4f, 0), (2.8f, 1, Ease.OutBack))
        .Scale("middle", (1.06f, 1), (1.36f, 0, Ease.InBack), (2.5f, 0), (2.9f, 1, Ease.OutBack))
        .Scale("right", (1.12f, 1), (1.42f, 0, Ease.InBack), (2.6f, 0), (3, 1, Ease.OutBack));

    // The clock rings, and the added minute appears beside it.
    static readonly AnimationClip moreTime = new AnimationClip("show", 2.6f)
        .Turn("sign", (0.3f, 0), (0.38f, -6), (0.48f, 6), (0.58f, -6), (0.68f, 6), (0.78f, -4), (0.9f, 0))
        .Scale("more", (0.5f, 0), (0.9f, 1, Ease.OutBack), (2.1f, 1), (2.3f, 0))
        .Move("more", (0.5f, -120, 90), (0.9f, 0, 0));

    public static BoosterAnimation CreateMagnet() => new(
        magnet,
        Tile("left", SampleTilePicture, new(174, 250), 170, -20), Tile("right", SampleTilePicture, new(646, 250), 170, 20),
        Tile("middle", SampleTilePicture, new(410, 166), 188, 4),
        new Image("effects/ring") { Name = "arcs", Anchor = Anchor.TopLeft, Position = new(410, 300), Size = new(330, 200), Tint = "#FFFDF0" },
        CreateIcon(BoosterType.Hint, new(410, 462), new(316, 362), -5));

    public static BoosterAnimation CreateUndo() => new(undo,
    [
        .. Dock("bee", "acorn", "clover"),
        DockTile("last", SampleTilePicture, 3), CreateIcon(BoosterType.TileReturn, new(290, 250), new(330, 295), 0),
    ]);

    public static BoosterAnimation CreateShuffle() => new(
        shuffle,
        Tile("one", SampleTilePicture, new(150, 190), 150, -8), Tile("two", "tiles/00-garden/bee", new(670, 190), 150, 8),
        Tile("three", "tiles/00-garden/clover", new(150, 430), 150, 6), Tile("four", "tiles/00-garden/acorn", new(670, 430), 150, -6),
        CreateIcon(BoosterType.Shuffle, new(410, 310), new(370, 305), 0));

    public static BoosterAnimation CreateExtraSlot() => new(extraSlot,
    [
        .. Dock("bee", "acorn", "pear", "clover", "sunflower", "strawberry"),
        DockTile("new", SampleTilePicture, 6), CreateIcon(BoosterType.ExtraBox, new(230, 240), new(300, 300), -4),
    ]);

    public static BoosterAnimation CreateThunder() => new(
        thunder,
        Tile("left", SampleTilePicture, new(196, 420), 170, -9), Tile("right", SampleTilePicture, new(640, 424), 170, 8),
        Tile("middle", SampleTilePicture, new(418, 470), 182, 2),
        new Image("effects/glow") { Name = "flash", Anchor = Anchor.TopLeft, Position = new(414, 420), Size = new(900, 620), Tint = "#FFF6C8" },
        CreateIcon(TimedBooster.Thunder.LargePicture, new(410, 196), new(340, 340), 0));

    public static BoosterAnimation CreateMoreTime() => new(
        moreTime,
        CreateIcon(TimedBooster.ExtraTime.LargePicture, new(390, 318), new(440, 440), 0),
        new Label("+1:00", Look.Title(Look.Leaf, 104)) { Name = "more", Anchor = Anchor.TopLeft, Position = new(630, 150), Size = new(320, 130) });

    public static BoosterAnimation CreateFrozenClock() => new(
        moreTime,
        CreateIcon("icons/clock-frozen", new(390, 318), new(440, 440), 0),
        new Label("0:10", Look.Title(Look.Sky, 104)) { Name = "more", Anchor = Anchor.TopLeft, Position = new(630, 150), Size = new(320, 130) });

    static Image CreateIcon(BoosterType booster, Vector2 position, Vector2 size, float angle) =>
        CreateIcon(booster.LargePicture, position, size, angle);

    static Image CreateIcon(string picture, Vector2 position, Vector2 size, float angle) =>
        new(picture) { Name = "sign", Anchor = Anchor.TopLeft, Position = position, Size = size, Rotation = angle };
}
