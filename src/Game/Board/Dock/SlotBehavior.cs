using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>One place of the dock's tray.</summary>
public sealed class SlotBehavior : Image
{
    const float DrawnWidth = 124;

    float rest;

    public SlotBehavior(Vector2 position, float width) : base("level/dock-place")
    {
        Anchor = Anchor.TopLeft;
        Order = DrawOrder.Slot;
        Position = position;
        Zoom = rest = width / DrawnWidth;
    }

    /// <summary>Makes room for another place, with a swing.</summary>
    public void ChangePosition(Vector2 position, float width, float delay)
    {
        rest = width / DrawnWidth;
        this.MoveTo(position, 0.3f).With(Ease.OutBack).After(delay);
        this.ScaleTo(rest, 0.3f).After(delay);
    }

    /// <summary>Gives way to a tile that drops into it.</summary>
    public void Touch()
    {
        Sounds.I.Play("tileLand");
        this.Sequence().Append(this.ScaleTo(rest * 1.08f, 0.06f)).Append(this.ScaleTo(rest, 0.14f));
    }

    /// <summary>Comes into sight: an added place stays unseen until its booster has arrived.</summary>
    public void Appear()
    {
        Active = true;
        Zoom = 0;
        this.ScaleTo(rest, 0.3f).With(Ease.OutBack);
    }
}
