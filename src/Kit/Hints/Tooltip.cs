using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>A speech bubble that explains a control. Closes at the next press, or when the control moves or disappears.</summary>
public sealed class Tooltip : LayoutBox
{
    const float Margin = 20, TailInset = 92, MaxTextWidth = 540, MaxOwnerMovement = 30;
    const float GrowTime = 0.2f, FadeTime = 0.15f;

    /// <summary>How far the tail overlaps the bubble, if it is at the bubble's lower or at its upper edge.</summary>
    const float LowerTailOverlap = 24, UpperTailOverlap = 10;

    readonly Visual owner;
    readonly Box content;
    readonly Vector2 padding;
    readonly Image lowerTail, upperTail;
    readonly bool preferBelow;
    IReadOnlyList<Visual> visualsToAvoid = [];
    Vector2 ownerPosition;
    long firstFrame;

    Tooltip(Visual owner, Box content, Vector2 padding, bool preferBelow) : base("bubble")
    {
        (this.owner, this.content, this.padding, this.preferBelow) = (owner, content, padding, preferBelow);
        Anchor = Anchor.TopLeft;
        content.Anchor = Anchor.Center;
        Children =
        [
            new SoftShadow(), new Skin("kit/bubble"),
            lowerTail = new("kit/bubble-tail") { Anchor = Anchor.BottomLeft, Pivot = new(0.5f, 0), Y = -LowerTailOverlap },
            upperTail = new("kit/bubble-tail-up") { Anchor = Anchor.TopLeft, Pivot = new(0.5f, 1), Y = UpperTailOverlap },
            content,
        ];
    }

    /// <summary>Pictures to load when the game starts: a bubble appears at once, and cannot wait for them.</summary>
    public static IEnumerable<Picture> Pictures => new[] { "kit/bubble", "kit/bubble-tail", "kit/bubble-tail-up" }.Select(Picture.Find);

    /// <param name="seconds">Time after which the bubble closes even without a press; null for no limit.</param>
    public static Tooltip Show(Visual owner, string text, float? seconds = null, params IReadOnlyList<Visual> visualsToAvoid)
    {
        var style = Look.Text with { Size = 38 };
        var width = MathF.Min(MaxTextWidth, new TextLayout(text, style).Size.X + 1);
        var label = new Label(text, style) { Wraps = true, AutoSize = true, Width = width };
        var tooltip = new Tooltip(owner, label, new(54, 28), preferBelow: false) { visualsToAvoid = visualsToAvoid };
        if (seconds is not { } duration) return Show(owner, tooltip);
        // Bubbles with a time limit explain tiles. On the canvas of the level, the buttons at the top would cover their text.
        Overlay.I.Add(tooltip).Scope.After(duration, () => tooltip.FadeTo(0, FadeTime).Then(() => tooltip.Destroy()));
        return tooltip;
    }

    /// <summary>Shows a text whenever the mouse rests on the control, unless it is empty.</summary>
    public static void ShowOnHover(Control owner, Func<string> getText)
    {
        const float delay = 0.5f;
        Tween? timer = null;
        Tooltip? tooltip = null;
        owner.Entered += () => timer = owner.Scope.After(delay, () => tooltip = getText() is { Length: > 0 } text ? Show(owner, text) : null);
        owner.Pressed += _ => timer?.Kill();
        owner.Exited += () =>
        {
            timer?.Kill();
            tooltip?.Destroy();
        };
    }

    /// <summary>Shows the contents of a gift, three per row.</summary>
    public static Tooltip Show(Visual owner, params AmountIcon[] contents) =>
        Show(owner, new Grid { Columns = 3, CellSize = new(130, 130), Gap = new(10, 10), Children = contents });

    /// <summary>Shows any content in the bubble. The content must have a size of its own, as a <see cref="Row"/> has.</summary>
    /// <param name="preferBelow">Whether to prefer the space below the owner.</param>
    public static Tooltip Show(Visual owner, Box content, bool preferBelow = false) => Show(owner, new Tooltip(owner, content, new(44), preferBelow));

    static Tooltip Show(Visual owner, Tooltip tooltip) => owner.FindParent<Canvas>()!.Add(tooltip);

    public override void Arrange()
    {
        // While the bubble closes, its owner may no longer have a position.
        if (!owner.IsActive) return;
        Size = content.Area.Size + 2 * padding;
        var canvas = FindParent<Canvas>()!;
        var area = owner.CanvasArea;
        var tailHeight = lowerTail.Height - LowerTailOverlap;
        var isAbove = area.Y - Height - tailHeight > Margin && !(preferBelow && area.Bottom + tailHeight + Height < canvas.Area.Height - Margin);
        // Possible left edges: centred on the owner, or as far to either side as the tail allows.
        var centeredLeft = area.Center.X - Width / 2;
        float[] leftEdges = visualsToAvoid.Count == 0 ? [centeredLeft] : [centeredLeft, area.Center.X - TailInset, area.Center.X + TailInset - Width];
        (isAbove, var left) = new[] { isAbove, !isAbove }
            .SelectMany(above => leftEdges.Select(left => (IsAbove: above, Left: Math.Clamp(left, Margin, canvas.Area.Width - Margin - Width))))
            .MinBy(candidate => visualsToAvoid.Count(visual => visual.CanvasArea.IntersectsWith(GetArea(candidate.IsAbove, candidate.Left))));
        (lowerTail.Active, upperTail.Active) = (isAbove, !isAbove);
        var tailX = lowerTail.X = upperTail.X = Math.Clamp(area.Center.X - left, TailInset, Width - TailInset);
        // The bubble grows from the tip of its tail, so the pivot is there.
        Pivot = new(tailX / Width, isAbove ? 1 + tailHeight / Height : -tailHeight / Height);
        Position = new(left + tailX, isAbove ? area.Y : area.Bottom);

        Rect GetArea(bool above, float left) => new(left, above ? area.Y - tailHeight - Height : area.Bottom + tailHeight, Width, Height);
    }

    protected override void OnCreate()
    {
        Alpha = 0;
        this.FadeTo(1, FadeTime);
        this.Appear(seconds: GrowTime);
    }

    protected override void OnStart() => (ownerPosition, firstFrame) = (owner.CanvasArea.Center, Game.Clock.Frame);

    protected override void OnFrame()
    {
        // In the first frame, the press may be the one that has opened the bubble.
        var isPressed = Game.Pointers.WasPressed && Game.Clock.Frame > firstFrame;
        if (isPressed || !owner.IsActive || Vector2.Distance(owner.CanvasArea.Center, ownerPosition) > MaxOwnerMovement) Destroy();
    }
}
