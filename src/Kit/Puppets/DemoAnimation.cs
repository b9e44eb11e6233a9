using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A framed, looped animation that explains a part of the game. Its size is 820 x 620 units.</summary>
public class DemoAnimation : Puppet
{
    const float DockTileWidth = 92;

    /// <summary>The animation must have the name "show".</summary>
    protected DemoAnimation(string picture, AnimationClip animation, params IEnumerable<Box> parts) : base("show")
    {
        Size = new(820, 620);
        Children = [new Skin(picture), .. parts];
        Animations = [animation];
    }

    protected override void OnCreate() => Play("show", loops: true);

    /// <summary>Creates a small dock with a tile of each given kind.</summary>
    protected static IEnumerable<Box> Dock(params string[] kinds) =>
    [
        new Image("level/dock-tray") { Anchor = Anchor.TopLeft, Position = new(410, 536), Size = new(800, 178) },
        .. Enumerable.Range(0, 7).Select(i =>
            new Image("level/dock-place")
            {
                Anchor = Anchor.TopLeft, Position = DockPosition(i) + new Vector2(0, 2), Size = new(DockTileWidth, 101),
            }),
        .. kinds.Select((kind, i) => DockTile(kind, $"tiles/00-garden/{kind}", i)),
    ];

    protected static Vector2 DockPosition(int index) => new(112 + 99.3f * index, 532);

    protected static Image DockTile(string name, string picture, int index) => Tile(name, picture, DockPosition(index), DockTileWidth);

    protected static Image Tile(string name, string picture, Vector2 position, float width, float angle = 0) => new("level/tile")
    {
        Name = name, Anchor = Anchor.TopLeft, Position = position, Size = new(width, width * 1.08f), Rotation = angle,
        Children = [new Image(picture) { Y = width * 0.5f, Size = new(width * 0.8f, width * 0.8f) }],
    };
}
