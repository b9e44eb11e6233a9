using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Tracking;

namespace Trillium.Screens;

/// <summary>Rules for continuing a lost level, for coins or a video.</summary>
public static class SecondChance
{
    const int MinReportedSpending = 300;

    public static readonly DailyAllowance VideoAllowance = new("dailyFreeCount", "dailyFree", () => VideosPerDay);

    /// <summary>How often the player can continue a lost level for a video each day; 0 for never.</summary>
    public static int VideosPerDay => FirebaseRemoteConfigMgr.MaxContinueVideosPerDay;

    public static bool IsVideoOffered => VideoAllowance.Left > 0 && RewardedVideo.IsAvailable;

    public static int PriceContinue => GetPrice(Gameplay.I.ContinueCount);

    /// <summary>Returns the price for continuing a level after this number of earlier payments.</summary>
    public static int GetPrice(int payments) => FirebaseRemoteConfigMgr.ContinuePrice + payments * (FirebaseRemoteConfigMgr.ContinuePrice / 2);

    /// <summary>Takes the price for continuing. Returns false if the player has too few coins.</summary>
    public static bool TryPay()
    {
        var price = PriceContinue;
        if (!Stock.Coins.TryTake(price, "continue")) return false;
        CountSpending(price);
        Gameplay.I.OnContinuePaid(price);
        CountContinue("coin");
        return true;
    }

    /// <summary>Counts a video with which the player has continued a lost level.</summary>
    public static void CountVideo()
    {
        VideoAllowance.Use();
        CountContinue("video");
    }

    /// <summary>Reports a lost level to analytics, before the player decides whether to continue it.</summary>
    public static void CountLoss()
    {
        // A level on the 3D table can also be lost because the time has run out.
        if (Gameplay.I.Mode.LossReason == GameModeController.DockFullReason)
            TrackingManager.I.TrackEvent("OutOfBox", ("Level", $"{GameData.GetCurrentLevel()}"));
        Count("TimeUpCount", "TimeUp_", [5, 7, 9, 10, 12, 15, 17, 18, 20, 22, 25]);
    }

    /// <summary>Called when the player does not continue a lost level.</summary>
    public static void CountFailure()
    {
        if (Gameplay.I.IsMainMode) GameData.FailedOnThisLevel();
        var failureCount = ++new Stored<int>("FailCount", 0, StorageScope.Device).Value;
        if (failureCount <= 10) TrackingManager.I.TrackEvent("Level_fail_x", ("nFail", failureCount));
    }

    /// <summary>Adds up the coins spent on continuing, and reports once that they have reached a minimum.</summary>
    static void CountSpending(int price)
    {
        GameData.AddSpendCredits(price);
        if (GameData.GetSpendCredits() < MinReportedSpending || GameData.DidTrackFacebookSpendCredits()) return;
        TrackingManager.I.LogSpendCreditsEvent("TimeUp", price);
        GameData.SetTrackFacebookSpendCredits();
    }

    static void CountContinue(string paymentMethod)
    {
        TrackingManager.I.TrackEvent("Continue", ("location", paymentMethod));
        Count("ContinueCount", "Continue_", [2, 4, 6, 8, 10]);
    }

    /// <summary>Increments a stored counter, and reports when it reaches one of the given numbers.</summary>
    static void Count(string key, string eventPrefix, int[] reportedCounts)
    {
        var count = ++new Stored<int>(key, 0, StorageScope.Device).Value;
        if (reportedCounts.Contains(count)) TrackingManager.I.TrackEvent($"{eventPrefix}{count}");
    }
}
