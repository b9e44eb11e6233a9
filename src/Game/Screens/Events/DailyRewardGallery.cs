using Trillium.Ads;
using Trillium.DailyReward;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>Gallery pictures of the daily reward on several days.</summary>
static class DailyRewardGallery
{
    public static void Register(Gallery gallery)
    {
        gallery.Add("daily-reward-day-1", () => ShowDay(1));
        gallery.Add("daily-reward", () => ShowDay(4));
        gallery.Add("daily-reward-day-7", () => ShowDay(7, 3));
        gallery.Add("daily-reward-day-7-more", () => ShowDay(7, Claim.Normal));
        gallery.Add("daily-reward-week-2", () => ShowDay(10));
        gallery.Add("daily-reward-more", () => ShowDay(4, Claim.Normal));
        gallery.Add("daily-reward-complete", () => ShowDay(4, Claim.Normal, Claim.Extra));
        gallery.AddStrip("daily-reward", 2.4f, () => ShowDay(4, seconds: 0));
        gallery.AddStrip("daily-reward-day-7", 2.4f, () => ShowDay(7, seconds: 0));
    }

    static IEnumerator<Wait> ShowDay(int day, params Claim[] claims) => ShowDay(day, 2.2f, claims);

    static IEnumerator<Wait> ShowDay(int day, float seconds, params Claim[] claims)
    {
        FirebaseRemoteConfigMgr.Fetch();
        Stock.Coins.Set(1250);
        StateManager.I.ShowFirst("Home", callsOnEnter: false);
        yield return Wait.Until(() => TimeServerManager.I.Initialized && AdsManager.I.IsRewardAvailable());
        var now = TimeServerManager.I.UtcNow;
        for (var daysAgo = day - 1; daysAgo > 0; daysAgo--) ClaimStreak.TryClaim(Claim.Normal, now.AddDays(-daysAgo));
        foreach (var claim in claims) ClaimStreak.TryClaim(claim, now);
        StateManager.I.LoadPopup(DailyRewardFeature.PopUpName);
        yield return Wait.Seconds(seconds);
    }
}
