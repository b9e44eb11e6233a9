using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>The flowers at both ends of a title ribbon. Animations: "show" opens them, "idle" lets them sway (looped).</summary>
public sealed class TitleFlowers : Puppet
{
    public TitleFlowers() : base("title flowers")
    {
        Anchor = Anchor.Fill;
        Children = [Flower("left", 88, 78, 120), Flower("left bud", 158, 40, 66), Flower("right", 812, 78, 120), Flower("right bud", 742, 40, 66)];
        Animations = [CreateOpening(), CreateSwaying()];
    }

    /// <summary>Whether there are flowers at the right end, too. False leaves space for a button.</summary>
    public bool HasRightFlowers
    {
        set
        {
            foreach (var flower in Children.Where(flower => flower.Name.StartsWith("right"))) flower.Active = value;
        }
    }

    /// <summary>Opens the flowers. Afterwards they sway.</summary>
    public void Open() => Play("show");

    protected override void OnCreate() => Finished += animation =>
    {
        if (animation == "show") Play("idle", loops: true);
    };

    static Image Flower(string name, float x, float y, float size) => new(TitleFlower.I.Picture)
    {
        Name = name, Size = new(size, size), Anchor = Anchor.At(x / 900, y / 232), Pivot = new(0.5f, 0.55f),
    };

    static AnimationClip CreateOpening() => new AnimationClip("show", 1)
        .Scale("left", (0.1f, 0), (0.6f, 1, Ease.OutBack)).Turn("left", (0.1f, -140), (0.8f, 0, Ease.OutQuad))
        .Scale("right", (0.2f, 0), (0.7f, 1, Ease.OutBack)).Turn("right", (0.2f, 140), (0.9f, 0, Ease.OutQuad))
        .Scale("left bud", (0.35f, 0), (0.8f, 1, Ease.OutBack)).Turn("left bud", (0.35f, 90), (0.9f, 0, Ease.OutQuad))
        .Scale("right bud", (0.45f, 0), (0.9f, 1, Ease.OutBack)).Turn("right bud", (0.45f, -90), (1, 0, Ease.OutQuad));

    static AnimationClip CreateSwaying() => new AnimationClip("idle", 4)
        .Turn("left", (0, 0), (1, 5), (3, -5), (4, 0)).Turn("right", (0, 0), (1, -5), (3, 5), (4, 0))
        .Turn("left bud", (0, 0), (1.2f, -7), (2.8f, 7), (4, 0)).Turn("right bud", (0, 0), (1.2f, 7), (2.8f, -7), (4, 0));
}
