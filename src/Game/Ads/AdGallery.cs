using Trillium.Board;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;
using Trillium.Screens;

namespace Trillium.Ads;

/// <summary>Pictures of the ads that <c>./tool gallery</c> draws for developers.</summary>
static class AdGallery
{
    public static void Register(Gallery gallery)
    {
        Register(gallery, "seed", () => new SeedFilm());
        Register(gallery, "winter", () => new SeedFilm("snow"));
        Register(gallery, "fireflies", () => new FireflyFilm());
        Register(gallery, "shower", () => new ShowerFilm());
        foreach (var (index, placeName) in Postcard.PlaceNames.Index())
            gallery.Add($"postcard-{placeName}", () => new PostcardScreen(new(index), Places.I.Home, _ => { }), 1.5f);
        gallery.AddStrip("postcard", 6.6f, () => ShowAtLevel14(() =>
        {
            StartLevel();
            Game.Current.Scope.After(3.9f, () => AdsManager.I.ShowInterstitial(_ => { }, "strip"));
        }));
        gallery.Add("audio-ad", () => ShowAtLevel14(() =>
        {
            StartLevel();
            Game.Current.Persistent.Add(new Songbird());
        }));
        gallery.Add("banner-close", () => ShowAtLevel14(() =>
        {
            StateManager.I.ShowFirst("Home", callsOnEnter: true);
            StateManager.I.LoadPopup(StateCloseAds.Id);
        }));
        gallery.Add("banner-removed", () => ShowAtLevel14(() => Game.Current.Scope.Run(ScreenGallery.GoHome(AdsManager.I.PurchaseRemoveAds))));
    }

    /// <summary>Adds pictures of a film at its start, in its middle and at its end.</summary>
    static void Register(Gallery gallery, string name, Func<Film> createFilm)
    {
        foreach (var (moment, seconds) in new[] { ("start", 1.1f), ("middle", 2.2f), ("end", Film.Length + 0.9f) })
            gallery.Add($"film-{name}-{moment}", () => new FilmScreen(createFilm(), _ => { }), seconds);
    }

    static void StartLevel() => Game.Current.Scope.Run(ScreenGallery.EnterLevel());

    /// <summary>Raises the player's level to 14, so that full-screen ads can be shown, then runs the action.</summary>
    static IEnumerator<Wait> ShowAtLevel14(Action action)
    {
        BoardGallery.SkipToLevel(14);
        TutorialController.IsTileGuestLessonCompleted.Value = true;
        FirebaseRemoteConfigMgr.Fetch();
        yield return Wait.Seconds(0.1f);
        action();
        yield return Wait.Seconds(4);
    }
}
