using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Ads;

/// <summary>A short animation over the whole canvas, in one of the game's scenes. Its clip "film" contains all movements.</summary>
abstract class Film : Puppet
{
    /// <summary>In seconds.</summary>
    public const float Length = 5;

    protected Film(string scene, params Box[] content) : base(scene)
    {
        (Anchor, Size) = (Anchor.Fill, default);
        Children = [new Skin($"scenes/{scene}") { Name = "scene" }, .. content];
    }

    /// <summary>Creates a picture with its original proportions. As everywhere, x is relative to the middle and y to the top.</summary>
    protected static Image CreateImage(string name, string picture, float x, float y, float width)
    {
        var image = new Image(picture) { Name = name, Position = new(x, y) };
        image.Size *= width / image.Width;
        return image;
    }
}
