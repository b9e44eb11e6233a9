using Trillium.Engine;

namespace Trillium.Kit;

public class CloseButton : Control
{
    const float PressDepth = 8;

    public CloseButton() : base("close")
    {
        Size = new(112, 122);
        var face = new Skin("kit/close#face");
        Children = [new SoftShadow(), new Skin("kit/close#depth"), face, new PressEffect(face, PressDepth)];
    }
}
