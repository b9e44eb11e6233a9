using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Ads;

/// <summary>A play without words in one of our scenes, over the whole canvas. Its act "film" is what happens.</summary>
abstract class Film : Puppet
{
    public const float Length = 5;

    protected Film(string scene, params Box[] things) : base(scene)
    {
        (Anchor, Size) = (Anchor.Fill, default);
        Children = [new Skin($"scenes/{scene}") { Name = "scene" }, .. things];
    }

    /// <summary>A picture in its own proportions; as everywhere, x counts from the middle line and y from the top.</summary>
    protected static Image Thing(string name, string picture, float x, float y, float width)
    {
        var thing = new Image(picture) { Name = name, Position = new(x, y) };
        thing.Size *= width / thing.Width;
        return thing;
    }
}
