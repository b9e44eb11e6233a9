using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>Button that gives coins for watching a video, up to a daily limit.</summary>
public sealed class FreeCoinsButton : VideoButton
{
    readonly CoinCounter coinCounter;
    readonly VideosLeftSign videosLeftSign = new() { Anchor = Anchor.TopRight, Position = new(-34, 4) };

    /// <param name="coinCounter">The counter to which the coins fly.</param>
    public FreeCoinsButton(CoinCounter coinCounter) : base("")
    {
        this.coinCounter = coinCounter;
        Size = new(440, 161);
        Add(videosLeftSign);
        Clicked += Watch;
    }

    protected override bool IsOffered => base.IsOffered && VideoCoins.VideosLeft > 0;

    protected override void Refresh()
    {
        base.Refresh();
        videosLeftSign.Refresh();
        Text = VideoCoins.VideosLeft > 0 ? $"+{NumberLabel.GroupThousands(FirebaseRemoteConfigMgr.ContinueGetFreeCoin)}" : Day.FormatCountdown(VideoCoins.UntilNextDay);
    }

    void Watch()
    {
        var amount = FirebaseRemoteConfigMgr.ContinueGetFreeCoin;
        VideoCoins.Watch("FreeCoinShop", [Reward.Coins(amount)], () => coinCounter.FlyIn(amount, CanvasArea.Center));
    }
}
