using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>What somebody else has written, beside their picture.</summary>
sealed class MessageRow : ListRow<ChatLine>
{
    const float Widest = 640, Narrowest = 240, Beside = 140;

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
                Anchor = Anchor.TopLeft, Pivot = default, X = Beside,
                Children =
                [
                    new Skin("chat/bubble-other"),
                    name = new("", Look.Text with { Size = 32, Weight = FontWeight.ExtraBold, Top = Look.Petal.Deep })
                    {
                        Anchor = Anchor.FillTop, Position = new(12, 36), Size = new(-80, 40), Align = TextAlign.Left, Shrinks = true,
                    },
                    text = new("", Look.Text with { Size = 38 })
                    {
                        Anchor = Anchor.TopLeft, Pivot = default, Position = new(52, 54), Wraps = true, Hugs = true, Align = TextAlign.Left,
                    },
                    time = new("", Look.Text with { Size = 25, Top = "#8AA08E" })
                    {
                        Anchor = Anchor.BottomRight, Pivot = new(1, 1), Position = new(-28, -20), Hugs = true,
                    },
                ],
            },
        ];
    }

    protected override void Show(ChatLine line)
    {
        var person = People.I.Find(line.Speaker);
        avatar.Show(person?.Portrait ?? Portrait.Usual, person?.Country ?? "");
        name.Text = ProfanityFilter.ReplaceAll(person?.Name ?? "");
        time.Text = GetTimer.ConvertTimerFromNow(line.Date);
        text.Text = line.Text;
        text.Width = Widest;
        var width = MathF.Max(text.Layout.Size.X, MathF.Max(Narrowest, MathF.Min(Widest, name.Layout.Size.X)));
        // Room for a last letter that is measured a little too short.
        text.Width = width + 2;
        bubble.Size = new(width + 96, text.Layout.Size.Y + 54 + 56);
        Height = MathF.Max(bubble.Height, 116);
    }
}
