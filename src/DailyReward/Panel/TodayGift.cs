using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.DailyReward;

/// <summary>Today's gift: closed it is shaken three times, then its lid flies up and floats over what lies in it. On the last day of the week it
/// is the basket that was promised.</summary>
public sealed class TodayGift : Puppet
{
    /// <summary>When its lid flies up.</summary>
    public const float OpensAt = 0.95f;

    static readonly Vector2 drawing = new(580, 520), basket = new(460, 380);

    public TodayGift(Reward[] content, bool isBasket = false) : base("gift")
    {
        Size = drawing;
        // Coins lie in a heap and fly about; anything else stands in the box as itself.
        Reward? thing = content.Length > 0 && !content.Any(reward => reward.Kind == Rewards.I.Coins) ? content[0] : null;
        Children =
        [
            new Box("all")
            {
                Anchor = Anchor.Fill, Pivot = new Vector2(290, 488) / drawing,
                Children = isBasket
                    ?
                    [
                        Part("shine", 290, 320), BasketPart("shadow", 350), BasketPart("handle", 214), BasketPart("heap", 222),
                        BasketPart("body", 352),
                        new Box("cover"), Part("sparks", 290, 250),
                    ]
                    :
                    [
                        Part("shadow", 290, 260), Part("shine", 290, 320), Part("hollow", 290, 260),
                        thing is { } own ? Standing(own) : Part("heap", 290, 330), Part("body", 290, 488),
                        Part("cover", 292, 118), thing is null ? Part("sparks", 290, 250) : new Box("sparks"),
                    ],
            },
        ];
        const float flown = OpensAt + 0.45f;
        Acts =
        [
            new Act("open", flown)
                .Turn("all",
                    (0.2f, 0), (0.27f, -4), (0.37f, 4), (0.45f, 0), (0.52f, -4), (0.62f, 4), (0.7f, 0), (0.77f, -5), (0.87f, 5), (OpensAt, 0))
                .Scale("body", (0.8f, 1, 1), (0.92f, 1.03f, 0.95f), (1.05f, 0.98f, 1.03f), (1.2f, 1, 1))
                .Move("cover", (OpensAt, -2, 176), (flown, 0, 0, Ease.OutBack)).Turn("cover", (OpensAt, 9), (flown, 0, Ease.OutBack))
                .Scale("heap", (OpensAt - 0.02f, 0, Ease.Linear), (OpensAt, 0.6f, Ease.Linear), (flown, 1, Ease.OutBack))
                .Fade("shine", (OpensAt, 0), (flown, 1)).Scale("sparks", (OpensAt, 0), (flown, 1, Ease.OutBack)),
            Float("full"),
            Float("empty").Scale("heap", (0, 0)).Scale("sparks", (0, 0)).Fade("shine", (0, 0.4f)),
        ];
        Finished += _ => Play("full", loops: true);
    }

    static Image Standing(Reward thing) =>
        new(thing.Kind.Picture) { Name = "heap", Anchor = Anchor.At(0.5f, 330 / drawing.Y), Pivot = new(0.5f, 0.8f), Size = new(190, 190) };

    static Act Float(string name) => new Act(name, 2.4f).Move("cover", (0, 0, 0), (1.2f, 0, -8), (2.4f, 0, 0));

    /// <summary>The basket is as wide as the box and stands where that stands.</summary>
    static Image BasketPart(string name, float y)
    {
        var height = drawing.X / basket.X * basket.Y;
        return new($"shop/gift-basket#{name}")
        {
            Name = name, Anchor = Anchor.Fill, Size = new(0, height - drawing.Y), Pivot = new(0.5f, y / basket.Y),
            Y = (drawing.Y - height) * (1 - y / basket.Y),
        };
    }

    /// <summary>Turns and grows about a point of the drawing.</summary>
    static Image Part(string name, float x, float y) =>
        new($"shop/gift-opened#{name}") { Name = name, Anchor = Anchor.Fill, Size = default, Pivot = new Vector2(x, y) / drawing };
}
