using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A paper panel without a title ribbon.</summary>
public class Card : Box
{
    public Card() : base("card")
    {
        Size = new(860, 960);
        Children = [new Box { Anchor = Anchor.Fill, Size = new(-40, -10), Children = [new SoftShadow()] }, new Skin("kit/card")];
    }
}
