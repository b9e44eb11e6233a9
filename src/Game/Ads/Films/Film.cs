using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Ads;

/// <summary>A short animated ad. Its animation clip "film" moves the pictures.</summary>
abstract class Film : Puppet
{
    /// <summary>In seconds.</summary>
    public const float Length = 5;

    protected Film(string scene, params Box[] content) : base(scene)
    {
        (Anchor, Size) = (Anchor.Fill, default);
        Children = [new Skin($"scenes/{scene}") { Name = "scene" }, .. content];
    }

    /// <summary>x is measured from the middle of the canvas, y from its top.</summary>
    protected static Image CreateImage(string name, string picture, float x, float y, float width)
    {
        var image = new Image(picture) { Name = name, Position = new(x, y) };
        image.Size *= width / image.Width;
        return image;
    }
}
