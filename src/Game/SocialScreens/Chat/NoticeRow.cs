using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.SocialScreens;

/// <summary>Tells who has joined or left the team, or leads it now. A press collapses all lines of this kind into one, or expands them
/// again.</summary>
sealed class NoticeRow : ListRow<ChatLine>
{
    readonly Label text;

    public NoticeRow()
    {
        (Anchor, Size) = (Anchor.FillTop, new(-4, 50));
        Children = [text = new("", Look.SecondaryText with { Size = 31 }) { Anchor = Anchor.Fill, Size = new(-40, 0), ShrinksToFit = true }];
        Clicked += TeamChat.I.ToggleNotices;
    }

    protected override void Show(ChatLine line) => text.Text = line.Text;
}
