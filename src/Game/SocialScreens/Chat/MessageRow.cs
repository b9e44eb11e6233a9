using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>A message from another member, beside their portrait.</summary>
sealed class MessageRow : ListRow<ChatLine>
{
    const float MaxTextWidth = 640, MinTextWidth = 240, BubbleX = 140;

    readonly Avatar avatar = new() { Anchor = Anchor.TopLeft, Position = new(74, 62), Size = new(96, 96) };
    readonly Box bubble;
    readonly Label name, text, time;

    public MessageRow()
    {
        (Anchor, Size) = (Anchor.FillTop, new(-4, 0));
        Children =
        [
            avatar,
            bubble = new()
            {
                Anchor = Anchor.TopLeft, Pivot = default, X = BubbleX,
                Children =
                [
                    new Skin("chat/bubble-other"),
                    name = new("", Look.Text with { Size = 32, Weight = FontWeight.ExtraBold, Top = Look.Petal.Deep })
                    {
                        Anchor = Anchor.FillTop, Position = new(12, 36), Size = new(-80, 40), Align = TextAlign.Left, ShrinksToFit = true,
                    },
                    text = new("", Look.Text with { Size = 38 })
                    {
                        Anchor = Anchor.TopLeft, Pivot = default, Position = new(52, 54), Wraps = true, AutoSize = true, Align = TextAlign.Left,
                    },
                    time = new("", Look.SecondaryText with { Size = 25 })
                    {
                        Anchor = Anchor.BottomRight, Pivot = new(1, 1), Position = new(-28, -20), AutoSize = true,
                    },
                ],
            },
        ];
    }

    protected override void Show(ChatLine line)
    {
        var person = ProfileCache.I.FindOrRequest(line.Sender);
        avatar.Show(person?.Portrait ?? Portrait.Default, person?.Country ?? "");
        name.Text = ProfanityFilter.ReplaceAll(ProfileCache.I.GetName(line.Sender));
        time.Text = GetTimer.ConvertTimerFromNow(line.Date);
        text.Text = line.Text;
        text.Width = MaxTextWidth;
        var textWidth = MathF.Max(text.Layout.Size.X, MathF.Max(MinTextWidth, MathF.Min(MaxTextWidth, name.Layout.Size.X)));
        // Adds some space, because a text that is slightly wider than measured would continue on a new line.
        text.Width = textWidth + 2;
        bubble.Size = new(textWidth + 96, text.Layout.Size.Y + 54 + 56);
        Height = MathF.Max(bubble.Height, 116);
    }
}
