using Trillium.Engine;
using Trillium.Kit;
using Trillium.Social;

namespace Trillium.SocialScreens;

/// <summary>Somebody asks for help: who has helped, how much is still missing, and one key to help.</summary>
sealed class AskRow : PaperRow<ChatLine>
{
    readonly Avatar avatar = new() { Anchor = Anchor.Left, Position = new(280, -64), Size = new(84, 84) };
    readonly HelperFlowers helpers = new() { Anchor = Anchor.Left, Position = new(446, 48) };
    readonly Image picture;
    readonly Label name, what;
    readonly PushButton help;
    string shown = "";

    public AskRow()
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
            Anchor = Anchor.Left, Position = new(500, -86), Size = new(320, 50), Align = TextAlign.Left, Shrinks = true,
        });
        Add(what = new("", Look.Text with { Size = 33, Top = "#4F7A62" })
        {
            Anchor = Anchor.Left, Position = new(500, -44), Size = new(320, 44), Align = TextAlign.Left, Shrinks = true,
        });
        Add(helpers);
        Add(help = new("HELP", Look.Leaf)
        {
            Anchor = Anchor.Right, Position = new(-150, -6), Size = new(250, 118), OnClick = () => TeamChat.I.Help(Item),
        });
    }

    protected override void Show(ChatLine ask)
    {
        var person = People.I.Find(ask.Speaker);
        var isOwn = ask.Speaker == SocialAccountData.UserID;
        avatar.Show(person?.Portrait ?? Portrait.Usual, person?.Country ?? "");
        name.Text = isOwn ? "You" : ProfanityFilter.ReplaceAll(person?.Name ?? "");
        picture.Picture = Picture.Find(ask.About!.Picture);
        what.Text = $"{(isOwn ? "asked" : "asks")} for {ask.About.Name}";
        var canHelp = TeamChat.I.CanHelp(ask);
        var (isFull, isNext) = (ask.Helpers.Count >= TeamRules.MaxDonate, TeamChat.I.IsNext(ask));
        Paper = isFull ? RowKind.Leaf : isNext ? RowKind.Own : RowKind.Usual;
        helpers.Show(ask.Helpers.Count, grows: shown == ask.Id);
        shown = ask.Id;
        (help.Active, help.Interactable) = (!isOwn && !isFull, canHelp);
        (help.Text, help.Family) = (canHelp ? "HELP" : "HELPED", isNext ? Look.Honey : Look.Leaf);
        what.Style = what.Style with { Top = isNext ? "#6B4A12" : "#4F7A62" };
    }
}
