using Trillium.Ads;
using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Shop;
using Trillium.Tools;

namespace Trillium.Tests;

public sealed class ShopTests : IDisposable
{
    readonly FreshGame fresh = new();

    public void Dispose() => fresh.Dispose();

    [Theory]
    [InlineData("", "coins, Pack 2")]
    [InlineData("ad", "RemoveAdsOffer, coins, Pack 2")]
    [InlineData("ad noAds", "Beginner, coins, Pack 2")]
    [InlineData("ad noAds bought", "Beginner, coins, Pack 2")]
    [InlineData("ad noAds bought beginner", "Legend, coins, Pack 2")]
    [InlineData("all ad", "RemoveAdsOffer, Legend, coins, Giant, coins, Mega, Pack 1, Super, Pack 2, Master, Pack 3, Pack 4, Pack 5, Pack 6")]
    [InlineData("all noAds bought beginner", "Legend, Giant, coins, Mega, coins, Super, Pack 1, Master, Pack 2, Pack 3, Pack 4, Pack 5, Pack 6")]
    public void Cards_in_the_shop_depend_on_shown_ads_and_purchases(string traits, string expectedCards)
    {
        if (traits.Contains("ad")) InterstitialGate.FirstAdMarker.Value = "TriggerInter";
        if (traits.Contains("noAds")) GameData.SetRemoveAds();
        if (traits.Contains("bought")) PurchasedSpendHistory.Add(new("local.Legend"));
        SpecialOfferController.DidBuyBeginner = traits.Contains("beginner");
        SpecialOfferController.StartNextPeriod();
        Assert.Equal(expectedCards, GetCardNames(showsAll: traits.Contains("all")));
    }

    [Theory]
    [InlineData("", "Pack 2")]
    [InlineData("{", "Pack 2")]
    [InlineData("""{"Audiences":[{"AudienceType":"Purchaser","Default":["packcoin6"]}]}""", "Pack 2")]
    [InlineData("""{"Audiences":[null,{"AudienceType":"NonPurchaser","More":["packcoin6"]}]}""", "Pack 2")]
    [InlineData("""{"Audiences":[{"AudienceType":"NonPurchaser","Default":["packcoin6","nobody","eventoffer"]}]}""", "Pack 6")]
    public void Settings_choose_the_cards_and_missing_or_invalid_lists_are_replaced_by_defaults(string catalogue, string firstPack)
    {
        fresh.Game.Register<IRemoteConfiguration>(new Settings { ["BundleLocation"] = catalogue });
        Assert.StartsWith(firstPack, GetCardNames(showsAll: false).Replace("coins, ", ""));
    }

    [Fact]
    public void Player_can_scroll_to_the_last_offer()
    {
        var shop = StateManager.I.Open(new StateShop());
        shop.Find<ShopNode>()!.Open(showsAll: true);
        fresh.Input.Wait(1);
        shop.Find<ScrollView>()!.ScrollPosition = 0;
        fresh.Input.Wait(1);
        Assert.InRange(shop.FindAll<PushButton>().Max(button => button.CanvasArea.Bottom), 1000, Canvas.DesignSize.Y);
    }

    [Fact]
    public void Any_number_of_rewards_fits_into_the_card_of_a_pack()
    {
        string[] codes = ["C", "U", "S", "M", "E", "TTime", "ETime"];
        var rewards = string.Join(',', codes.Select(code => $$"""{"RewardName":"{{code}}","Quantity":10}"""));
        var packs = Pack.All.Select(pack => $$$"""{"ProductId":"{{{pack.Name}}}","RewardList":{"Rewards":[{{{rewards}}}]}}""");
        fresh.Game.Register<IRemoteConfiguration>(new Settings { ["InAppPurchaseValues"] = $$"""{"ProductValues":[{{string.Join(',', packs)}}]}""" });
        var shop = StateManager.I.Open(new StateShop());
        shop.Find<ShopNode>()!.Open(showsAll: true);
        var offer = StateManager.I.Open(new StateSpecialOffer(Pack.Beginner));
        fresh.Input.Wait(2);
        Box[] cards = [offer.Panel!, .. shop.FindAll<Box>().Where(card => card is FeaturedPackCard or BundleCard)];
        Assert.True(cards.Length > 3);
        Assert.All(cards, card =>
        {
            var views = card.FindAll<RewardView>();
            Assert.InRange(views.Count, codes.Length - 1, codes.Length);
            Assert.All(views, view => Assert.True(view.CanvasArea.X >= card.CanvasArea.X && view.CanvasArea.Right <= card.CanvasArea.Right));
        });
    }

    [Fact]
    public void No_ads_pack_is_hidden_while_the_special_offer_removes_ads()
    {
        fresh.Game.Register<IRemoteConfiguration>(new Settings
        {
            ["BundleLocation"] = """{"Audiences":[{"AudienceType":"NonPurchaser","More":["starter","noadspecial","noad"]}]}""",
        });
        InterstitialGate.FirstAdMarker.Value = "TriggerInter";
        SpecialOfferController.DidBuyBeginner = true;
        SpecialOfferController.StartNextPeriod();
        Assert.Equal("RemoveAdsOffer", GetCardNames(showsAll: true));
        SpecialOfferController.StartNextPeriod();
        Assert.Equal("Beginner, RemoveAds", GetCardNames(showsAll: true));
    }

    [Fact]
    public void Changing_one_pack_in_the_local_settings_does_not_change_the_others()
    {
        using var folder = new TemporaryFolder();
        File.WriteAllText(folder.GetPath("own"), """
            { "InAppPurchaseValues": { "ProductValues": [{ "ProductId": "Super",
                "RewardList": { "Rewards": [{ "RewardName": "C", "Quantity": 7 }] } }] } }
            """);
        var settings = fresh.Game.Register<IRemoteConfiguration>(new ConfigurationFile(Path.Combine(Content.Folder, "configuration.json"),
            folder.GetPath("own")));
        settings.Fetch(_ => { });
        fresh.Input.Wait();
        Assert.Equal([Reward.Coins(7)], Pack.Find("super")!.Content);
        Assert.All(Pack.All, pack => Assert.True(pack.Content.Sum(reward => reward.Kind == Rewards.I.Coins ? reward.Quantity : 0) <= 400));
    }

    [Theory]
    [InlineData("""{"RewardName":"C","Quantity":70},{"RewardName":"C","Quantity":7}""", "C77")]
    [InlineData("""{"RewardName":"C","Quantity":-5},{"RewardName":"X","Quantity":9},{"RewardName":"M","Quantity":2}""", "M2")]
    [InlineData("""{"RewardName":"C","Quantity":0}""", "C65000 U13 S13 M13 E13")]
    [InlineData("", "C65000 U13 S13 M13 E13")]
    public void Settings_define_the_content_of_packs_and_invalid_rewards_are_ignored(string content, string expected)
    {
        fresh.Game.Register<IRemoteConfiguration>(new Settings
        {
            ["InAppPurchaseValues"] = """{"ProductValues":[{"ProductId":"Legend","RewardList":{"Rewards":[""" + content + "]}}]}",
        });
        Assert.Equal(expected, string.Join(' ', Pack.Find("legendary")!.Content.Select(reward => reward.Kind.Code + reward.Quantity)));
    }

    [Fact]
    public void All_entries_of_the_shipped_catalogue_exist()
    {
        FirebaseRemoteConfigMgr.Fetch();
        fresh.Input.Wait();
        string[] otherEntries = ["coinfree", "coinfreevideo", .. Features.I.All.Select(feature => feature.ShopRow?.CatalogueEntry).OfType<string>()];
        var catalogue = ConfigLoader.ReadAll<PackageLocation>("BundleLocation", ShopJson.Default).First().Audiences!;
        Assert.All(catalogue.SelectMany(audience => audience!.Default!.Concat(audience.More!)).Except(otherEntries),
            entry => Assert.True(Pack.Find(entry) is { RemovesAds: true } or { Content.Length: > 0 }, entry));
        Assert.All(ConfigLoader.ReadAll<ProductValueList>("InAppPurchaseValues", ShopJson.Default).First().ProductValues!,
            product => Assert.Equal(product!.RewardList!.Rewards!.Length,
                (Pack.All.FirstOrDefault(pack => pack.Name == product.ProductId)?.Content ?? FreeCoins.Rewards).Length));
    }

    [Fact]
    public void Free_coins_can_be_taken_every_six_hours()
    {
        fresh.Input.Wait();
        Assert.True(FreeCoins.TryTake());
        Assert.False(FreeCoins.TryTake());
        TimeServerManager.I.TestOffset = TimeSpan.FromHours(5.99);
        Assert.False(FreeCoins.AreReady);
        TimeServerManager.I.TestOffset = TimeSpan.FromHours(6.01);
        Assert.True(FreeCoins.TryTake());
        Assert.Equal(1200, Stock.Coins.Count);
    }

    [Fact]
    public void Free_pack_gives_all_rewards_defined_in_the_settings()
    {
        fresh.Input.Wait();
        fresh.Game.Register<IRemoteConfiguration>(new Settings
        {
            ["InAppPurchaseValues"] = """
                { "ProductValues": [{ "ProductId": "FreePack",
                    "RewardList": { "Rewards": [{ "RewardName": "C", "Quantity": 10 }, { "RewardName": "U", "Quantity": 2 }] } }] }
                """,
        });
        var undoCount = BoosterType.TileReturn.Stock.Count;
        Assert.Equal(2, new FreeCoinsCard(isForVideo: false, (_, _) => { }).FindAll<RewardView>().Count());
        Assert.True(FreeCoins.TryTake());
        Assert.Equal((1010, undoCount + 2), (Stock.Coins.Count, BoosterType.TileReturn.Stock.Count));
    }

    [Theory]
    [InlineData("0", false, "0 gifts a day", "")]
    [InlineData("1", true, "One gift a day", "One gift a day: this or one from the shop")]
    [InlineData("3", true, "3 gifts a day", "3 gifts a day: this counts as one")]
    public void Store_shows_its_daily_limit_and_is_hidden_if_that_is_zero(string limit, bool isShown, string signText, string terms)
    {
        fresh.Input.Wait();
        fresh.Game.Register<IRemoteConfiguration>(new Settings { ["ThingsPerDay"] = limit });
        var shop = new ShopNode(coveredHeight: 0);
        shop.Open(showsAll: true);
        var cart = shop.Find<GardenerCart>()!;
        Assert.Equal((isShown, isShown, isShown), (cart.Active, shop.Find<PackCard>() is not null, Checkout.I.IsOpen));
        Assert.Equal(isShown, SpecialOfferController.SellsNoAdsPack);
        Assert.Equal((signText, terms), (cart.Find<Label>()!.Text, fresh.Game.Get<IStore>().Terms ?? ""));
    }

    /// <summary>Before a time server has answered, only the date of the device is known, which players can change.</summary>
    [Fact]
    public void Store_and_more_free_coins_are_unavailable_until_the_time_is_known()
    {
        Assert.True(FreeCoins.TryTake());
        fresh.Clock.Advance(TimeSpan.FromDays(2));
        fresh.Game.Register(new TimeServerManager(fresh.Network));
        Assert.Equal((false, PurchaseResult.Failed), (FreeCoins.TryTake(), Buy()));
        fresh.Network.SendTime(fresh.Clock.GetUtcNow());
        fresh.Input.Wait();
        Assert.Equal((true, PurchaseResult.Obtained), (FreeCoins.TryTake(), Buy()));

        PurchaseResult? Buy()
        {
            PurchaseResult? result = null;
            fresh.Game.Get<IStore>().Buy("Pack 1", purchaseResult => result = purchaseResult);
            fresh.Input.Wait();
            return result;
        }
    }

    [Fact]
    public void Special_offers_last_two_days_and_alternate_once_the_beginner_pack_is_bought()
    {
        fresh.Input.Wait();
        InterstitialGate.FirstAdMarker.Value = "TriggerInter";
        GameData.SetLevel(20);
        Assert.False(SpecialOfferController.IsOffered);
        SpecialOfferController.Init();
        Assert.True(SpecialOfferController.IsOffered);
        TimeServerManager.I.TestOffset = TimeSpan.FromHours(47);
        SpecialOfferController.Init();
        Assert.Equal("01:00:00", SpecialOfferController.TimeLeft);
        TimeServerManager.I.TestOffset = TimeSpan.FromHours(49);
        Assert.Equal((false, "00:00:00"), (SpecialOfferController.IsOffered, SpecialOfferController.TimeLeft));
        // Until the time is known, the offer may still be running.
        var timeServers = TimeServerManager.I;
        fresh.Game.Register(new TimeServerManager(fresh.Network) { TestOffset = timeServers.TestOffset });
        SpecialOfferController.Init();
        Assert.False(SpecialOfferController.IsOffered);
        fresh.Game.Register(timeServers);
        SpecialOfferController.Init();
        Assert.Equal(("48:00:00", true), (SpecialOfferController.TimeLeft, SpecialOfferController.IsOffered));
        SpecialOfferController.StartNextPeriod();
        SpecialOfferController.DidBuyBeginner = true;
        Pack[] offered = [.. Enumerable.Range(0, 4).Select(_ =>
        {
            var pack = SpecialOfferController.OfferedPack;
            SpecialOfferController.StartNextPeriod();
            return pack;
        })];
        Assert.Equal([Pack.RemoveAdsOffer, Pack.Beginner, Pack.RemoveAdsOffer, Pack.Beginner], offered);
        GameData.SetRemoveAds();
        Assert.False(SpecialOfferController.IsOffered);
    }

    /// <summary>Players with ads who have bought the beginner's bundle are offered both in turn.</summary>
    [Theory]
    [InlineData(false, "TOMORROW")]
    [InlineData(true, "TOO LATE")]
    public void Special_offer_that_ends_before_the_next_gift_is_announced_for_tomorrow_if_it_begins_again(bool didBuyBeginner, string buttonText)
    {
        SpecialOfferController.DidBuyBeginner = didBuyBeginner;
        fresh.Input.Wait();
        InterstitialGate.FirstAdMarker.Value = "TriggerInter";
        GameData.SetLevel(20);
        SpecialOfferController.Init();
        var (offeredPack, time) = (SpecialOfferController.OfferedPack, TimeServerManager.I);
        time.TestOffset = TimeSpan.FromHours(47);
        fresh.Game.Get<IStore>().Buy("Master", _ => { });
        fresh.Input.Wait(1);
        var popUp = StateManager.I.LoadPopup(SpecialOfferFeature.PopUpName)!;
        fresh.Input.Wait(1);
        Assert.Equal(buttonText, popUp.Find<PackButton>()!.Text);
        time.TestOffset += TimeSpan.FromDays(1);
        SpecialOfferController.Init();
        Assert.Equal((true, !didBuyBeginner), (SpecialOfferController.IsOffered, SpecialOfferController.OfferedPack == offeredPack));
    }

    [Fact]
    public void No_popup_opens_by_itself_while_the_player_is_in_the_shop()
    {
        GameData.SetLevel(10);
        GameData.IncreaseLevelChestProgress(Constant.LevelsPerChest);
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        StateHome.I.Pages.Choose(TabType.Shop);
        fresh.Input.Wait(4);
        Assert.Empty(StateManager.I.ShowingPopups);
        StateHome.I.Pages.Choose(TabType.Home);
        fresh.Input.Wait(1);
        Assert.IsNotType<StateFreeCoins>(StateManager.I.ShowingPopups.Single());
    }

    [Fact]
    public void Coins_taken_in_the_shop_are_shown_on_the_home_screen()
    {
        GameData.SetLevel(1);
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        fresh.Input.Wait(2);
        StateHome.I.Pages.Choose(TabType.Shop);
        fresh.Input.Wait(1);
        StateHome.I.FindAll<FreeCoinsCard>().First().Find<PushButton>()!.Click();
        fresh.Input.Wait(4);
        StateHome.I.Pages.Choose(TabType.Home);
        fresh.Input.Wait(0.3f);
        Assert.Equal((1100, 1100), (Stock.Coins.Count, (int)StateHome.I.Coins.Number.Value));
    }

    [Fact]
    public void Screen_is_not_blocked_after_buying_only_the_removal_of_ads()
    {
        StateManager.I.ShowFirst("Home", callsOnEnter: true);
        fresh.Input.Wait(2);
        StateManager.I.LoadPopup(NoAdsFeature.PopUpName);
        fresh.Input.Wait(1);
        fresh.Input.Tap(StateManager.I.ShowingPopups.Single().Find<PackButton>()!);
        Assert.True(fresh.Input.WaitUntil(() => StateManager.I.ShowingPopups.Count == 0));
        fresh.Input.Wait();
        Assert.Equal((true, false), (GameData.IsRemovedAds(), StateManager.I.IsInputBlocked));
    }

    /// <summary>Opens a new shop and returns the names of its cards.</summary>
    string GetCardNames(bool showsAll)
    {
        var shop = new ShopNode(coveredHeight: 0);
        fresh.Game.Root.Add(new Canvas { Children = [shop] });
        shop.Open(showsAll);
        fresh.Input.Wait(0.5f);
        return string.Join(", ", shop.FindAll<Box>().Where(card => card is FeaturedPackCard or ShopCard).Select(card => card.Name));
    }
}
