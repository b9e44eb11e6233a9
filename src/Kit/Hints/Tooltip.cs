using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Explains the thing that was tapped: a bubble above or below it, wherever there is room, that swells from the tail at the thing.
/// The next press closes it, and so does the thing when it moves away, as in a list.</summary>
public sealed class Bubble : LayoutBox
{
    const float Margin = 20, Corner = 92, WidestText = 540, Stray = 30;
    const float SwellTime = 0.2f, FadeTime = 0.15f;

    /// <summary>How far the tail lies over the bubble: one that hangs from it, and one that stands on it.</summary>
    const float Overlap = 24, OverlapAbove = 10;

    readonly Visual about;
    readonly Box content;
    readonly Vector2 padding;
    readonly Image tail, tailAbove;
    readonly bool isBelow;
    IReadOnlyList<Visual> spared = [];
    Vector2 home;
    long firstFrame;

    Bubble(Visual about, Box content, Vector2 padding, bool isBelow) : base("bubble")
    {
        (this.about, this.content, this.padding, this.isBelow) = (about, content, padding, isBelow);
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

    /// <param name="seconds">After this long it goes by itself: where it would hide what is played with.</param>
    /// <param name="spared">What it rather does not lie over.</param>
    public static Bubble Show(Visual about, string text, float? seconds = null, params IReadOnlyList<Visual> spared)
    {
        var style = Look.Text with { Size = 38 };
        var width = MathF.Min(WidestText, new TextLayout(text, style).Size.X + 1);
        var label = new Label(text, style) { Wraps = true, Hugs = true, Width = width };
        var bubble = new Bubble(about, label, new(54, 28), isBelow: false) { spared = spared };
        if (seconds is not { } stay) return Show(about, bubble);
        // Over the buttons, too: at the top of a level they would cover its words.
        Overlay.I.Add(bubble).Scope.After(stay, () => bubble.FadeTo(0, FadeTime).Then(() => bubble.Destroy()));
        return bubble;
    }

    /// <summary>What is in a present, three to a line.</summary>
    public static Bubble Show(Visual about, params Amount[] things) =>
        Show(about, new Grid { Columns = 3, Cell = new(130, 130), Gap = new(10, 10), Children = things });

    /// <summary>With a content of its own size, such as a <see cref="Row"/>.</summary>
    /// <param name="isBelow">Whether it rather hides what lies below the thing.</param>
    public static Bubble Show(Visual about, Box content, bool isBelow = false) => Show(about, new Bubble(about, content, new(44), isBelow));

    static Bubble Show(Visual about, Bubble bubble) => about.Above<Canvas>()!.Add(bubble);

    public override void Arrange()
    {
        Size = content.Area.Size + 2 * padding;
        var canvas = Above<Canvas>()!;
        var target = about.CanvasArea;
        var room = tail.Height - Overlap;
        var isAbove = target.Y - Height - room > Margin && !(isBelow && target.Bottom + room + Height < canvas.Area.Height - Margin);
        // In its middle over the thing, or else as far aside as its tail allows.
        var middle = target.Center.X - Width / 2;
        float[] lefts = spared.Count == 0 ? [middle] : [middle, target.Center.X - Corner, target.Center.X + Corner - Width];
        (isAbove, var left) = new[] { isAbove, !isAbove }
            .SelectMany(above => lefts.Select(left => (IsAbove: above, Left: Math.Clamp(left, Margin, canvas.Area.Width - Margin - Width))))
            .MinBy(place => spared.Count(thing => thing.CanvasArea.Meets(AreaAt(place.IsAbove, place.Left))));
        (tail.Active, tailAbove.Active) = (isAbove, !isAbove);
        var tip = tail.X = tailAbove.X = Math.Clamp(target.Center.X - left, Corner, Width - Corner);
        // It stands on the end of its tail, and grows from there.
        Pivot = new(tip / Width, isAbove ? 1 + room / Height : -room / Height);
        Position = new(left + tip, isAbove ? target.Y : target.Bottom);

        Rect AreaAt(bool above, float left) => new(left, above ? target.Y - room - Height : target.Bottom + room, Width, Height);
    }

    protected override void OnStart()
    {
        (home, firstFrame) = (about.CanvasArea.Center, Game.Clock.Frame);
        Alpha = 0;
        this.FadeTo(1, FadeTime);
        Zoom = 0.6f;
        this.ScaleTo(1, SwellTime).With(Ease.OutBack);
    }

    protected override void OnFrame()
    {
        // In its first frame, that is the press that has opened it.
        var isPressed = Game.Pointers.WasPressed && Game.Clock.Frame > firstFrame;
        if (isPressed || !about.IsActive || Vector2.Distance(about.CanvasArea.Center, home) > Stray) Destroy();
    }
}
