using System.Numerics;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>Popup with a chain of gifts, some free and some for sale: the last claimed one, the open one, and then the locked ones.</summary>
public sealed class StateEventOffer : TallPopup
{
    const float Left = 54, Right = 1026, Gap = 40, Bottom = 1756;
    const float MaxLockedCardWidth = 466, MaxLockedCardHeight = 404;
    const float RearrangeTime = 0.3f, CloseDelay = 2;

    readonly EventOffer offer;
    readonly OfferCard[] cards;
    readonly Box links = new("links") { Anchor = Anchor.Fill };
    readonly CloseButton closeButton;

    public StateEventOffer(EventOffer offer)
    {
        this.offer = offer;
        var kind = offer.Kind;
        cards = [.. kind.Packs.Select((_, index) => new OfferCard(kind, index, BuildButton))];
        Children =
        [
            new Skin(kind.GetPicture("air")) { IsOpaque = true },
            new Image(kind.GetPicture("bank")) { Anchor = Anchor.Bottom, Pivot = new(0.5f, 1), Y = 58, ContinuesAtSides = true },
            new Ribbon(kind.Title)
            {
                Y = 124, Picture = Picture.Find(kind.GetPicture("ribbon")),
                HasFlowers = !kind.HasDecoratedRibbon, TitleOffset = kind.HasDecoratedRibbon ? 18 : 0,
            },
            new TimeLeftSign(() => TimeLeftText.Format(offer.TimeLeft)) { Y = 246 },
            .. cards,
            links,
            new CoinCounter { Position = new(-392, 246), Zoom = 0.86f },
            closeButton = new() { Position = new(474, 66), OnClick = Close },
        ];
    }

    public override void OnEnter(bool isAnimated)
    {
        EventOfferFeature.OnSeen();
        ArrangeCards(seconds: 0);
        base.OnEnter(isAnimated);
        Scope.AfterReal(0.3f, () => Sounds.I.Play("Game Bonus_2_Points"));
        Run(HopRewards());
    }

    /// <summary>Lets the rewards on the cards hop, card by card along the chain, again and again.</summary>
    IEnumerator<Wait> HopRewards()
    {
        for (var i = 0; ; i = (i + 1) % cards.Length)
        {
            if (i == 0) yield return Wait.Seconds(1);
            if (cards[i].Active) yield return Wait.Seconds(cards[i].HopRewards());
        }
    }

    /// <summary>Returns the number of locked cards in each row.</summary>
    static int[] GetRowLengths(int cardCount) => cardCount switch { 5 => [2, 3], 4 => [2, 2], 3 => [2, 1], 0 => [], _ => [cardCount] };

    void ArrangeCards(float seconds)
    {
        var nextIndex = offer.NextIndex;
        var areas = GetCardAreas(nextIndex).ToArray();
        // Move the cards down if few are left.
        var offset = new Vector2(0, (Bottom - areas[^1].Bottom) * 0.4f);
        for (var i = 0; i < areas.Length; i++) areas[i] = new(areas[i].Position + offset, areas[i].Size);

        var firstVisible = Math.Max(0, nextIndex - 1);
        for (var i = 0; i < cards.Length; i++)
        {
            cards[i].Active = i >= firstVisible;
            if (i >= firstVisible) cards[i].Show(i < nextIndex ? null : i == nextIndex, areas[i - firstVisible], seconds);
        }
        DrawLinks(areas, seconds);
    }

    /// <summary>Returns the areas of the last claimed card, the open one and the locked ones. Every second row runs from right to left.</summary>
    IEnumerable<Rect> GetCardAreas(int nextIndex)
    {
        var top = 306f;
        if (nextIndex > 0)
        {
            yield return new(340, 296, 400, 100);
            top = 432;
        }
        if (nextIndex >= cards.Length) yield break;
        yield return new(Left, top, Right - Left, 446);
        top += 446 + Gap;

        var rows = GetRowLengths(cards.Length - nextIndex - 1);
        var height = MathF.Min(MaxLockedCardHeight, (Bottom - top + Gap) / Math.Max(1, rows.Length) - Gap);
        for (var row = 0; row < rows.Length; row++)
        {
            var width = MathF.Min(MaxLockedCardWidth, (Right - Left + Gap) / rows[row] - Gap);
            var left = (Left + Right - rows[row] * (width + Gap) + Gap) / 2;
            for (var i = 0; i < rows[row]; i++)
            {
                var column = row % 2 == 0 ? i : rows[row] - 1 - i;
                yield return new(left + column * (width + Gap), top + row * (height + Gap), width, height);
            }
        }
    }

    /// <summary>Draws a link between each card and the next.</summary>
    void DrawLinks(Rect[] areas, float seconds)
    {
        links.DestroyChildren();
        for (var i = 1; i < areas.Length; i++)
        {
            var (first, second) = (areas[i - 1], areas[i]);
            var isBeside = first.Y == second.Y;
            var middle = isBeside
                ? new Vector2(MathF.Max(first.X, second.X) - Gap / 2, first.Center.Y)
                : new((MathF.Max(first.X, second.X) + MathF.Min(first.Right, second.Right)) / 2, (first.Bottom + second.Y) / 2 - 6);
            links.Add(new Image(offer.Kind.GetPicture("link")) { Anchor = Anchor.TopLeft, Position = middle, Rotation = isBeside ? 90 : 0 })
                .Appear(seconds);
        }
    }

    PushButton BuildButton(OfferCard card)
    {
        var index = Array.IndexOf(cards, card);
        if (card.Pack.IsFree) return new PushButton("FREE", Look.Honey) { OnClick = () => TakeFree(card, index) };
        var productNumber = offer.Kind.Packs.Take(index + 1).Count(other => !other.IsFree);
        return new BuyButton($"Seasonal Offer {productNumber}")
        {
            GetContent = () => card.Pack.Rewards,
            GrantExtras = () => offer.MarkClaimed(index),
            GetTimeLeft = () => offer.TimeLeft,
            GetUnavailableReason = () => offer.IsOver || offer.NextIndex != index ? "This gift is gone" : null,
            OnObtained = rewards => OnObtained(card, rewards),
        };
    }

    void TakeFree(OfferCard card, int index) => Rewards.Claim(() =>
    {
        if (offer.ClaimFree(index) is { Length: > 0 } rewards) OnObtained(card, rewards);
        else if (offer.NextIndex == index) Toast.Show("Too late: these gifts are gone");
    });

    /// <summary>Shows the rewards, which were already granted, and opens the next card.</summary>
    void OnObtained(OfferCard card, IReadOnlyList<Reward> rewards)
    {
        // Let the rewards start at the card's picture, because the next card soon covers their own place.
        Rewards.Show(card.Find<Icon>()!, rewards);
        ArrangeCards(RearrangeTime);
        if (offer.NextIndex < cards.Length) return;
        closeButton.Interactable = false;
        Scope.AfterReal(CloseDelay, Close);
    }
}
