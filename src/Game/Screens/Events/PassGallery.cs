using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>Gallery pictures of the mission pass.</summary>
static class PassGallery
{
    const int EnoughWinsForAllSteps = 1000;

    public static void Register(Gallery gallery)
    {
        gallery.Add("pass-start", () => ShowPass(0));
        gallery.Add("pass", () => ShowPass(15, claims: 6));
        gallery.Add("pass-stars", () =>
        {
            LiveEventSetup.ChangeSetting("MissionPass", "L,8", "C,8,star");
            return ShowPass(15, claims: 5);
        });
        gallery.Add("pass-held", () => ShowPass(15, claims: 7, hasPass: true));
        gallery.Add("pass-autumn", () => ShowInAutumn(() => ShowPass(15, claims: 6)));
        gallery.Add("pass-end", () => ShowPass(EnoughWinsForAllSteps, claims: 99));
        gallery.Add("pass-end-held", () => ShowPass(EnoughWinsForAllSteps, claims: 99, hasPass: true, newWins: 3));
        gallery.Add("pass-bank-full", () => ShowPass(EnoughWinsForAllSteps, claims: 99, hasPass: true, newWins: 99));
        gallery.Add("pass-shop", () => ShowPass(15, claims: 3, then: () => ClickButton("GET THE PASS")));
        gallery.Add("pass-info", () => ShowPass(15, then: () => StateManager.I.Open(new MissionPassPanelInfo(Pass.State.Plan)), seconds: 2.5f));
        gallery.Add("pass-button", () => GoHome(15, claims: 99));
        gallery.Add("pass-button-news", () => GoHome(15));
        gallery.Add("pass-button-autumn", () => ShowInAutumn(() => GoHome(15)));
        gallery.AddStrip("pass-journey", 2.8f, () => ShowPass(8, claims: 2, newWins: 8, seconds: 0.3f));
        gallery.AddStrip("pass-claim", 1.4f, () => ShowPass(8, then: () => ClickButton("CLAIM"), seconds: 0));
        gallery.AddStrip("pass-obtained", 1.4f,
            () => ShowPass(15, claims: 5, then: () => ClickButton("GET THE PASS"), next: () => ClickButton(LocalStore.BuyText), seconds: 0));
        gallery.AddStrip("pass-fly-in", 1.6f, () => GoHome(3, then: WinAndReturnHome, seconds: 0.8f));
    }

    static MissionPassGameEvent Pass => Features.I.Get<MissionPassGameEvent>();

    /// <summary>Runs the steps with the autumn theme of the pass.</summary>
    static IEnumerator<Wait> ShowInAutumn(Func<IEnumerator<Wait>> steps)
    {
        LiveEventSetup.ChangeSetting("MissionPass", "\"levelRequired\":20", "\"levelRequired\":20,\"themes\":[1]");
        return steps();
    }

    /// <summary>Clicks the first uncovered button with this text.</summary>
    static void ClickButton(string text) => StateManager.I.ShowingPopups[^1].FindAll<PushButton>()
        .First(button => button.Text == text && Game.Current.Pointers.HitTest(button.CanvasArea.Center) == button).Click();

    static void Win(int levels)
    {
        for (; levels > 0; levels--) Pass.OnLevelEnd(new(100, LevelOutcome.Won, 0));
    }

    static void WinAndReturnHome()
    {
        Win(2);
        StateHome.I.OnEnter(isAnimated: false);
    }

    /// <summary>Prevents the pass's own shop from opening automatically.</summary>
    static void SuppressOffer() => TimeServerManager.Throttle.RecordNow(MissionPassPopup.OfferDateKey);

    /// <param name="wins">Maximum number of levels won before the player last opened the pass.</param>
    /// <param name="claims">Maximum number of gifts to claim.</param>
    static IEnumerator<Wait> GoHome(int wins, int claims = 0, bool hasPass = false, Action? then = null, float seconds = 1.5f)
    {
        yield return Wait.For(LiveEventSetup.Begin(level: 40));
        if (hasPass) Pass.ActivatePass();
        Win(Math.Min(wins, Pass.State.Plan.Length / MissionPassGameEvent.StepsPerWin));
        Pass.RecordOpening();
        foreach (var gift in Pass.State.ClaimableGifts.Take(claims).ToArray()) Pass.Claim(gift);
        Pass.LevelGains.Single().MarkShown();
        SuppressOffer();
        yield return Wait.For(ScreenGallery.GoHome(then, seconds));
    }

    /// <param name="newWins">Number of levels won after the player last opened the pass.</param>
    static IEnumerator<Wait> ShowPass(
        int wins, int claims = 0, bool hasPass = false, int newWins = 0, Action? then = null, Action? next = null, float seconds = 1.5f)
    {
        yield return Wait.For(GoHome(wins, claims, hasPass, seconds: 0));
        Win(newWins);
        Pass.Open();
        if (then is not null)
        {
            yield return Wait.Seconds(1.5f);
            then();
        }
        if (next is not null)
        {
            yield return Wait.Seconds(1.5f);
            next();
        }
        yield return Wait.Seconds(seconds);
    }
}
