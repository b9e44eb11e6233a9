using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Explains the control that was tapped, above or below it. Closes at the next press, or when the control moves away.</summary>
public sealed class Tooltip : LayoutBox
{
    const float Margin = 20, Corner = 92, MaxTextWidth = 540, MaxOwnerMovement = 30;
    const float GrowTime = 0.2f, FadeTime = 0.15f;

    /// <summary>Overlap of the tail and the body, below the body and above it.</summary>
    const float Overlap = 24, OverlapAbove = 10;

    readonly Visual owner;
    readonly Box content;
    readonly Vector2 padding;
    readonly Image tail, tailAbove;
    readonly bool isBelow;
    IReadOnlyList<Visual> avoidCovering = [];
    Vector2 ownerPosition;
    long firstFrame;

    Tooltip(Visual owner, Box content, Vector2 padding, bool isBelow) : base("bubble")
    {
        (this.owner, this.content, this.padding, this.isBelow) = (owner, content, padding, isBelow);
        Anchor = Anchor.TopLeft;
        content.Anchor = Anchor.Center;
        Children =
        [
            new SoftShadow(), new Skin("kit/bubble"),
            tail = new("kit/bubble-tail") { Anchor = Anchor.BottomLeft, Pivot = new(0.5f, 0), Y = -Overlap },
            tailAbove = new("kit/bubble-tail-up") { Anchor = Anchor.TopLeft, Pivot = new(0.5f, 1), Y = OverlapAbove },
            content,
        ];
    }

    /// <param name="seconds">Closes it after this time, where it would cover controls that the player needs.</param>
    public static Tooltip Show(Visual owner, string text, float? seconds = null, params IReadOnlyList<Visual> avoidCovering)
    {
        var style = Look.Text with { Size = 38 };
        var width = MathF.Min(MaxTextWidth, new TextLayout(text, style).Size.X + 1);
        var label = new Label(text, style) { Wraps = true, AutoSize = true, Width = width };
        var tooltip = new Tooltip(owner, label, new(54, 28), isBelow: false) { avoidCovering = avoidCovering };
        if (seconds is not { } duration) return Show(owner, tooltip);
        // On the overlay, so that it is also above the buttons: at the top of a level they would cover its text.
        Overlay.I.Add(tooltip).Scope.After(duration, () => tooltip.FadeTo(0, FadeTime).Then(() => tooltip.Destroy()));
        return tooltip;
    }

    /// <summary>Shows the contents of a gift, three per row.</summary>
    public static Tooltip Show(Visual owner, params AmountIcon[] contents) =>
        Show(owner, new Grid { Columns = 3, Cell = new(130, 130), Gap = new(10, 10), Children = contents });

    /// <summary>The content must have a size of its own, as a <see cref="Row"/> has.</summary>
    /// <param name="isBelow">Whether to prefer the space below the owner.</param>
    public static Tooltip Show(Visual owner, Box content, bool isBelow = false) => Show(owner, new Tooltip(owner, content, new(44), isBelow));

    static Tooltip Show(Visual owner, Tooltip tooltip) => owner.FindParent<Canvas>()!.Add(tooltip);

    public override void Arrange()
    {
        Size = content.Area.Size + 2 * padding;
        var canvas = FindParent<Canvas>()!;
        var target = owner.CanvasArea;
        var tailHeight = tail.Height - Overlap;
        var isAbove = target.Y - Height - tailHeight > Margin && !(isBelow && target.Bottom + tailHeight + Height < canvas.Area.Height - Margin);
        // Centred on the owner, or as far to the side as the tail allows.
        var middle = target.Center.X - Width / 2;
        float[] lefts = avoidCovering.Count == 0 ? [middle] : [middle, target.Center.X - Corner, target.Center.X + Corner - Width];
        (isAbove, var left) = new[] { isAbove, !isAbove }
            .SelectMany(above => lefts.Select(left => (IsAbove: above, Left: Math.Clamp(left, Margin, canvas.Area.Width - Margin - Width))))
            .MinBy(candidate => avoidCovering.Count(visual => visual.CanvasArea.IntersectsWith(AreaAt(candidate.IsAbove, candidate.Left))));
        (tail.Active, tailAbove.Active) = (isAbove, !isAbove);
        var tip = tail.X = tailAbove.X = Math.Clamp(target.Center.X - left, Corner, Width - Corner);
        // The pivot is the tip of the tail, from which it grows.
        Pivot = new(tip / Width, isAbove ? 1 + tailHeight / Height : -tailHeight / Height);
        Position = new(left + tip, isAbove ? target.Y : target.Bottom);

        Rect AreaAt(bool above, float left) => new(left, above ? target.Y - tailHeight - Height : target.Bottom + tailHeight, Width, Height);
    }

    protected override void OnStart()
    {
        (ownerPosition, firstFrame) = (owner.CanvasArea.Center, Game.Clock.Frame);
        Alpha = 0;
        this.FadeTo(1, FadeTime);
        Zoom = 0.6f;
        this.ScaleTo(1, GrowTime).With(Ease.OutBack);
    }

    protected override void OnFrame()
    {
        // In the first frame the press is the one that has opened it.
        var isPressed = Game.Pointers.WasPressed && Game.Clock.Frame > firstFrame;
        if (isPressed || !owner.IsActive || Vector2.Distance(owner.CanvasArea.Center, ownerPosition) > MaxOwnerMovement) Destroy();
    }
}
