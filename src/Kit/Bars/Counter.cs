using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Shows an amount that the player owns. Has a plus button if <see cref="OnPlus"/> is set.</summary>
public class Counter : Box
{
    readonly Control plus;

    public Counter(string icon) : base(icon)
    {
        Size = new(290, 87);
        var face = new Skin("kit/plus#face");
        plus = new("plus") { Anchor = Anchor.Fill, Active = false, Children = [new Skin("kit/plus#depth"), face, new PressEffect(face, 5)] };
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
                    new PicturePart(216, 8, 60, 64) { Children = [plus] },
                ],
            },
        ];
    }

    /// <summary>Target of the icons that fly in when the player earns something.</summary>
    public Icon Icon { get; }

    public NumberLabel Number { get; }

    public Action OnPlus
    {
        init
        {
            plus.Active = true;
            plus.Clicked += value;
        }
    }
}
