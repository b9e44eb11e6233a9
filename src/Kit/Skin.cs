using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A picture stretched over the box it stands on.</summary>
public class Skin : Image
{
    public Skin(string picture) : base(picture)
    {
        Anchor = Anchor.Fill;
        Size = default;
    }
}
