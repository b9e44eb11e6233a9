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
    const float FoldTime = 0.3f, LastLook = 2;

    readonly EventOffer offer;
    readonly OfferCard[] cards;
    readonly Box links = new("links") { Anchor = Anchor.Fill };
    readonly CloseButton cross;

    public StateEventOffer(EventOffer offer)
    {
        this.offer = offer;
        var kind = offer.Kind;
        cards = [.. kind.Packs.Select((_, index) => new OfferCard(kind, index, BuildButton))];
        Children =
        [
            new Skin(kind.Picture("air")),
            new Image(kind.Picture("bank")) { Anchor = Anchor.Bottom, Pivot = new(0.5f, 1), Y = 58 },
            new Ribbon(kind.Title) { Y = 128, Picture = Picture.Find(kind.Picture("ribbon")), HasFlowers = kind.HasFlowers },
            new TimeLeftSign(() => TimeLeftText.Write(offer.TimeLeft)) { Y = 246 },
            links,
            .. cards,
            cross = new() { Position = new(474, 66), OnClick = Close },
        ];
    }

    public override void OnEnter(bool isAnimated)
    {
        EventOfferFeature.OnSeen();
        AdsManager.I.HideBanner();
        Lay(seconds: 0);
        base.OnEnter(isAnimated);
        Scope.AfterReal(0.3f, () => Sounds.I.Play("Game Bonus_2_Points"));
    }

    public override void OnExit(bool isAnimated)
    {
        AdsManager.I.ShowBannerOnEnter();
        base.OnExit(isAnimated);
    }

    /// <summary>The rows of those to come, as many in each.</summary>
    static int[] Rows(int count) => count switch { 5 => [2, 3], 4 => [2, 2], 3 => [2, 1], 0 => [], _ => [count] };

    void Lay(float seconds)
    {
        var next = offer.Next;
        var top = 306f;
        for (var i = 0; i < Math.Min(next, cards.Length); i++)
        {
            cards[i].Active = i == next - 1;
            cards[i].Show(isOpen: null, new(340, 296, 400, 100), seconds);
            top = 432;
        }
        List<Rect> places = [];
        if (next < cards.Length)
        {
            var open = new Rect(Left, top, Right - Left, 446);
            cards[next].Show(isOpen: true, open, seconds);
            places = [open, .. Places(open.Bottom + Gap, cards.Length - next - 1)];
            for (var i = 1; i < places.Count; i++) cards[next + i].Show(isOpen: false, places[i], seconds);
        }
        if (next > 0) places.Insert(0, new(340, 296, 400, 84));
        Tie(places, seconds);
    }

    /// <summary>They lie as one reads in a snake's way: to the right, and back to the left.</summary>
    static IEnumerable<Rect> Places(float top, int count)
    {
        var rows = Rows(count);
        var height = MathF.Min(404, (Foot - top + Gap) / Math.Max(1, rows.Length) - Gap);
        for (var row = 0; row < rows.Length; row++)
        {
            var width = (Right - Left + Gap) / rows[row] - Gap;
            for (var i = 0; i < rows[row]; i++)
            {
                var column = row % 2 == 0 ? i : rows[row] - 1 - i;
                yield return new(Left + column * (width + Gap), top + row * (height + Gap), width, height);
            }
        }
    }

    /// <summary>Hangs a link between each pack and the next.</summary>
    void Tie(List<Rect> places, float seconds)
    {
        links.DestroyChildren();
        for (var i = 1; i < places.Count; i++)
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
        if (card.Pack.IsFree) return new PushButton("FREE", Look.Honey) { OnClick = () => Obtain(card, offer.TakeFree(pack)) };
        var number = offer.Kind.Packs.Take(pack + 1).Count(other => !other.IsFree);
        return new BuyButton($"Seasonal Offer {number}", Look.Honey)
        {
            Gift = "TODAY'S GIFT",
            Content = () => card.Pack.Rewards,
            Beside = () => offer.OnTaken(pack),
            Refusal = () => offer.IsOver || offer.Next != pack ? "This gift is gone." : null,
            Obtained = rewards => Obtain(card, rewards),
        };
    }

    /// <summary>It is the player's already: now it flies off, and the chain moves up.</summary>
    void Obtain(OfferCard card, IReadOnlyList<Reward> rewards)
    {
        if (rewards.Count == 0) return;
        Rewards.Show(card, rewards);
        Lay(FoldTime);
        if (offer.Next < cards.Length) return;
        cross.Interactable = false;
        Scope.AfterReal(LastLook, Close);
    }
}
