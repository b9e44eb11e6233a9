using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.DailyReward;

/// <summary>Animated picture of today's gift: a box, or a basket on the last day of the week.</summary>
public sealed class TodayGift : Puppet
{
    /// <summary>Time in the animation "open" at which the gift opens, in seconds.</summary>
    public const float OpensAt = 0.95f;

    static readonly Vector2 boxDrawingSize = new(580, 520), basketDrawingSize = new(460, 380);

    public TodayGift(Reward[] content, bool isBasket = false) : base("gift")
    {
        Size = boxDrawingSize;
        // The reward whose picture fills the box. If null, a heap of coins is drawn instead.
        Reward? shownReward = content.Length > 0 && !content.Any(reward => reward.Kind == Rewards.I.Coins) ? content[0] : null;
        Children =
        [
            new Box("all")
            {
                Anchor = Anchor.Fill, Pivot = new Vector2(290, 488) / boxDrawingSize,
                Children = isBasket
                    ?
                    [
                        CreatePart("shine", 290, 320), CreateBasketPart("shadow", 350), CreateBasketPart("handle", 214),
                        CreateBasketPart("heap", 222), CreateBasketPart("body", 352),
                        new Box("cover"), CreatePart("sparks", 290, 250),
                    ]
                    :
                    [
                        CreatePart("shadow", 290, 260), CreatePart("shine", 290, 320), CreatePart("hollow", 290, 260),
                        shownReward is { } shown ? CreateRewardPicture(shown) : CreatePart("heap", 290, 330), CreatePart("body", 290, 488),
                        CreatePart("cover", 292, 118), shownReward is null ? CreatePart("sparks", 290, 250) : new Box("sparks"),
                    ],
            },
        ];
        const float openEnd = OpensAt + 0.45f;
        Animations =
        [
            new AnimationClip("open", openEnd)
                .Turn("all",
                    (0.2f, 0), (0.27f, -4), (0.37f, 4), (0.45f, 0), (0.52f, -4), (0.62f, 4), (0.7f, 0), (0.77f, -5), (0.87f, 5), (OpensAt, 0))
                .Scale("body", (0.8f, 1, 1), (0.92f, 1.03f, 0.95f), (1.05f, 0.98f, 1.03f), (1.2f, 1, 1))
                .Move("cover", (OpensAt, -2, 176), (openEnd, 0, 0, Ease.OutBack)).Turn("cover", (OpensAt, 9), (openEnd, 0, Ease.OutBack))
                .Scale("heap", (OpensAt - 0.02f, 0, Ease.Linear), (OpensAt, 0.6f, Ease.Linear), (openEnd, 1, Ease.OutBack))
                .Fade("shine", (OpensAt, 0), (openEnd, 1)).Scale("sparks", (OpensAt, 0), (openEnd, 1, Ease.OutBack)),
            CreateLidAnimation("full"),
            CreateLidAnimation("empty").Scale("heap", (0, 0)).Scale("sparks", (0, 0)).Fade("shine", (0, 0.4f)),
        ];
        Finished += _ => Play("full", loops: true);
    }

    static Image CreateRewardPicture(Reward reward) =>
        new(reward.Kind.Picture) { Name = "heap", Anchor = Anchor.At(0.5f, 330 / boxDrawingSize.Y), Pivot = new(0.5f, 0.8f), Size = new(190, 190) };

    static AnimationClip CreateLidAnimation(string name) => new AnimationClip(name, 2.4f).Move("cover", (0, 0, 0), (1.2f, 0, -8), (2.4f, 0, 0));

    /// <summary>Creates a part of the basket, scaled to the width of the gift box.</summary>
    static Image CreateBasketPart(string name, float pivotY)
    {
        var height = boxDrawingSize.X / basketDrawingSize.X * basketDrawingSize.Y;
        return new($"shop/gift-basket#{name}")
        {
            Name = name, Anchor = Anchor.Fill, Size = new(0, height - boxDrawingSize.Y), Pivot = new(0.5f, pivotY / basketDrawingSize.Y),
            Y = (boxDrawingSize.Y - height) * (1 - pivotY / basketDrawingSize.Y),
        };
    }

    /// <summary>Creates a part that rotates and scales around the given point of the drawing.</summary>
    static Image CreatePart(string name, float x, float y) =>
        new($"shop/gift-opened#{name}") { Name = name, Anchor = Anchor.Fill, Size = default, Pivot = new Vector2(x, y) / boxDrawingSize };
}
