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

    public static void TrackDailyReward(int dayCount, bool isBonus) =>
        Log("DailyReward", ("product_id", dayCount), ("reason", isBonus ? "Claim Bonus" : "Claim"));

    static void Log(string name, params (string, object?)[] parameters) => Game.Current.Find<IAnalytics>()?.Log(name, parameters);

    sealed class Run
    {
        public bool MayShowAd = true;
    }
}
