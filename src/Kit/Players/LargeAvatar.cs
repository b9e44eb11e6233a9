using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A player's picture in a ring, for sizes of 130 units and more.</summary>
public sealed class LargeAvatar : Box
{
    readonly Icon ring, animal;

    public LargeAvatar(Portrait portrait) : base("avatar")
    {
        Size = new(404, 404);
        Children = [ring = new("portraits/frame-leaf"), animal = new(portrait.LargePicture)];
        Portrait = portrait;
    }

    public Portrait Portrait
    {
        get;
        set
        {
            field = value;
            ring.Picture = Picture.Find($"portraits/frame-{value.Background.Name}");
            animal.Picture = Picture.Find(value.LargePicture);
        }
    }
}
