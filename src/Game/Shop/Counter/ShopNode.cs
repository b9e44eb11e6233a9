using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;

namespace Trillium.Shop;

/// <summary>Content of the shop: the gardener's cart, and below it the offers.</summary>
public sealed class ShopNode : Box
{
    const float ListTop = 640, AppearTime = 0.3f, CardInterval = 0.05f;

    readonly CoinCounter coinCounter;
    readonly GardenerCart gardenerCart;
    readonly ScrollView scroll;
    readonly Image listEdge;
    readonly Row cards = new("cards") { IsVertical = true, Gap = 24 };
    bool showsAll;
    (bool, bool) shownAvailability;

    /// <param name="coveredHeight">Height at the lower edge that is covered by other controls.</param>
    /// <param name="heightBelow">How far the list continues below the canvas, which a tall window shows.</param>
    public ShopNode(float coveredHeight = 0, float heightBelow = 0) : base("shop")
    {
        Anchor = Anchor.Fill;
        Children =
        [
            new Image(SeasonArt.FindPicture("shop/market")) { Anchor = Anchor.Top, Pivot = new(0.5f, 0), CatchesPointer = true },
            scroll = new("cards")
            {
                Anchor = Anchor.Fill, Size = new(0, heightBelow - ListTop), Y = (heightBelow + ListTop) / 2, Content = cards, SpaceBefore = 28,
                SpaceAfter = heightBelow + coveredHeight + 40,
            },
            listEdge = new(SeasonArt.FindPicture("shop/market-edge")) { Y = ListTop, Pivot = new(0.5f, 0) },
            gardenerCart = new() { Y = 349, Zoom = 740 / 960f },
            coinCounter = new() { Position = new(-365, 78) },
        ];
    }

    /// <summary>Shows what is for sale now: everything, or a selection with the button "MORE OFFERS".</summary>
    public void Open(bool showsAll)
    {
        this.showsAll = showsAll;
        coinCounter.Refresh();
        gardenerCart.Active = FirebaseRemoteConfigMgr.HasStore;
        gardenerCart.BoardText = LocalStore.DescribeLimit(FirebaseRemoteConfigMgr.FreeProductsPerDay);
        Fill();
        scroll.ScrollPosition = 1;
        var delay = 0f;
        foreach (var card in cards.Children.OfType<Box>())
        {
            card.Appear(delay, AppearTime);
            delay += CardInterval;
        }
    }

    /// <summary>Whether the free coins are available, and whether the special offer is. The cards are rebuilt when either value changes.</summary>
    static (bool, bool) Availability => (FreeCoins.AreReady, SpecialOfferController.IsOffered);

    protected override void OnCreate() => Scope.Every(1, () =>
    {
        if (cards.Children.Count > 0 && Availability != shownAvailability) Fill();
    });

    protected override void OnFrame() => listEdge.Alpha = Math.Clamp(20 * (1 - scroll.ScrollPosition), 0, 1);

    void Fill()
    {
        shownAvailability = Availability;
        cards.DestroyChildren();
        var (defaultEntries, allEntries) = PackageLocation.Packs;
        var entries = showsAll ? allEntries : defaultEntries;
        // Show one large card first: the special offer, or else the first bundle.
        Pack[] packs = [.. entries.Select(Pack.Find).OfType<Pack>().Where(IsAvailable)];
        var featuredPack = Array.Find(packs, pack => pack.IsSpecial) ?? Array.Find(packs, pack => pack.Content.Length > 1);
        if (featuredPack is not null) cards.Add(new FeaturedPackCard(featuredPack, OnObtained));
        var rows = new List<Row>();
        foreach (var card in entries.Select(entry => CreateCard(entry, featuredPack)).OfType<Box>())
        {
            // Add the card to the first row with enough space. Wide cards go before small ones.
            var row = rows.Find(each => each.Children.Sum(other => ((Box)other).Width + ShopCard.Gap) + card.Width <= ShopCard.RowWidth);
            if (row is null) rows.Add(row = cards.Add(new Row { Gap = ShopCard.Gap }));
            row.Insert(row.Children is [Box first, ..] && first.Width < card.Width ? 0 : row.Children.Count, card);
        }
        if (!showsAll) cards.Add(new PushButton("MORE OFFERS", Look.Sky) { Size = new(460, 130), OnClick = () => Open(showsAll: true) });
    }

    /// <summary>Returns null if the entry is shown as the large card, not available now or unknown.</summary>
    Box? CreateCard(string entry, Pack? featuredPack)
    {
        // In the short list, the same card offers either free coins or coins for a video: show what is available now.
        var hasVideos = RewardedVideo.IsSupported;
        if (entry == "coinfree")
            return new FreeCoinsCard(isForVideo: hasVideos && !showsAll && !FreeCoins.AreReady && VideoCoins.VideosLeft > 0, OnObtained);
        if (entry == "coinfreevideo") return hasVideos ? new FreeCoinsCard(isForVideo: true, OnObtained) : null;
        if (Features.I.Collect(feature => feature.ShopRow).FirstOrDefault(row => row.CatalogueEntry == entry) is { } row)
            return row.Button.IsShown() ? new FeatureRow(row) : null;
        if (Pack.Find(entry) is not { } pack || pack == featuredPack || !IsAvailable(pack)) return null;
        return pack.Content.Length > 1 ? new BundleCard(pack, OnObtained) : new PackCard(pack, OnObtained);
    }

    static bool IsAvailable(Pack pack) => pack.IsSpecial ? SpecialOfferController.IsOffered && SpecialOfferController.OfferedPack == pack
        : FirebaseRemoteConfigMgr.HasStore && (!pack.RemovesAds || SpecialOfferController.SellsNoAdsPack);

    void OnObtained(Box picture, IReadOnlyList<Reward> rewards)
    {
        gardenerCart.Cheer();
        Run(ShowRewards(picture, rewards));
    }

    /// <summary>Shows the rewards flying off, then updates the shop.</summary>
    IEnumerator<Wait> ShowRewards(Box picture, IReadOnlyList<Reward> rewards)
    {
        yield return Rewards.Show(picture, rewards);
        Fill();
    }
}
