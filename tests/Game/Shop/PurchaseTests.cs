using Trillium.App;
using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Shop;

namespace Trillium.Tests;

/// <summary>Whatever becomes of a purchase, it is paid once or not at all.</summary>
public sealed class PurchaseTests : IDisposable
{
    readonly TemporaryFolder folder = new();
    Game game = null!;
    Hand hand = null!;

    public PurchaseTests() => Start();

    public static TheoryData<string> Packs => [.. Pack.All.Select(pack => pack.Name)];

    [Theory]
    [MemberData(nameof(Packs))]
    public void Each_pack_gives_what_it_shows_once_and_closes_the_cart_for_the_day(string name)
    {
        var (pack, before) = (Find(name), Owned());
        var button = Open(pack);
        hand.Tap(button);
        hand.Tap(button);
        hand.Wait(3);
        Assert.Equal(With(before, pack), Owned());
        Assert.Equal((pack.RemovesAds, "TOMORROW"), (GameData.IsRemovedAds(), button.Text));
        hand.Tap(button);
        hand.Wait(1);
        Assert.Equal(With(before, pack), Owned());
        Assert.True(PurchasedSpendHistory.DidBuy($"local.{pack.Product}"));
    }

    [Theory]
    [InlineData(Purchase.Failed)]
    [InlineData(Purchase.Cancelled)]
    public void What_was_not_obtained_gives_nothing(Purchase answer)
    {
        game.Register<IStore>(new ScriptedStore(answer));
        foreach (var pack in Pack.All)
        {
            var before = Owned();
            hand.Tap(Open(pack));
            hand.Wait(3);
            Assert.Equal((before, false, true), (Owned(), GameData.IsRemovedAds(), PurchasedSpendHistory.IsEmpty));
            Assert.False(StateManager.I.IsShielded);
        }
    }

    [Fact]
    public void A_store_that_takes_its_time_is_waited_for()
    {
        game.Register<IStore>(new ScriptedStore(Purchase.Obtained, seconds: 3));
        var (pack, before) = (Find("Legend"), Owned());
        var button = Open(pack);
        hand.Tap(button);
        hand.Wait(1);
        hand.Tap(button);
        Assert.Equal((before, true), (Owned(), RestorePanel.I.IsStarted));
        hand.Wait(4);
        Assert.Equal((With(before, pack), false), (Owned(), RestorePanel.I.IsStarted));
        Assert.False(StateManager.I.IsShielded);
    }

    [Fact]
    public void A_screen_that_closes_before_the_answer_loses_nothing()
    {
        var (pack, before) = (Find("Legend"), Owned());
        var button = Open(pack);
        button.Click();
        button.Destroy();
        hand.Wait(1);
        Assert.Equal(With(before, pack), Owned());
    }

    /// <summary>The power fails some frames after the tap: either all is stored, or nothing, and then the cart still stands there.</summary>
    [Fact]
    public void A_game_that_dies_has_paid_all_or_nothing()
    {
        HashSet<bool> seen = [];
        foreach (var frames in new[] { 0, 1, 3, 6, 12, 20 })
        {
            var (pack, before) = (Find("Beginner"), Owned());
            Open(pack).Click();
            hand.Wait(frames * Hand.Frame);
            Storage.I.Finish();
            game.Scope.Cancel();
            Start();
            var isPaid = PurchasedSpendHistory.DidBuy("local.Beginner");
            seen.Add(isPaid);
            Assert.Equal((isPaid ? With(before, pack) : before, isPaid), (Owned(), game.Get<IStore>().Closed is not null));
            if (isPaid) break;
        }
        Assert.Equal(2, seen.Count);
    }

    public void Dispose()
    {
        game.Pause(true);
        folder.Dispose();
    }

    static Pack Find(string name) => Pack.All.First(pack => pack.Name == name);

    static string Owned() => Write(Stock.Coins.Count, BoosterType.AllBoosters.Select(booster => booster.GetTotal()));

    static string With(string before, Pack pack)
    {
        int[] had = [.. before.Split(' ').Select(int.Parse)];
        int Added(RewardKind kind) => pack.Content.Where(reward => reward.Kind == kind).Sum(reward => reward.Quantity);
        return Write(had[0] + Added(Rewards.I.Coins), BoosterType.AllBoosters.Select((booster, i) => had[i + 1] + Added(booster.Reward)));
    }

    static string Write(int coins, IEnumerable<int> boosters) => $"{coins} {string.Join(' ', boosters)}";

    PackButton Open(Pack pack)
    {
        var button = new PackButton(pack, Look.Leaf, isInShop: true) { Anchor = Anchor.Center, Obtained = _ => { } };
        game.Root.Add(new Canvas { Children = [button] });
        hand.Wait();
        return button;
    }

    void Start()
    {
        game = new() { Random = new(1) };
        hand = new(game);
        Program.Register(game, new StartOptions { DataFolder = folder.Path });
        hand.Wait(0.5f);
    }
}
