using Trillium.Ads;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;

namespace Trillium.Shop;

/// <summary>The market with the gardener's cart, and below it all that the player may take. A tab of home and a popup show it.</summary>
public sealed class ShopNode : Box
{
    const float Top = 640, RiseTime = 0.3f, RiseGap = 0.05f;

    readonly CoinCounter coins;
    readonly Stall stall;
    readonly ScrollView scroll;
    readonly Image edge;
    readonly Row cards = new("cards") { Upright = true, Gap = 24 };
    bool showsAll;
    (bool, bool) timed;

    /// <param name="below">This much at the lower edge lies under something else.</param>
    public ShopNode(float below) : base("shop")
    {
        Anchor = Anchor.Fill;
        Children =
        [
            new Image(SeasonArt.Of("shop/market")) { Anchor = Anchor.Top, Pivot = new(0.5f, 0), CatchesPointer = true },
            scroll = new("cards") { Anchor = Anchor.Fill, Size = new(0, -Top), Y = Top / 2, Content = cards, Before = 28, After = below + 40 },
            edge = new(SeasonArt.Of("shop/market-edge")) { Y = Top, Pivot = new(0.5f, 0) },
            stall = new() { Y = 349, Zoom = 740 / 960f },
            coins = new() { Position = new(-365, 78) },
        ];
    }

    /// <summary>Shows what the player may take now; the popup begins with a part of it.</summary>
    public void Open(bool showsAll)
    {
        this.showsAll = showsAll;
        coins.Refresh();
        (stall.Active, stall.Board) = (HasCart, LocalStore.Promise(FirebaseRemoteConfigMgr.ThingsPerDay));
        Fill();
        scroll.ScrollPosition = 1;
        var delay = 0f;
        foreach (var card in cards.Children.OfType<Box>())
        {
            card.Appear(delay, RiseTime);
            delay += RiseGap;
        }
    }

    static bool HasCart => FirebaseRemoteConfigMgr.ThingsPerDay > 0;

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
        var entries = showsAll ? all : some;
        // One card leads: the special offer, or else the best basket.
        Pack[] packs = [.. entries.Select(Pack.Find).OfType<Pack>().Where(IsThere)];
        var hero = Array.Find(packs, pack => pack.IsSpecial) ?? Array.Find(packs, pack => pack.Content.Length > 1);
        if (hero is not null) cards.Add(new HeroCard(hero, Obtain));
        var lines = new List<Row>();
        foreach (var card in entries.Select(entry => Build(entry, hero)).OfType<Box>())
        {
            // Into the first line that has room for it, a wide one before a small one.
            var line = lines.Find(each => each.Children.Sum(other => ((Box)other).Width + ShopCard.Gap) + card.Width <= ShopCard.Whole);
            if (line is null) lines.Add(line = cards.Add(new Row { Gap = ShopCard.Gap }));
            line.Insert(line.Children is [Box first, ..] && first.Width < card.Width ? 0 : line.Children.Count, card);
        }
        if (!showsAll) cards.Add(new PushButton("MORE OFFERS", Look.Sky) { Size = new(460, 130), OnClick = () => Open(showsAll: true) });
    }

    /// <summary>Null for what leads already or cannot be had now, and for an entry that nobody knows.</summary>
    Box? Build(string entry, Pack? hero)
    {
        // Where there is one card for both, it shows what can be had now.
        var hasVideos = RewardedVideo.IsThere;
        if (entry == "coinfree") return new CoinCard(isForVideo: hasVideos && !showsAll && !FreeCoins.AreReady && VideoCoins.Left > 0, Obtain);
        if (entry == "coinfreevideo") return hasVideos ? new CoinCard(isForVideo: true, Obtain) : null;
        if (Features.I.Ask(feature => feature.ShopLine).FirstOrDefault(line => line.Entry == entry) is { } line)
            return line.Door.IsShown() ? new FeatureRow(line) : null;
        if (Pack.Find(entry) is not { } pack || pack == hero || !IsThere(pack)) return null;
        return pack.Content.Length > 1 ? new BundleCard(pack, Obtain) : new PackCard(pack, Obtain);
    }

    /// <summary>Plain "no ads" gives way to the offer that has something beside it.</summary>
    static bool IsThere(Pack pack) => pack.IsSpecial ? SpecialOfferController.IsOffered && SpecialOfferController.Offered == pack
        : HasCart && (!pack.RemovesAds || !(AdsManager.I.IsAdsRemoved() || SpecialOfferController.IsOffered));

    void Obtain(Box picture, IReadOnlyList<Reward> what)
    {
        stall.Rejoice();
        Run(Hand(picture, what));
    }

    /// <summary>What was taken flies off; then the shop shows what is left.</summary>
    IEnumerator<Wait> Hand(Box picture, IReadOnlyList<Reward> what)
    {
        yield return Rewards.Show(picture, what);
        Fill();
    }
}
