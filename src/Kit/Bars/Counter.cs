using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Shows how much the player has of something, such as coins.</summary>
public class Counter : Box
{
    readonly Control plusButton;

    public Counter(string icon) : base(icon)
    {
        Size = new(290, 87);
        var face = new Skin("kit/plus#face");
        plusButton = new("plus") { Anchor = Anchor.Fill, Active = false, Children = [new Skin("kit/plus#depth"), face, new PressEffect(face, 5)] };
        Number = new(Look.Text with { Weight = FontWeight.ExtraBold, Size = 42 }) { Anchor = Anchor.Fill, ShrinksToFit = true };
        Children =
        [
            new SoftShadow(),
            new Skin("kit/counter")
            {
                Children =
                [
                    new PicturePart(-8, -8, 92, 92) { Children = [Icon = new(icon)] },
                    new PicturePart(84, 8, 130, 64) { Children = [Number] },
                    new PicturePart(216, 8, 60, 64) { Children = [plusButton] },
                ],
            },
        ];
    }

    /// <summary>The picture beside the number.</summary>
    public Icon Icon { get; }

    public NumberLabel Number { get; }

    public Action OnPlusClicked
    {
        init
        {
            plusButton.Active = true;
            plusButton.Clicked += value;
        }
    }
}
