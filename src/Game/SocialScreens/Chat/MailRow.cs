using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Shows a gift in the mailbox, with a button to claim it.</summary>
sealed class MailRow : PaperRow<MailMessage>
{
    readonly Avatar avatar = new() { Anchor = Anchor.Left, Position = new(76, -5), Size = new(96, 96) };
    readonly Image picture;
    readonly Label name, time, quantity;
    readonly ClaimButton claimButton;

    public MailRow()
    {
        (Anchor, Size) = (Anchor.FillTop, new(0, 146));
        Add(avatar);
        Add(name = new("", Look.Text with { Size = 40, Weight = FontWeight.ExtraBold })
        {
            Anchor = Anchor.Left, Position = new(276, -26), Size = new(252, 50), Align = TextAlign.Left, ShrinksToFit = true,
        });
        Add(time = new("", Look.SecondaryText with { Size = 30 })
        {
            Anchor = Anchor.Left, Position = new(276, 20), Size = new(252, 44), Align = TextAlign.Left,
        });
        Add(picture = new("kit/coin") { Anchor = Anchor.Right, Position = new(-390, -5), Size = new(92, 92) });
        Add(quantity = new("", Look.Title(Look.Leaf, 44)) { Anchor = Anchor.Right, Position = new(-306, -5) });
        Add(claimButton = new()
        {
            Anchor = Anchor.Right, Position = new(-130, -4), Size = new(212, 96), OnClick = () => SocialMailManager.I.Claim(this, Item),
        });
    }

    protected override void Show(MailMessage mail)
    {
        var person = ProfileCache.I.FindOrRequest(mail.Sender);
        avatar.Show(person?.Portrait ?? Portrait.FromName(mail.Name), person?.Country ?? "");
        name.Text = ProfanityFilter.ReplaceAll(person?.Name ?? mail.Name);
        var reward = TeamGift.GetReward(mail);
        (picture.Picture, quantity.Text) = (Picture.Find(reward.Kind.Picture), NumberLabel.GroupThousands(reward.Quantity));
        time.Text = GetTimer.ConvertTimerFromNow(mail.CreatedAt);
        claimButton.Show(mail);
    }
}
