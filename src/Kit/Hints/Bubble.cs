using System.Numerics;
using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Explains the thing that was tapped: a bubble above or below it, wherever there is room, its tail at the thing.
/// The next press closes it, and so does the thing when it moves away, as in a list.</summary>
public sealed class Bubble : LayoutBox
{
    const float Padding = 44, Margin = 20, TailOverlap = 24, Corner = 80, WidestText = 500, Stray = 30;

    readonly Visual about;
    readonly Box content;
    readonly Image tail;
    readonly bool isBelow;
    Vector2 home;
    long firstFrame;

    Bubble(Visual about, Box content, bool isBelow) : base("bubble")
    {
        (this.about, this.content, this.isBelow) = (about, content, isBelow);
        (Anchor, Pivot) = (Anchor.TopLeft, default);
        content.Anchor = Anchor.Center;
        Children = [new SoftShadow(), new Skin("kit/bubble"), tail = new("kit/bubble-tail") { Anchor = Anchor.TopLeft }, content];
    }

    /// <param name="seconds">After this long it goes by itself: where it would hide what is played with.</param>
    public static void Show(Visual about, string text, float? seconds = null)
    {
        var style = Look.Text with { Size = 36 };
        var width = MathF.Min(WidestText, new TextLayout(text, style).Size.X + 1);
        var bubble = Show(about, new Label(text, style) { Wraps = true, Hugs = true, Width = width });
        if (seconds is { } stay) bubble.Scope.After(stay, () => bubble.Destroy());
    }

    /// <summary>What is in a present, three to a line.</summary>
    public static Bubble Show(Visual about, params Amount[] things) =>
        Show(about, new Grid { Columns = 3, Cell = new(130, 130), Gap = new(10, 10), Children = things });

    /// <summary>With a content of its own size, such as a <see cref="Row"/>.</summary>
    /// <param name="isBelow">Whether it rather hides what lies below the thing.</param>
    public static Bubble Show(Visual about, Box content, bool isBelow = false) =>
        about.Above<Canvas>()!.Add(new Bubble(about, content, isBelow));

    public override void Arrange()
    {
        Size = content.Area.Size + new Vector2(2 * Padding);
        var canvas = Above<Canvas>()!;
        var target = about.CanvasArea;
        var room = tail.Height - TailOverlap;
        var isAbove = target.Y - Height - room > Margin && !(isBelow && target.Bottom + room + Height < canvas.Area.Height - Margin);

        var x = Math.Clamp(target.Center.X - Width / 2, Margin, canvas.Area.Width - Margin - Width);
        Position = new(x, isAbove ? target.Y - room - Height : target.Bottom + room);
        var tip = Math.Clamp(target.Center.X - x, Corner, Width - Corner);
        tail.Position = new(tip, isAbove ? Height + room - tail.Height / 2 : tail.Height / 2 - room);
        tail.Scale = new(1, isAbove ? 1 : -1);
    }

    protected override void OnStart()
    {
        (home, firstFrame) = (about.CanvasArea.Center, Game.Clock.Frame);
        Alpha = 0;
        this.FadeTo(1, 0.15f);
    }

    protected override void OnFrame()
    {
        // In its first frame, that is the press that has opened it.
        var isPressed = Game.Pointers.WasPressed && Game.Clock.Frame > firstFrame;
        if (isPressed || !about.IsActive || Vector2.Distance(about.CanvasArea.Center, home) > Stray) Destroy();
    }
}
