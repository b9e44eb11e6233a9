using Trillium.Ads;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;

namespace Trillium.Shop;

/// <summary>The market with the gardener's cart, and below it all that the player may take. A tab of home and a popup show it.</summary>
public sealed class ShopNode : Box
{
    const float Top = 690, RiseTime = 0.3f, RiseGap = 0.05f;
    const int CardsInLine = 3;

    readonly CoinCounter coins;
    readonly Stall stall;
    readonly ScrollView scroll;
    readonly Image edge;
    readonly Row cards = new("cards") { Upright = true, Gap = 20 };
    bool showsAll;
    (bool, bool) timed;

    /// <param name="below">This much at the lower edge lies under something else.</param>
    public ShopNode(float below) : base("shop")
    {
        Anchor = Anchor.Fill;
        Children =
        [
            new Image("shop/market") { Anchor = Anchor.Top, Pivot = new(0.5f, 0), CatchesPointer = true },
            scroll = new("cards") { Anchor = Anchor.Fill, Size = new(0, -Top), Y = Top / 2, Content = cards, Before = 14, After = below + 40 },
            edge = new("shop/market-edge") { Y = Top, Pivot = new(0.5f, 0) },
            new Image("kit/mushroom") { Position = new(-463, 641), Size = new(106, 106) },
            new Image("kit/mushroom") { Position = new(-408, 668), Size = new(64, 64) },
            new Image("tiles/30-garden-tools/watering-can") { Position = new(458, 620), Size = new(136, 136) },
            new Box { Position = new(320, 76), Size = new(76, 76), Children = [new Butterfly()] },
            stall = new("One gift a day") { Y = 394, Zoom = 820 / 960f },
            coins = new() { Position = new(-365, 78) },
        ];
    }

    /// <summary>Shows what the player may take now; the popup begins with a part of it.</summary>
    public void Open(bool showsAll)
    {
        this.showsAll = showsAll;
        coins.Refresh();
        Fill();
        scroll.ScrollPosition = 1;
        var delay = 0f;
        foreach (var card in cards.Children.OfType<Box>())
        {
            card.Appear(delay, RiseTime);
            delay += RiseGap;
        }
    }

    /// <summary>What can be had only at times.</summary>
    static (bool, bool) Timed => (FreeCoins.AreReady, SpecialOfferController.IsOffered);

    protected override void OnCreate() => Scope.Every(1, () =>
    {
        if (cards.Children.Count > 0 && Timed != timed) Fill();
    });

    protected override void OnFrame() => edge.Alpha = Math.Clamp(20 * (1 - scroll.ScrollPosition), 0, 1);

    void Fill()
    {
        timed = Timed;
        cards.DestroyChildren();
        var (some, all) = PackageLocation.Packs;
        Row? line = null;
        foreach (var entry in showsAll ? all : some)
        {
            if (Build(entry) is not { } card) continue;
            if (card is not PackCard)
            {
                cards.Add(card);
                line = null;
            }
            else
            {
                if (line is null || line.Children.Count == CardsInLine) line = cards.Add(new Row { Gap = 20 });
                line.Add(card);
            }
        }
        if (!showsAll) cards.Add(new PushButton("MORE OFFERS", Look.Sky) { Size = new(460, 130), OnClick = () => Open(showsAll: true) });
    }

    /// <summary>Null for what the player cannot get now, and for an entry that nobody knows.</summary>
    Box? Build(string entry)
    {
        // Where there is one line for both, it shows what can be had now.
        var hasVideos = RewardedVideo.IsThere;
        if (entry == "coinfree") return new CoinRow(isForVideo: hasVideos && !showsAll && !FreeCoins.AreReady && VideoCoins.Left > 0, Obtain);
        if (entry == "coinfreevideo") return hasVideos ? new CoinRow(isForVideo: true, Obtain) : null;
        if (Features.I.Ask(feature => feature.ShopLine).FirstOrDefault(line => line.Entry == entry) is { } line)
            return line.Door.IsShown() ? new FeatureRow(line) : null;
        if (Pack.Find(entry) is not { } pack) return null;
        if (pack.IsSpecial) return SpecialOfferController.IsOffered && SpecialOfferController.Offered == pack ? new BundleCard(pack, Obtain) : null;
        // Plain "no ads" gives way to the offer that has something beside it.
        if (pack.RemovesAds && (AdsManager.I.IsAdsRemoved() || SpecialOfferController.IsOffered)) return null;
        return pack.Content.Length > 1 ? new BundleCard(pack, Obtain) : new PackCard(pack, Obtain);
    }

    void Obtain(Box card, IReadOnlyList<Reward> what)
    {
        stall.Rejoice();
        Run(Hand(card, what));
    }

    /// <summary>What was taken flies off; then the shop shows what is left.</summary>
    IEnumerator<Wait> Hand(Box card, IReadOnlyList<Reward> what)
    {
        yield return Rewards.Show(card, what);
        Fill();
    }
}
