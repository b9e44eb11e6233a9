using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A picture stretched over its parent.</summary>
public class Skin : Image
{
    public Skin(string picture) : base(picture)
    {
        Anchor = Anchor.Fill;
        Size = default;
    }
}
