using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>A slot of the dock.</summary>
public sealed class SlotBehavior : Image
{
    const float PictureWidth = 124;

    readonly Image redOverlay;
    float normalZoom;

    public SlotBehavior(Vector2 position, float width, string picture = "level/dock-place") : base(picture)
    {
        Anchor = Anchor.TopLeft;
        Order = DrawOrder.Slot;
        Position = position;
        Zoom = normalZoom = width / PictureWidth;
        redOverlay = Add(new Image("level/dock-place-lost") { Anchor = Anchor.Center, Alpha = 0 });
    }

    /// <summary>Turns the slot red after a loss, or back.</summary>
    public void Redden(float opacity, float seconds) => redOverlay.FadeTo(opacity, seconds);

    /// <summary>Moves the slot to make space for another one.</summary>
    /// <param name="index">Index in the dock. Slots with a higher index start to move a little later.</param>
    public void ChangePosition(Vector2 position, float width, int index)
    {
        normalZoom = width / PictureWidth;
        MoveAside(this, position, normalZoom, index);
    }

    /// <summary>Moves a slot or a tile to make space for another slot.</summary>
    public static void MoveAside(Visual visual, Vector2 position, float zoom, int index)
    {
        visual.KillTweens();
        visual.MoveTo(position, 0.3f).With(Ease.OutBack).After(0.03f * index);
        visual.ScaleTo(zoom, 0.3f).After(0.03f * index);
    }

    public void OnTileLanded()
    {
        Sounds.I.Play("tileLand");
        this.Sequence().Append(this.ScaleTo(normalZoom * 1.08f, 0.06f)).Append(this.ScaleTo(normalZoom, 0.14f));
    }

    /// <summary>Shows an added slot, which is hidden at first.</summary>
    public void Appear()
    {
        Active = true;
        Zoom = 0;
        this.ScaleTo(normalZoom, 0.3f).With(Ease.OutBack);
    }
}
