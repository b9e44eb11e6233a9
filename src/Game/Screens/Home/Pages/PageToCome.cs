using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>A page whose room is not built yet.</summary>
public sealed class PageToCome : HomePage
{
    public PageToCome(TabType tab) : base(tab.ToString())
    {
        var (title, picture, text) = tab switch
        {
            TabType.Shop => ("Shop", "kit/cart", "The cart is still on its way\nthrough the wood."),
            TabType.Collection => ("Collection", "kit/book", "The pages of this book\nare still being painted."),
            TabType.Guild => ("Team", "kit/people", "Friends will soon\nmeet here."),
            _ => ("Ranking", "kit/trophy", "The cup is\nbeing polished."),
        };
        Children =
        [
            new Panel(title, Look.Leaf)
            {
                Y = 820, Size = new(900, 900),
                Children = [new Image(picture) { Y = 440, Size = new(320, 320) }, new Label(text, Look.Text with { Size = 46 }) { Y = 700 }],
            },
        ];
    }
}
