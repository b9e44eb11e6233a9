using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Tracking;

namespace Trillium.Screens;

/// <summary>Continues a lost level for a video or for coins. The price rises each time in the same level.</summary>
public static class SecondChance
{
    const int MinReportedSpending = 300;

    public static readonly DailyAllowance Videos = new("dailyFreeCount", "dailyFree", () => VideosPerDay);

    /// <summary>0 disables videos.</summary>
    public static int VideosPerDay => FirebaseRemoteConfigMgr.OptionLimitContinueVideo;

    public static bool IsVideoOffered => Videos.Left > 0 && RewardedVideo.IsAvailable;

    public static int PriceContinue => GetPrice(Gameplay.I.ContinueCount);

    /// <summary>Returns the price for continuing a level that has already been continued this many times.</summary>
    public static int GetPrice(int continues) => FirebaseRemoteConfigMgr.CoinToContinue + continues * (FirebaseRemoteConfigMgr.CoinToContinue / 2);

    /// <summary>Returns false, and takes nothing, if the player has too few coins.</summary>
    public static bool TryPay()
    {
        var price = PriceContinue;
        if (!Stock.Coins.TryTake(price, "continue")) return false;
        CountSpending(price);
        Gameplay.I.OnPaid(price);
        CountContinue("coin");
        return true;
    }

    /// <summary>Counts a video with which the player has continued a lost level.</summary>
    public static void CountVideo()
    {
        Videos.Use();
        CountContinue("video");
    }

    /// <summary>Reports a lost level to analytics, before the player decides whether to continue it.</summary>
    public static void CountLoss()
    {
        // In a table level the time may have run out instead.
        if (Gameplay.I.Mode.LossReason == GameModeController.OutOfBoxes)
            TrackingManager.I.TrackEvent("OutOfBox", ("Level", $"{GameData.GetCurrentLevel()}"));
        Count("TimeUpCount", "TimeUp_", [5, 7, 9, 10, 12, 15, 17, 18, 20, 22, 25]);
    }

    /// <summary>Called when the player does not continue a lost level.</summary>
    public static void CountFailure()
    {
        if (Gameplay.I.IsMainMode) GameData.FailedOnThisLevel();
        var failures = ++new Stored<int>("FailCount", 0, StorageScope.Device).Value;
        if (failures <= 10) TrackingManager.I.TrackEvent("Level_fail_x", ("nFail", failures));
    }

    /// <summary>Reports once that the player has spent a minimum of coins.</summary>
    static void CountSpending(int price)
    {
        GameData.AddSpendCredits(price);
        if (GameData.GetSpendCredits() < MinReportedSpending || GameData.DidTrackFacebookSpendCredits()) return;
        TrackingManager.I.LogSpendCreditsEvent("TimeUp", price);
        GameData.SetTrackFacebookSpendCredits();
    }

    static void CountContinue(string location)
    {
        TrackingManager.I.TrackEvent("Continue", ("location", location));
        Count("ContinueCount", "Continue_", [2, 4, 6, 8, 10]);
    }

    /// <summary>Increments a stored counter and reports some of its values.</summary>
    static void Count(string key, string eventPrefix, int[] reportedCounts)
    {
        var count = ++new Stored<int>(key, 0, StorageScope.Device).Value;
        if (reportedCounts.Contains(count)) TrackingManager.I.TrackEvent($"{eventPrefix}{count}");
    }
}
