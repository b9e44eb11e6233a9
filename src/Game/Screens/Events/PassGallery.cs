using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>Gallery pictures of the mission pass.</summary>
static class PassGallery
{
    const int WinsToEnd = 1000;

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
        gallery.Add("pass-autumn", () => InAutumn(() => ShowPass(15, claims: 6)));
        gallery.Add("pass-end", () => ShowPass(WinsToEnd, claims: 99));
        gallery.Add("pass-end-held", () => ShowPass(WinsToEnd, claims: 99, hasPass: true, wonSince: 3));
        gallery.Add("pass-bank-full", () => ShowPass(WinsToEnd, claims: 99, hasPass: true, wonSince: 99));
        gallery.Add("pass-shop", () => ShowPass(15, claims: 3, then: () => Tap("GET THE PASS")));
        gallery.Add("pass-info", () => ShowPass(15, then: () => StateManager.I.Open(new MissionPassPanelInfo(Pass.State.Plan)), seconds: 2.5f));
        gallery.Add("pass-button", () => AtHome(15, claims: 99));
        gallery.Add("pass-button-news", () => AtHome(15));
        gallery.Add("pass-button-autumn", () => InAutumn(() => AtHome(15)));
        gallery.AddStrip("pass-journey", 2.8f, () => ShowPass(8, claims: 2, wonSince: 8, seconds: 0.3f));
        gallery.AddStrip("pass-claim", 1.4f, () => ShowPass(8, then: () => Tap("CLAIM"), seconds: 0));
        gallery.AddStrip("pass-obtained", 1.4f,
            () => ShowPass(15, claims: 5, then: () => Tap("GET THE PASS"), next: () => Tap(LocalStore.BuyText), seconds: 0));
        gallery.AddStrip("pass-fly-in", 1.6f, () => AtHome(3, then: ComeHome, seconds: 0.8f));
    }

    static MissionPassGameEvent Pass => Features.I.Get<MissionPassGameEvent>();

    /// <summary>Runs the steps with the autumn theme of the pass.</summary>
    static IEnumerator<Wait> InAutumn(Func<IEnumerator<Wait>> picture)
    {
        LiveEventSetup.ChangeSetting("MissionPass", "\"levelRequired\":20", "\"levelRequired\":20,\"themes\":[1]");
        return picture();
    }

    /// <summary>Clicks the first button with this text that nothing covers.</summary>
    static void Tap(string text) => StateManager.I.ShowingPopups[^1].FindAll<PushButton>()
        .First(button => button.Text == text && Game.Current.Pointers.HitTest(button.CanvasArea.Center) == button).Click();

    static void Win(int levels)
    {
        for (; levels > 0; levels--) Pass.OnLevelEnd(new(100, LevelOutcome.Won, 0));
    }

    static void ComeHome()
    {
        Win(2);
        StateHome.I.OnEnter(isAnimated: false);
    }

    /// <summary>Prevents the shop from opening automatically.</summary>
    static void SuppressOffer() => TimeServerManager.Throttle.Mark(MissionPassPopup.OfferDateKey);

    /// <param name="won">Levels won before the player last opened the pass.</param>
    /// <param name="claims">Number of gifts claimed by then.</param>
    static IEnumerator<Wait> AtHome(int won, int claims = 0, bool hasPass = false, Action? then = null, float seconds = 1.5f)
    {
        yield return Wait.For(LiveEventSetup.Begin(level: 40));
        if (hasPass) Pass.ActivatePass();
        Win(Math.Min(won, Pass.State.Plan.Length / MissionPassGameEvent.StepsForWin));
        Pass.MarkSeen();
        foreach (var gift in Pass.State.ClaimableGifts.Take(claims).ToArray()) Pass.Claim(gift);
        Pass.LevelGains.Single().MarkShown();
        SuppressOffer();
        yield return Wait.For(ScreenGallery.GoHome(then, seconds));
    }

    /// <param name="wonSince">Levels won since then.</param>
    static IEnumerator<Wait> ShowPass(
        int won, int claims = 0, bool hasPass = false, int wonSince = 0, Action? then = null, Action? next = null, float seconds = 1.5f)
    {
        yield return Wait.For(AtHome(won, claims, hasPass, seconds: 0));
        Win(wonSince);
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
