using System.Text.RegularExpressions;
using Trillium.App;
using Trillium.Board;
using Trillium.Cloud;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;
using Trillium.Social;
using Trillium.SocialScreens;

namespace Trillium.Tools;

/// <summary>What must be true on a device, whatever the player does. Each method that begins with "Find" returns what is wrong; null for
/// nothing.</summary>
sealed partial class MonkeyRules
{
    /// <summary>Seconds until a change is saved.</summary>
    const double MaxSaveTime = 0.2;

    /// <summary>Parts of the texts that tell players that something has failed.</summary>
    static readonly string[] refusals = ["Please Try Again", "Failed", "did not work", "not answer", "No Internet", "cannot be opened"];

    /// <summary>Reasons for coins that the player may get without seeing a <see cref="RewardView"/>: refunds, and a button from which they fly
    /// directly.</summary>
    static readonly string[] reasonsWithoutView = ["team", "game closed", "video for coins"];

    static readonly Stock[] stocks = [Stock.Coins, .. BoosterType.AllBoosters.Select(booster => booster.Stock)];

    /// <summary>What the last step has changed.</summary>
    readonly List<StockChange> changes = [];
    /// <summary>Numbers on the pressed controls, and on the whole screen at that moment.</summary>
    readonly HashSet<int> prices = [], announcedNumbers = [];
    readonly HashSet<RewardView> shownRewards = [];
    /// <summary>Amounts that the player has received, but has not seen flying to their places.</summary>
    readonly Dictionary<string, int> amountsToShow = [];
    Overlay overlay = null!;
    BoardRules? board;
    bool hasPressedButton;
    double lastChangeTime;
    /// <summary>Coins received since the game has started, without those that the player has seen flying to the counter.</summary>
    int unseenCoins;
    int lastLevel;
    string? savedAmounts, previousRefusal, fault;

    public static GameState TopScreen => StateManager.I.ShowingPopups.LastOrDefault() ?? StateManager.I.CurrentState!;

    [GeneratedRegex(@"\d[\d,]*")] static partial Regex Number { get; }

    /// <summary>Whether the player has another device, which can change the progress on this one.</summary>
    public bool HasOtherDevice { get; set; }

    /// <summary>Nothing is lost when the game is closed. A crash loses only what has changed in the last moment.</summary>
    public void EndSession(bool isCrash) =>
        savedAmounts = (isCrash && Game.Current.Clock.Real - lastChangeTime < MaxSaveTime) || HasOtherDevice ? null : DescribeAmounts();

    /// <summary>Called when the game starts, before its first screen.</summary>
    public void BeginSession()
    {
        if (savedAmounts is not null && savedAmounts != DescribeAmounts()) fault ??= $"{savedAmounts} became {DescribeAmounts()}";
        (savedAmounts, lastChangeTime, unseenCoins, overlay, board) = (null, 0, 0, Overlay.I, null);
        GameController.I.LevelCreated += level => board = new(level);
        StockChanges.I.Reported += change =>
        {
            if (!Array.Exists(stocks, stock => stock.Name == change.Item)) return;
            changes.Add(change);
            lastChangeTime = Game.Current.Clock.Real;
            if (change.Amount > 0) amountsToShow[change.Item] = amountsToShow.GetValueOrDefault(change.Item) + change.Amount;
            if (change.Amount > 0 && change.Item == Stock.Coins.Name && !reasonsWithoutView.Contains(change.Reason)) unseenCoins += change.Amount;
        };
    }

    /// <summary>Rewards that fly to their places were paid, possibly on another device. Called after each frame.</summary>
    public void OnFrame()
    {
        if (lastLevel != GameData.GetCurrentLevel()) (lastLevel, lastChangeTime) = (GameData.GetCurrentLevel(), Game.Current.Clock.Real);
        foreach (var node in overlay.Children)
        {
            if (node is not RewardView { Reward: var reward } view || SimulatedPlayer.GetName(reward.Kind) is not { } name || !shownRewards.Add(view))
                continue;
            amountsToShow[name] = amountsToShow.GetValueOrDefault(name) - reward.Quantity;
            if (reward.Kind == Rewards.I.Coins) unseenCoins = Math.Max(0, unseenCoins - reward.Quantity);
            if (amountsToShow[name] < 0 && !HasOtherDevice) fault ??= $"{reward.Quantity} {name} are shown, but were not paid";
        }
    }

    public void BeginStep()
    {
        changes.Clear();
        prices.Clear();
        announcedNumbers.Clear();
        hasPressedButton = false;
        previousRefusal = ReadRefusal();
    }

    /// <summary>Called while the mouse button is pressed.</summary>
    /// <param name="topScreen">The topmost screen at the time of the press, which may have opened another one since.</param>
    public void OnPress(Control? control, GameState topScreen)
    {
        hasPressedButton |= control is PushButton;
        if (control?.FindParent<GameState>() is { } screen && screen != topScreen)
            fault ??= $"a click on {topScreen.Name} reaches \"{control.Name}\" of {screen.Name}";
        if (control is not null) prices.UnionWith(ReadNumbers(control));
        announcedNumbers.UnionWith(ReadNumbers(Game.Current.Root));
    }

    /// <summary>A double click reaches only what was there at the first click, or the same button of another row.</summary>
    public void OnDoubleClick(Control first, Control second)
    {
        if (second.Name != first.Name)
            fault ??= $"the second half of a double click on \"{first.Name}\" reaches \"{second.Name}\"";
    }

    /// <summary>What costs 900 coins is a button that says so, and a button pays what the screen has announced. A film can double it.</summary>
    public string? FindWrongStep()
    {
        if (changes.Find(change => change.Item == Stock.Coins.Name && change.Amount < 0 && !prices.Contains(-change.Amount)) is { Amount: < 0 } cost)
            fault ??= $"{cost.Reason} has cost {-cost.Amount} coins without saying so";
        foreach (var gains in changes.Where(change => change.Amount > 0 && change.Reason != "interstitial").GroupBy(change => change.Item))
        {
            // The screen can show the sum of several gifts. Another device may have claimed one of them since.
            var sum = gains.Sum(gain => gain.Amount);
            if (hasPressedButton && !HasOtherDevice && !gains.Select(gain => gain.Amount).Append(sum).Any(IsAnnounced))
                fault ??= $"{gains.First().Reason} has paid {sum} {gains.Key} without announcing it";
        }
        return fault;
    }

    public string? FindWrongTile() => board?.FindError();

    /// <summary>While the cloud can be reached, nothing that the player can press is refused. An earlier message can still be open.</summary>
    public string? FindRefusal() => ReadRefusal() is { } refusal && refusal != previousRefusal ? refusal : null;

    /// <summary>Screens show the stored coins, boosters and level, except coins in a chest that is still going to open.</summary>
    public static string? FindWrongNumber()
    {
        var coins = NumberLabel.GroupThousands(Stock.Coins.Count - Features.I.All.Sum(feature => feature.CoinsToShow));
        if (TopScreen.FindAll<CoinCounter>().FirstOrDefault(counter => counter.IsActive && counter.Number.Text != coins) is { } wrongCounter)
            return $"{wrongCounter.Number.Text} coins are shown instead of {coins}";
        var level = GameData.LevelNumber;
        if (TopScreen is StateHome { Pages.IsAtHome: true, PlayButton: var playButton } && !ReadNumbers(playButton).Contains(level))
            return $"\"{playButton.Text}\" is shown instead of {level}";
        if (TopScreen.Name != "Game" || GameController.I.Level is null) return null;
        return GameController.I.Page.FindAll<PUUIBehavior>().Where(button => button is { IsActive: true, IsLocked: false, IsTaught: null })
            .Select(button => (button.Name, Shown: button.Find<NumberLabel>()!.Value, button.Booster.Stock.Count))
            .Where(booster => booster.Shown != booster.Count)
            .Select(booster => $"{booster.Shown} {booster.Name} are shown instead of {booster.Count}").FirstOrDefault();
    }

    /// <summary>At home, the player has seen all coins that were paid, except those in a chest that is still going to open.</summary>
    public string? FindUnseenCoins() => TopScreen is StateHome && !StateManager.I.IsInputBlocked && !HasOtherDevice
        && unseenCoins > Features.I.All.Sum(feature => feature.CoinsToShow) ? $"{unseenCoins} coins were paid, but not shown" : null;

    /// <summary>Home shows the same as if it was opened now, except for buttons that update themselves every second.</summary>
    public static string? FindOutdatedHome()
    {
        if (TopScreen is not StateHome { Pages.IsAtHome: true } home || StateManager.I.IsInputBlocked) return null;
        var shown = ReadTexts();
        home.Refresh();
        var current = ReadTexts();
        return shown == current ? null : $"home shows \"{shown}\" instead of \"{current}\"";

        string ReadTexts() => string.Join(" | ", FindLabels(home)
            .Where(label => label.FindParent<HomeButtonColumns>() is null && label.FindParent<BannerButton>() is null).Select(label => label.Text));
    }

    /// <summary>Members see their team and its newest message as the cloud has them.</summary>
    public static string? FindWrongTeam(Store cloud)
    {
        if (TopScreen is not StateHome { Pages.Current: TabType.Guild } || OwnTeam.I is not { Info: { } team, IsChanging: false }) return null;
        var (shown, actual) = (Describe(team), Describe(GuildInfo.Read(cloud.Read(new(Collections.Guild, team.Id)))));
        if (shown != actual) return $"the team is shown as \"{shown}\" instead of \"{actual}\"";
        var newestMessage = cloud.Find(new Query(Collections.Chat).Where("channel", team.Id).Where("typeChat", "normal"))
            .Select(ChatMessage.Read).MaxBy(message => message.Created.Time);
        return newestMessage is null || TopScreen.FindAll<ListView<ChatLine>>()
            .All(chat => !chat.IsActive || chat.Items.Any(line => line.Id == newestMessage.Id || line.CloudId == newestMessage.Id)) ? null
            : $"the message \"{newestMessage.Message}\" is missing in the chat";

        static string Describe(GuildInfo team) => $"{team.Name}, badge {team.BadgeId}: {string.Join(", ", team.Members)}";
    }

    bool IsAnnounced(int amount) => announcedNumbers.Contains(amount) || announcedNumbers.Contains(amount / 2);

    static string DescribeAmounts() =>
        $"level {GameData.LevelNumber} with {string.Join(", ", stocks.Select(stock => $"{stock.Count} {stock.Name}"))}";

    static string? ReadRefusal() => FindLabels(Game.Current.Root).Select(label => label.Text)
        .FirstOrDefault(text => refusals.Any(refusal => text.Contains(refusal, StringComparison.OrdinalIgnoreCase)));

    static IEnumerable<Label> FindLabels(Node parent) => parent.FindAll<Label>()
        .Where(label => label is { IsActive: true, Alpha: > 0 } && label.FindParent<Canvas>() is { IsShown: true });

    static IEnumerable<int> ReadNumbers(Node parent) => FindLabels(parent).SelectMany(label => Number.Matches(label.Text))
        .Select(match => int.TryParse(match.Value.Replace(",", ""), out var number) ? number : 0);
}
