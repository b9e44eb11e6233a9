using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;
using Trillium.Shop;

namespace Trillium.Tests;

/// <summary>Whatever becomes of a purchase, it is paid once or not at all.</summary>
public sealed class PurchaseTests : IDisposable
{
    const string PiggyBank = "Piggy Bank";

    readonly TemporaryFolder folder = new();
    readonly List<Game> games = [];
    Game game = null!;
    Hand hand = null!;

    public PurchaseTests()
    {
        Start();
        PiggyBankController.IncreaseProgress(4000);
        hand.Wait(1);
    }

    public static TheoryData<string> Things => [.. Pack.All.Select(pack => pack.Name), PiggyBank];

    [Theory]
    [MemberData(nameof(Things))]
    public void Each_thing_gives_what_it_shows_once_and_closes_the_cart_for_the_day(string name)
    {
        var button = Open(name);
        var (paid, product) = (After(button), name == "RemoveAdsOffer" ? "RemoveAds" : name);
        hand.Tap(button);
        hand.Tap(button);
        hand.Wait(3);
        // Tomorrow the bank will not be full again.
        Assert.Equal((paid, name == "Piggy Bank" ? LocalStore.Gift : "TOMORROW", Look.Off), (Owned(), button.Text, button.Family));
        // The basket can be had once; after each of the special offers comes the next.
        var isOffer = name is "Beginner" or "RemoveAds" or "RemoveAdsOffer";
        Assert.Equal((name == "Beginner", isOffer),
            (SpecialOfferController.DidBuyBeginner, SpecialOfferController.TimeToNextSpecialOffer > TimeSpan.Zero));
        hand.Tap(button);
        hand.Wait(1);
        Assert.Equal(paid, Owned());
        Assert.True(PurchasedSpendHistory.DidBuy($"local.{product}"));
    }

    [Theory]
    [MemberData(nameof(Things))]
    public void What_was_not_obtained_gives_nothing(string name)
    {
        var before = Owned();
        foreach (var answer in new[] { Purchase.Failed, Purchase.Cancelled })
        {
            game.Register<IStore>(new ScriptedStore(answer));
            hand.Tap(Open(name));
            hand.Wait(3);
            Assert.Equal((before, true, false), (Owned(), PurchasedSpendHistory.IsEmpty, StateManager.I.IsShielded));
        }

        game.Register<IStore>(new ScriptedStore(Purchase.Obtained));
        hand.Tap(Open(name));
        hand.Wait(3);
        Assert.False(PurchasedSpendHistory.IsEmpty);
    }

    [Theory]
    [MemberData(nameof(Things))]
    public void A_screen_that_closes_before_the_answer_loses_nothing(string name)
    {
        var button = Open(name);
        var paid = After(button);
        button.Click();
        button.Destroy();
        hand.Wait(1);
        Assert.Equal(paid, Owned());
    }

    /// <summary>The power fails some frames after the tap: either all is stored, or nothing, and then the cart still stands there.</summary>
    [Theory]
    [MemberData(nameof(Things))]
    public void A_game_that_dies_has_paid_all_or_nothing(string name)
    {
        HashSet<bool> seen = [];
        foreach (var frames in new[] { 0, 1, 3, 6, 12, 20 })
        {
            var (button, before) = (Open(name), Owned());
            var paid = After(button);
            button.Click();
            hand.Wait(frames * Hand.Frame);
            Storage.I.Finish();
            game.Scope.Cancel();
            Start();
            var isPaid = !PurchasedSpendHistory.IsEmpty;
            seen.Add(isPaid);
            Assert.Equal((isPaid ? paid : before, isPaid), (Owned(), game.Get<IStore>().Closed is not null));
            if (isPaid) break;
        }
        Assert.Equal(2, seen.Count);
    }

    [Fact]
    public void A_game_that_is_closed_has_paid_all_or_nothing()
    {
        for (var frames = 1; PurchasedSpendHistory.IsEmpty; frames++)
        {
            var (button, before) = (Open("Legend"), Owned());
            var paid = After(button);
            button.Click();
            hand.Wait(frames * Hand.Frame);
            game.Pause(true);
            game.Scope.Cancel();
            Start();
            Assert.Equal(PurchasedSpendHistory.IsEmpty ? before : paid, Owned());
        }
    }

    [Fact]
    public void A_store_that_takes_its_time_is_waited_for()
    {
        game.Register<IStore>(new ScriptedStore(Purchase.Obtained, seconds: 3));
        var (button, before) = (Open("Legend"), Owned());
        var paid = After(button);
        hand.Tap(button);
        hand.Wait(1);
        hand.Tap(button);
        Assert.Equal((before, true), (Owned(), RestorePanel.I.IsStarted));
        hand.Wait(4);
        Assert.Equal((paid, false, false), (Owned(), RestorePanel.I.IsStarted, StateManager.I.IsShielded));
    }

    public void Dispose()
    {
        // Also one that died may still have notes to write, which would bring the folder back.
        foreach (var each in games) each.Pause(true);
        folder.Dispose();
    }

    /// <summary>All that a purchase may change: coins, boosters, the piggy bank, and whether there are ads.</summary>
    static string Owned() => Write([], PiggyBankController.GetPiggybankProgress(), GameData.IsRemovedAds());

    /// <summary>The same once that button has sold its thing.</summary>
    static string After(BuyButton button) => Write(button.Content(), button is BreakButton ? 0 : PiggyBankController.GetPiggybankProgress(),
        GameData.IsRemovedAds() || button.Name.StartsWith("RemoveAds", StringComparison.Ordinal));

    static string Write(IReadOnlyList<Reward> more, int inBank, bool hasNoAds)
    {
        int Of(RewardKind kind) => more.Where(reward => reward.Kind == kind).Sum(reward => reward.Quantity);
        var boosters = BoosterType.AllBoosters.Select(booster => booster.Stock.Count + Of(booster.Reward));
        return $"{Stock.Coins.Count + Of(Rewards.I.Coins)} coins, {string.Join(' ', boosters)}, "
            + $"{inBank} in the bank, {(hasNoAds ? "no ads" : "ads")}";
    }

    BuyButton Open(string name)
    {
        BuyButton button = name == PiggyBank ? new BreakButton { Obtained = _ => { } }
            : new PackButton(Pack.All.First(pack => pack.Name == name), isInShop: true) { Obtained = _ => { } };
        (button.Name, button.Anchor) = (name, Anchor.Center);
        game.Root.Add(new Canvas { Children = [button] });
        hand.Wait();
        return button;
    }

    void Start()
    {
        games.Add(game = new() { Random = new(1) });
        hand = new(game);
        Program.RegisterAll(game, new StartOptions { DataFolder = folder.Path });
        hand.Wait(0.5f);
    }
}
