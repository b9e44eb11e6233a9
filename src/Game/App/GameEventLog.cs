using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.App;

/// <summary>The game's own events, beside those that the tracking room makes up.</summary>
public static class GameEventLog
{
    /// <summary>Whether the next return to the game may be met with an ad. Whoever sends the player out of the game clears it first.</summary>
    public static bool SessionFlag { get => ThisRun.MayShowAd; set => ThisRun.MayShowAd = value; }

    static Run ThisRun => Game.Current.Get(() => new Run());

    public static void LogSession(int count)
    {
        if (count is 10 or 15 or 20 or 25 or 30 or 40) Log($"SS_{count}");
    }

    /// <summary>The player comes back, and an ad may be shown.</summary>
    public static void LogCanShowSplashAd() => Log("can_show_splash_ad");

    public static void TrackDailyReward(int dayCount, bool isBonus) =>
        Log("DailyReward", ("product_id", dayCount), ("reason", isBonus ? "Claim Bonus" : "Claim"));

    /// <summary>The player wanted to go on with a lost level for a video; and whether it was watched to its end.</summary>
    public static void LogOnWatchVideoToPlayOn(bool isRewarded) => Log("video_to_play_on", ("is_rewarded", isRewarded ? "true" : "false"));

    public static void LogStartAdbreak() => Log("start_ad_break");
    public static void LogFinishAdbreak() => Log("finish_ad_break");

    static void Log(string name, params (string, object?)[] parameters) => Game.Current.Find<IAnalytics>()?.Log(name, parameters);

    sealed class Run
    {
        public bool MayShowAd = true;
    }
}
