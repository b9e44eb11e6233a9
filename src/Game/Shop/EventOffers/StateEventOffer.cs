using System.Numerics;
using Trillium.Ads;
using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;

namespace Trillium.Shop;

/// <summary>The season's chain of gifts. The open one lies on top, those to come below it in their order; of the taken ones the newest is
/// still seen.</summary>
public sealed class StateEventOffer : PopUp
{
    const float Left = 54, Right = 1026, Gap = 40, Foot = 1756;
    const float LargestWidth = 466, LargestHeight = 404;
    const float FoldTime = 0.3f, LastLook = 2;

    readonly EventOffer offer;
    readonly OfferCard[] cards;
    readonly Box links = new("links") { Anchor = Anchor.Fill };
    readonly CoinCounter coins;
    readonly CloseButton cross;

    public StateEventOffer(EventOffer offer)
    {
        this.offer = offer;
        var kind = offer.Kind;
        cards = [.. kind.Packs.Select((_, index) => new OfferCard(kind, index, BuildButton))];
        Children =
        [
            new Skin(kind.Picture("air")) { IsOpaque = true },
            new Image(kind.Picture("bank")) { Anchor = Anchor.Bottom, Pivot = new(0.5f, 1), Y = 58 },
            new Ribbon(kind.Title)
            {
                Y = 124, Picture = Picture.Find(kind.Picture("ribbon")), HasFlowers = !kind.IsTrimmed, Sink = kind.IsTrimmed ? 18 : 0,
            },
            new TimeLeftSign(() => TimeLeftText.Write(offer.TimeLeft)) { Y = 246 },
            .. cards,
            links,
            coins = new() { Position = new(-392, 246), Zoom = 0.86f },
            cross = new() { Position = new(474, 66), OnClick = Close },
        ];
    }

    public override void OnEnter(bool isAnimated)
    {
        EventOfferFeature.OnSeen();
        AdsManager.I.HideBanner();
        coins.Refresh();
        Lay(seconds: 0);
        base.OnEnter(isAnimated);
        Scope.AfterReal(0.3f, () => Sounds.I.Play("Game Bonus_2_Points"));
        Run(Stir());
    }

    public override void OnExit(bool isAnimated)
    {
        AdsManager.I.ShowBannerOnEnter();
        base.OnExit(isAnimated);
    }

    /// <summary>What can be won stirs, card by card along the chain.</summary>
    IEnumerator<Wait> Stir()
    {
        for (var i = 0; ; i = (i + 1) % cards.Length)
        {
            if (i == 0) yield return Wait.Seconds(1);
            if (cards[i].Active) yield return Wait.Seconds(cards[i].Stir());
        }
    }

    /// <summary>The rows of those to come, as many in each.</summary>
    static int[] Rows(int count) => count switch { 5 => [2, 3], 4 => [2, 2], 3 => [2, 1], 0 => [], _ => [count] };

    void Lay(float seconds)
    {
        var next = offer.Next;
        var places = Places(next).ToArray();
        // The fewer are left the lower they hang.
        var free = new Vector2(0, (Foot - places[^1].Bottom) * 0.4f);
        for (var i = 0; i < places.Length; i++) places[i] = new(places[i].Position + free, places[i].Size);

        var first = Math.Max(0, next - 1);
        for (var i = 0; i < cards.Length; i++)
        {
            cards[i].Active = i >= first;
            if (i >= first) cards[i].Show(i < next ? null : i == next, places[i - first], seconds);
        }
        Tie(places, seconds);
    }

    /// <summary>Of the newest one taken, the open one, and those to come. These lie as a snake goes: to the right, and back to the left.</summary>
    IEnumerable<Rect> Places(int next)
    {
        var top = 306f;
        if (next > 0)
        {
            yield return new(340, 296, 400, 100);
            top = 432;
        }
        if (next >= cards.Length) yield break;
        yield return new(Left, top, Right - Left, 446);
        top += 446 + Gap;

        var rows = Rows(cards.Length - next - 1);
        var height = MathF.Min(LargestHeight, (Foot - top + Gap) / Math.Max(1, rows.Length) - Gap);
        for (var row = 0; row < rows.Length; row++)
        {
            var width = MathF.Min(LargestWidth, (Right - Left + Gap) / rows[row] - Gap);
            var left = (Left + Right - rows[row] * (width + Gap) + Gap) / 2;
            for (var i = 0; i < rows[row]; i++)
            {
                var column = row % 2 == 0 ? i : rows[row] - 1 - i;
                yield return new(left + column * (width + Gap), top + row * (height + Gap), width, height);
            }
        }
    }

    /// <summary>Hangs a link between each pack and the next.</summary>
    void Tie(Rect[] places, float seconds)
    {
        links.DestroyChildren();
        for (var i = 1; i < places.Length; i++)
        {
            var (one, other) = (places[i - 1], places[i]);
            var isBeside = one.Y == other.Y;
            var middle = isBeside
                ? new Vector2(MathF.Max(one.X, other.X) - Gap / 2, one.Center.Y)
                : new((MathF.Max(one.X, other.X) + MathF.Min(one.Right, other.Right)) / 2, (one.Bottom + other.Y) / 2 - 6);
            links.Add(new Image(offer.Kind.Picture("link")) { Anchor = Anchor.TopLeft, Position = middle, Rotation = isBeside ? 90 : 0 })
                .Appear(seconds);
        }
    }

    PushButton BuildButton(OfferCard card)
    {
        var pack = Array.IndexOf(cards, card);
        if (card.Pack.IsFree) return new PushButton("FREE", Look.Honey) { OnClick = () => TakeFree(card, pack) };
        var number = offer.Kind.Packs.Take(pack + 1).Count(other => !other.IsFree);
        return new BuyButton($"Seasonal Offer {number}")
        {
            Content = () => card.Pack.Rewards,
            Beside = () => offer.OnTaken(pack),
            TimeLeft = () => offer.TimeLeft,
            Refusal = () => offer.IsOver || offer.Next != pack ? "This gift is gone." : null,
            Obtained = rewards => Obtain(card, rewards),
        };
    }

    void TakeFree(OfferCard card, int pack)
    {
        if (offer.TakeFree(pack) is { Length: > 0 } rewards) Obtain(card, rewards);
        else if (offer.Next == pack) Hint.Show("These gifts are over.");
    }

    /// <summary>It is the player's already: now it flies off, and the chain moves up.</summary>
    void Obtain(OfferCard card, IReadOnlyList<Reward> rewards)
    {
        // Out of its picture, for soon the next card's words stand where its own did.
        Rewards.Show(card.Find<Icon>()!, rewards);
        Lay(FoldTime);
        if (offer.Next < cards.Length) return;
        cross.Interactable = false;
        Scope.AfterReal(LastLook, Close);
    }
}
