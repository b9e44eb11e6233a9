using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>A few coins for a video, some times a day: a badge counts them down. Afterwards it tells how long the day still lasts.</summary>
public sealed class FreeCoinsButton : VideoButton
{
    /// <summary>The videos of a day that are paid with coins, wherever they are watched.</summary>
    public static readonly DailyAllowance Videos = new("VideoCoinCount", "VideoCoin", () => Constant.VideoCoinPerDay);

    readonly CoinCounter coins;
    readonly Badge left = new() { Anchor = Anchor.TopRight, Position = new(-12, 12) };

    /// <param name="coins">Where they fly to.</param>
    public FreeCoinsButton(CoinCounter coins) : base("")
    {
        this.coins = coins;
        Size = new(440, 161);
        Add(left);
        Clicked += Watch;
    }

    protected override bool IsOffered => base.IsOffered && Videos.Left > 0;

    protected override void Refresh()
    {
        base.Refresh();
        if (left.Count != Videos.Left) left.Count = Videos.Left;
        Text = Videos.Left > 0 ? $"+{FirebaseRemoteConfigMgr.ContinueGetFreeCoin}" : $"{Videos.UntilNextDay:hh\\:mm\\:ss}";
    }

    void Watch() => RewardedVideo.Watch("FreeCoinShop", wasWatched =>
    {
        if (!wasWatched) return;
        var amount = FirebaseRemoteConfigMgr.ContinueGetFreeCoin;
        Videos.Use();
        Stock.Coins.Change(amount, "video for coins");
        coins.Pour(amount, CanvasArea.Center);
    });
}
