using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>A few coins for a video, some times a day: a sign counts them down. Afterwards it tells how long the day still lasts.</summary>
public sealed class FreeCoinsButton : VideoButton
{
    readonly CoinCounter coins;
    readonly VideosLeftSign left = new() { Anchor = Anchor.TopRight, Position = new(-34, 4) };

    /// <param name="coins">Where they fly to.</param>
    public FreeCoinsButton(CoinCounter coins) : base("")
    {
        this.coins = coins;
        Size = new(440, 161);
        Add(left);
        Clicked += Watch;
    }

    protected override bool IsOffered => base.IsOffered && VideoCoins.Left > 0;

    protected override void Refresh()
    {
        base.Refresh();
        left.Refresh();
        Text = VideoCoins.Left > 0 ? $"+{FirebaseRemoteConfigMgr.ContinueGetFreeCoin}" : Day.Countdown(VideoCoins.UntilNextDay);
    }

    void Watch()
    {
        var amount = FirebaseRemoteConfigMgr.ContinueGetFreeCoin;
        VideoCoins.Watch("FreeCoinShop", [Reward.Coins(amount)], () => coins.Pour(amount, CanvasArea.Center));
    }
}
