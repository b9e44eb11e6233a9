using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>Animated gardener behind his cart, who jumps for joy when the player gets something.</summary>
public sealed class GardenerCart : Puppet
{
    const float DrawingHeight = 740;

    readonly Label boardLabel;

    public GardenerCart() : base("stall")
    {
        Size = new(960, DrawingHeight);
        Children =
        [
            new Skin("shop/gardener-cart#back"),
            // The gardener breathes by scaling. Scale him from the cart's upper edge, which hides the part of him below it.
            new Box("gardener")
            {
                Anchor = Anchor.Fill, Pivot = new(0.5f, 506 / DrawingHeight),
                Children =
                [
                    new Skin("shop/gardener-cart#seller"), new Skin("shop/gardener-cart#lids") { Name = "lids" },
                    new Skin(SeasonArt.FindPicture("shop/gardener-hat")),
                ],
            },
            new Skin("shop/gardener-cart#front"),
            new Skin(SeasonArt.FindPicture("shop/cart-flowers")),
            boardLabel = new("", Look.Text with { Weight = FontWeight.ExtraBold, Size = 43 }) { Anchor = Anchor.TopLeft, Position = new(480, 588) },
        ];
        Animations =
        [
            new AnimationClip("wait", 4.8f)
                .Scale("gardener", (0, 1, 1), (1.2f, 1, 1.02f), (2.4f, 1, 1), (3.6f, 1, 1.02f), (4.8f, 1, 1))
                .Fade("lids", (4, 0), (4.04f, 1), (4.12f, 1), (4.16f, 0)),
            new AnimationClip("rejoice", 0.7f)
                .Move("gardener",
                    (0, 0, 0), (0.2f, 0, -24, Ease.OutQuad), (0.35f, 0, 0, Ease.InQuad),
                    (0.5f, 0, -14, Ease.OutQuad), (0.65f, 0, 0, Ease.InQuad)),
        ];
    }

    /// <summary>Text on the board in front of the cart.</summary>
    public string BoardText { set => boardLabel.Text = value; }

    public void Cheer() => Play("rejoice", track: 1);

    protected override void OnCreate() => Play("wait", loops: true);
}
