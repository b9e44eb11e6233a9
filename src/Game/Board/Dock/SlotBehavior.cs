using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>One place of the dock's tray.</summary>
public sealed class SlotBehavior : Image
{
    const float DrawnWidth = 124;

    readonly Image lost;
    float rest;

    public SlotBehavior(Vector2 position, float width, string picture = "level/dock-place") : base(picture)
    {
        Anchor = Anchor.TopLeft;
        Order = DrawOrder.Slot;
        Position = position;
        Zoom = rest = width / DrawnWidth;
        lost = Add(new Image("level/dock-place-lost") { Anchor = Anchor.Center, Alpha = 0 });
    }

    /// <summary>The colour in which it lies when the level is lost.</summary>
    public void Redden(float share, float seconds) => lost.FadeTo(share, seconds);

    /// <summary>Makes room for another place.</summary>
    /// <param name="index">Its number in the row, along which the movement runs.</param>
    public void ChangePosition(Vector2 position, float width, int index)
    {
        rest = width / DrawnWidth;
        Swing(this, position, rest, index);
    }

    /// <summary>The movement of a place that makes room, and of the tile that lies in it.</summary>
    public static void Swing(Visual visual, Vector2 position, float zoom, int index)
    {
        visual.KillTweens();
        visual.MoveTo(position, 0.3f).With(Ease.OutBack).After(0.03f * index);
        visual.ScaleTo(zoom, 0.3f).After(0.03f * index);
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
