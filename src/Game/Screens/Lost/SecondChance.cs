using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Tracking;

namespace Trillium.Screens;

/// <summary>What it costs to go on with a lost level: coins, more for each time in one level, or a video.</summary>
public static class SecondChance
{
    const int SpendingWorthReporting = 300;

    public static readonly DailyAllowance Videos = new("dailyFreeCount", "dailyFree", () => VideosADay);

    /// <summary>Where the settings want none, a video never leads on.</summary>
    public static int VideosADay => FirebaseRemoteConfigMgr.OptionLimitContinueVideo;

    public static bool IsVideoOffered => Videos.Left > 0 && RewardedVideo.IsAvailable;

    public static int PriceContinue => PriceAfter(Gameplay.I.ContinueCount);

    public static int PriceAfter(int continues) => FirebaseRemoteConfigMgr.CoinToContinue + continues * (FirebaseRemoteConfigMgr.CoinToContinue / 2);

    /// <summary>False, and nothing is paid, when the player does not have that much.</summary>
    public static bool TryPay()
    {
        var price = PriceContinue;
        if (!Stock.Coins.TryTake(price, "continue")) return false;
        CountSpending(price);
        Gameplay.I.OnPaid(price);
        CountContinue("coin");
        return true;
    }

    public static void CountVideo()
    {
        Videos.Use();
        CountContinue("video");
    }

    public static void CountLoss()
    {
        // On the table it may be the time that has run out.
        if (Gameplay.I.Mode.ReasonOfLoss == GameModeController.OutOfBoxes)
            TrackingManager.I.TrackEvent("OutOfBox", ("Level", $"{GameData.GetCurrentLevel()}"));
        Count("TimeUpCount", "TimeUp_", [5, 7, 9, 10, 12, 15, 17, 18, 20, 22, 25]);
    }

    /// <summary>The player does not want to go on.</summary>
    public static void CountFailure()
    {
        if (Gameplay.I.IsOnRoad) GameData.FailedOnThisLevel();
        var failures = ++new Stored<int>("FailCount", 0, Fate.Device).Value;
        if (failures <= 10) TrackingManager.I.TrackEvent("Level_fail_x", ("nFail", failures));
    }

    /// <summary>That a player spends at all is reported once.</summary>
    static void CountSpending(int price)
    {
        GameData.AddSpendCredits(price);
        if (GameData.GetSpendCredits() < SpendingWorthReporting || GameData.DidTrackFacebookSpendCredits()) return;
        TrackingManager.I.LogSpendCreditsEvent("TimeUp", price);
        GameData.SetTrackFacebookSpendCredits();
    }

    static void CountContinue(string location)
    {
        TrackingManager.I.TrackEvent("Continue", ("location", location));
        Count("ContinueCount", "Continue_", [2, 4, 6, 8, 10]);
    }

    /// <summary>Some of the first times are reported.</summary>
    static void Count(string key, string reportedAs, int[] reported)
    {
        var count = ++new Stored<int>(key, 0, Fate.Device).Value;
        if (reported.Contains(count)) TrackingManager.I.TrackEvent($"{reportedAs}{count}");
    }
}
