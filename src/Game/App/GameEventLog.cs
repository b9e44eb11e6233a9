using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.App;

/// <summary>Logs a few analytics events directly. Most others go through the Tracking folder.</summary>
public static class GameEventLog
{
    /// <summary>Whether an ad may be shown at the next return to the game. Set it to false when the game itself makes the player leave; the return
    /// resets it.</summary>
    public static bool MayShowAdOnReturn { get => State.MayShowAd; set => State.MayShowAd = value; }

    static RunState State => Game.Current.Get(() => new RunState());

    /// <summary>Logs some of the returns to the game at which an ad may be shown.</summary>
    public static void LogSession(int count)
    {
        if (count is 10 or 15 or 20 or 25 or 30 or 40) Log($"SS_{count}");
    }

    /// <summary>Logs a return to the game at which an ad may be shown.</summary>
    public static void LogCanShowSplashAd() => Log("can_show_splash_ad");

    public static void TrackDailyReward(int day, bool isDoubled) =>
        Log("DailyReward", ("product_id", day), ("reason", isDoubled ? "Claim Bonus" : "Claim"));

    /// <summary>Logs whether the player watched a whole video to continue a lost level.</summary>
    public static void LogOnWatchVideoToPlayOn(bool isRewarded) => Log("video_to_play_on", ("is_rewarded", isRewarded ? "true" : "false"));

    public static void LogStartAdbreak() => Log("start_ad_break");
    public static void LogFinishAdbreak() => Log("finish_ad_break");

    static void Log(string name, params (string, object?)[] parameters) => Game.Current.Find<IAnalytics>()?.Log(name, parameters);

    sealed class RunState
    {
        public bool MayShowAd = true;
    }
}
