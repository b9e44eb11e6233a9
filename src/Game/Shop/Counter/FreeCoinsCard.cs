using Trillium.Engine;
using Trillium.Kit;
using Trillium.Screens;

namespace Trillium.Shop;

/// <summary>Card in the shop with free coins or other rewards, every few hours or for watching a video.</summary>
public sealed class FreeCoinsCard : ShopCard
{
    readonly Action<Box, IReadOnlyList<Reward>> onObtained;
    readonly Reward[] rewards;
    readonly Box picture;
    readonly PushButton button;
    readonly bool isForVideo;
    readonly VideosLeftSign? videosLeftSign;

    public FreeCoinsCard(bool isForVideo, Action<Box, IReadOnlyList<Reward>> onObtained) : base("coins", SmallWidth)
    {
        (this.isForVideo, this.onObtained) = (isForVideo, onObtained);
        rewards = isForVideo ? FreeCoins.VideoRewards : FreeCoins.Rewards;
        if (rewards is [var coins] && IsCoins(coins))
        {
            picture = Add(new Image("icons/coins-pile") { Y = 86, Size = new(170, 149) });
            Add(new Label(coins.Amount, Look.Title(Look.Honey, 58)) { Y = 194, Size = new(290, 70), ShrinksToFit = true });
        }
        else
        {
            var size = Math.Min(130, 260 / rewards.Length);
            picture = Add(new Row { Y = 130, Gap = 8, Children = [.. rewards.Select(reward => new RewardView(reward) { Size = new(size, size) })] });
        }
        if (isForVideo) Add(videosLeftSign = new() { Anchor = Anchor.Top, Position = new(88, 36) });
        button = Add(isForVideo ? new VideoButton("") : new PushButton("", Look.Leaf));
        (button.Y, button.Size) = (274, new(276, 94));
        button.Clicked += Take;
    }

    protected override void OnCreate()
    {
        Refresh();
        Scope.Every(0.5f, Refresh);
    }

    void Refresh()
    {
        var isReady = isForVideo ? VideoCoins.VideosLeft > 0 : FreeCoins.AreReady;
        var timeLeft = isForVideo ? VideoCoins.UntilNextDay : FreeCoins.TimeLeft;
        // The wait can be over although the coins are not ready: until the time is known, the device's clock may be wrong.
        var text = isReady ? "FREE" : timeLeft < TimeSpan.Zero ? "SOON" : Day.FormatCountdown(timeLeft);
        if (button.Text != text) button.Text = text;
        videosLeftSign?.Refresh();
        var family = isReady ? Look.Leaf : Look.Disabled;
        if (button.Colors != family) button.Colors = family;
    }

    void Take()
    {
        if (button.Colors == Look.Disabled) Sounds.I.Play("ui_decline");
        else if (isForVideo) VideoCoins.Watch("FreeCoinShop", rewards, ShowRewards);
        else Rewards.Claim(TakeFreeCoins);
    }

    void TakeFreeCoins()
    {
        if (FreeCoins.TryTake()) ShowRewards();
    }

    void ShowRewards()
    {
        if (IsActive) onObtained(picture, rewards);
        else Rewards.Show(rewards);
        Refresh();
    }
}
