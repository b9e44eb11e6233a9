using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>A gift from another member, with a button to claim it.</summary>
sealed class GiftRow : PaperRow<ChatLine>
{
    readonly Image picture;
    readonly Label name, quantity;
    readonly ClaimButton claimButton;

    public GiftRow()
    {
        (Anchor, Size) = (Anchor.FillTop, new(-4, 136));
        Background = RowStyle.Completed;
        Add(new Image("icons/gift-red") { Anchor = Anchor.Left, Position = new(88, -5), Size = new(108, 108) });
        Add(name = new("", Look.Text with { Size = 40, Weight = FontWeight.ExtraBold })
        {
            Anchor = Anchor.Left, Position = new(330, -26), Size = new(320, 50), Align = TextAlign.Left, ShrinksToFit = true,
        });
        Add(new Label("sent you a gift", Look.Text with { Size = 33, Top = "#2F7A50" })
        {
            Anchor = Anchor.Left, Position = new(330, 18), Size = new(320, 44), Align = TextAlign.Left,
        });
        Add(picture = new("kit/coin") { Anchor = Anchor.Right, Position = new(-422, -5), Size = new(78, 78) });
        Add(quantity = new("", Look.Title(Look.Leaf, 44)) { Anchor = Anchor.Right, Position = new(-340, -5) });
        Add(claimButton = new()
        {
            Anchor = Anchor.Right, Position = new(-148, -4), Size = new(236, 94), OnClick = () => SocialMailManager.I.Claim(this, Item.Mail!),
        });
    }

    protected override void Show(ChatLine gift)
    {
        var reward = TeamGift.GetReward(gift.Mail!);
        name.Text = ProfanityFilter.ReplaceAll(gift.Text);
        (picture.Picture, quantity.Text) = (Picture.Find(reward.Kind.Picture), NumberLabel.GroupThousands(reward.Quantity));
        claimButton.Show(gift.Mail!);
    }
}
