using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A picture that is stretched to the size of its parent.</summary>
public class Skin : Image
{
    public Skin(string picture) : base(picture)
    {
        Anchor = Anchor.Fill;
        Size = default;
    }
}
