using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>A picture of the collection in a wooden frame.</summary>
public sealed class PictureFrame : Box
{
    public PictureFrame(PuzzlePicture picture) : base("frame")
    {
        (picture.Anchor, picture.Position, picture.Size) = (Anchor.TopLeft, new(450, 396.5f), new(736, 613));
        var wood = new Image(SeasonArt.FindPicture("collection/frame")) { Anchor = Anchor.Center };
        (Picture, Size, Children) = (picture, wood.Size, [picture, wood]);
    }

    public PuzzlePicture Picture { get; }
}
