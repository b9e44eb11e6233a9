using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Screens;

/// <summary>The month's road at several points, with the pass and without it.</summary>
static class PassPictures
{
    const int Longest = 1000;

    public static void Register(Gallery gallery)
    {
        gallery.Add("pass-start", () => OnRoad(0));
        gallery.Add("pass", () => OnRoad(15, claims: 6));
        gallery.Add("pass-stars", () =>
        {
            LiveEventStage.Change("MissionPass", "L,8", "C,8,star");
            return OnRoad(15, claims: 5);
        });
        gallery.Add("pass-held", () => OnRoad(15, claims: 7, hasPass: true));
        gallery.Add("pass-autumn", () => InAutumn(() => OnRoad(15, claims: 6)));
        gallery.Add("pass-end", () => OnRoad(Longest, claims: 99));
        gallery.Add("pass-end-held", () => OnRoad(Longest, claims: 99, hasPass: true, after: 3));
        gallery.Add("pass-bank-full", () => OnRoad(Longest, claims: 99, hasPass: true, after: 99));
        gallery.Add("pass-shop", () => OnRoad(15, claims: 3, then: () => Tap("GET THE PASS")));
        gallery.Add("pass-info", () => OnRoad(15, then: () => StateManager.I.Open(new MissionPassPanelInfo(Pass.Standing.Plan)), seconds: 2.5f));
        gallery.Add("pass-button", () => AtHome(15, claims: 99));
        gallery.Add("pass-button-news", () => AtHome(15));
        gallery.Add("pass-button-autumn", () => InAutumn(() => AtHome(15)));
        gallery.AddStrip("pass-journey", 2.8f, () => OnRoad(8, claims: 2, after: 8, seconds: 0.3f));
        gallery.AddStrip("pass-claim", 1.4f, () => OnRoad(8, then: () => Tap("CLAIM"), seconds: 0));
        gallery.AddStrip("pass-obtained", 1.4f,
            () => OnRoad(15, claims: 5, then: () => Tap("GET THE PASS"), next: () => Tap(LocalStore.Gift), seconds: 0));
        gallery.AddStrip("pass-fly-in", 1.6f, () => AtHome(3, then: ComeHome, seconds: 0.8f));
    }

    static MissionPassGameEvent Pass => Features.I.Get<MissionPassGameEvent>();

    static IEnumerator<Wait> InAutumn(Func<IEnumerator<Wait>> picture)
    {
        LiveEventStage.Change("MissionPass", "\"levelRequired\":20", "\"levelRequired\":20,\"themes\":[1]");
        return picture();
    }

    /// <summary>The first of that name which can be reached.</summary>
    static void Tap(string name) => StateManager.I.ShowingPopups[^1].FindAll<PushButton>()
        .First(button => button.Text == name && Game.Current.Pointers.At(button.CanvasArea.Center) == button).Click();

    static void Win(int levels)
    {
        for (; levels > 0; levels--) Pass.OnLevelEnd(new(100, LevelOutcome.Won, 0));
    }

    static void ComeHome()
    {
        Win(2);
        StateHome.I.OnEnter(isAnimated: false);
    }

    /// <summary>The shop does not open by itself.</summary>
    static void WasOffered() => TimeServerManager.Throttle.Mark(MissionPassPopup.OfferDate);

    /// <param name="won">The levels that led along the road before the player last looked at it.</param>
    /// <param name="claims">How many gifts were claimed by then.</param>
    static IEnumerator<Wait> AtHome(int won, int claims = 0, bool hasPass = false, Action? then = null, float seconds = 1.5f)
    {
        yield return Wait.For(LiveEventStage.Begin(level: 40));
        if (hasPass) Pass.ActivatePass();
        Win(Math.Min(won, Pass.Standing.Plan.Length / MissionPassGameEvent.StepsForWin));
        Pass.Look();
        foreach (var gift in Pass.Standing.ReadyGifts.Take(claims).ToArray()) Pass.Claim(gift);
        Pass.Gains.Single().OnShown();
        WasOffered();
        yield return Wait.For(LiveEventStage.GoHome(then, seconds));
    }

    /// <param name="after">The levels won since.</param>
    static IEnumerator<Wait> OnRoad(
        int won, int claims = 0, bool hasPass = false, int after = 0, Action? then = null, Action? next = null, float seconds = 1.5f)
    {
        yield return Wait.For(AtHome(won, claims, hasPass, seconds: 0));
        Win(after);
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
