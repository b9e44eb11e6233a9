using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>A message from the player. If sending has failed, a press sends it again.</summary>
sealed class OwnMessageRow : ListRow<ChatLine>
{
    const float MaxTextWidth = 700, MinTextWidth = 200;

    static readonly Color timeColor = "#3F6E55";

    readonly Box bubble;
    readonly Label text, time;

    public OwnMessageRow(Action<ChatLine> sendAgain)
    {
        (Anchor, Size) = (Anchor.FillTop, new(-4, 0));
        Children =
        [
            bubble = new()
            {
                Anchor = Anchor.TopRight, Pivot = new(1, 0),
                Children =
                [
                    new Skin("chat/bubble-own"),
                    text = new("", Look.Text with { Size = 38 })
                    {
                        Anchor = Anchor.TopLeft, Pivot = default, Position = new(34, 16), Wraps = true, AutoSize = true, Align = TextAlign.Left,
                    },
                    time = new("", Look.Text with { Size = 25 })
                    {
                        Anchor = Anchor.BottomRight, Pivot = new(1, 1), Position = new(-48, -18), AutoSize = true,
                    },
                ],
            },
        ];
        Clicked += () =>
        {
            if (Item.HasFailed) sendAgain(Item);
        };
    }

    protected override void Show(ChatLine line)
    {
        bubble.Alpha = line.IsSending && !line.HasFailed ? 0.6f : 1;
        time.Text = line.HasFailed ? "Not sent. Click to try again" : line.IsSending ? "..." : GetTimer.ConvertTimerFromNow(line.Date);
        time.Style = time.Style with { Top = line.HasFailed ? Look.Petal.Deep : timeColor };
        text.Text = line.Text;
        text.Width = MaxTextWidth;
        var textWidth = MathF.Max(text.Layout.Size.X, MathF.Max(MinTextWidth, time.Layout.Size.X));
        text.Width = textWidth + 2;
        bubble.Size = new(textWidth + 90, text.Layout.Size.Y + 70);
        Height = bubble.Height;
    }
}
