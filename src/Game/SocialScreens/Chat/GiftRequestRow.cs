using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>A member's request for a gift, with a button to help.</summary>
sealed class GiftRequestRow : PaperRow<ChatLine>
{
    readonly Avatar avatar = new() { Anchor = Anchor.Left, Position = new(280, -64), Size = new(84, 84) };
    readonly HelperFlowers helpers = new() { Anchor = Anchor.Left, Position = new(446, 48) };
    readonly Image picture;
    readonly Label name, description;
    readonly PushButton helpButton;
    string shownRequestId = "";

    public GiftRequestRow()
    {
        (Anchor, Size) = (Anchor.FillTop, new(-4, 252));
        Add(new Image("chat/ring")
        {
            Anchor = Anchor.Left, Position = new(126, -6), Size = new(188, 188),
            Children = [picture = new("chat/coins") { Anchor = Anchor.Center, Size = new(150, 150) }],
        });
        Add(avatar);
        Add(name = new("", Look.Text with { Size = 40, Weight = FontWeight.ExtraBold })
        {
            Anchor = Anchor.Left, Position = new(500, -86), Size = new(320, 50), Align = TextAlign.Left, ShrinksToFit = true,
        });
        Add(description = new("", Look.SecondaryText with { Size = 33 })
        {
            Anchor = Anchor.Left, Position = new(500, -44), Size = new(320, 44), Align = TextAlign.Left, ShrinksToFit = true,
        });
        Add(helpers);
        Add(helpButton = new("HELP", Look.Leaf)
        {
            Anchor = Anchor.Right, Position = new(-150, -6), Size = new(250, 118), OnClick = () => TeamChat.I.Help(Item),
        });
    }

    protected override void Show(ChatLine request)
    {
        var person = ProfileCache.I.FindOrRequest(request.Sender);
        var isOwn = request.Sender == SocialAccountData.UserID;
        avatar.Show(person?.Portrait ?? Portrait.Default, person?.Country ?? "");
        name.Text = isOwn ? "You" : ProfanityFilter.ReplaceAll(ProfileCache.I.GetName(request.Sender));
        picture.Picture = Picture.Find(request.Gift!.Picture);
        description.Text = $"{(isOwn ? "asked" : "asks")} for {request.Gift.Name}";
        var canHelp = TeamChat.I.CanHelp(request);
        var (isFull, isHighlighted) = (request.HelperIds.Count >= TeamRules.MaxDonate, TeamChat.I.IsNewestOpenRequest(request));
        Background = isFull ? RowStyle.Completed : isHighlighted ? RowStyle.Highlighted : RowStyle.Default;
        helpers.Show(request.HelperIds.Count, isAnimated: shownRequestId == request.Id);
        shownRequestId = request.Id;
        (helpButton.Active, helpButton.Interactable) = (!isOwn && !isFull, canHelp);
        (helpButton.Text, helpButton.Colors) = (canHelp ? "HELP" : "HELPED", isHighlighted ? Look.Honey : Look.Leaf);
        description.Style = description.Style with { Top = isHighlighted ? "#6B4A12" : Look.SecondaryText.Top };
    }
}
