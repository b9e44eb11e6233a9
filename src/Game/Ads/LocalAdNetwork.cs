using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Ads;

/// <summary>Built-in ad network, which advertises nothing: postcards as interstitials, flowers as the banner, and short films as rewarded
/// videos.</summary>
public sealed class LocalAdNetwork : IAdNetwork
{
    const float LoadTime = 1;

    static readonly Func<Film>[] filmFactories = [() => new SeedFilm(), () => new FireflyFilm(), () => new ShowerFilm()];

    /// <summary>Ids of the ad units that are ready. They stay ready after their ad was shown.</summary>
    readonly HashSet<string> loadedUnits = [];
    readonly int firstPostcardIndex = Game.Current.Random.Next(Postcard.PlaceNames.Count);
    FlowerBanner? banner;
    bool isShowingAd;
    int shownFilmCount, shownPostcardCount;

    public event Action<AdFormat, AdEvent, AdInfo>? AdEventRaised;

    /// <summary>Replaces ads in tests and simulations: returns whether the player watches an ad to its end. Null to show the ads.</summary>
    public Func<bool>? SimulatedViewer { get; set; }

    public string Country => "";

    public void Initialise(string key, Action onInitialised) => Game.Current.Post(onInitialised);

    public void SetUser(string id) { }
    public void SetParameter(string key, string value, string? unit = null) { }

    public void Load(AdFormat format, string unit)
    {
        if (format == AdFormat.Rewarded) Sounds.I.Prepare(FilmTune.Name);
        PreloadNext(format);
        Game.Current.Scope.AfterReal(SimulatedViewer is null ? LoadTime : 0, () =>
        {
            loadedUnits.Add(unit);
            RaiseEvent(format, AdEvent.Loaded, unit);
        });
    }

    public bool IsReady(AdFormat format, string unit) => loadedUnits.Contains(unit);

    public void Show(AdFormat format, string unit, string placement)
    {
        var canShow = IsReady(format, unit) && !isShowingAd;
        isShowingAd |= canShow;
        Game.Current.Post(() =>
        {
            if (canShow) StartAd(format, unit, placement);
            else RaiseEvent(format, AdEvent.DisplayFailed, unit, placement);
        });
    }

    /// <summary>Simulates that the network cannot load an ad. An ad loaded before is lost.</summary>
    public void Fail(AdFormat format, string unit)
    {
        loadedUnits.Remove(unit);
        Game.Current.Post(() => RaiseEvent(format, AdEvent.LoadFailed, unit));
    }

    public void ShowBanner(bool isShown)
    {
        if (isShown) banner ??= Game.Current.Persistent.Add(new FlowerBanner(OnTapped));
        banner?.IsGrown = isShown;
    }

    void OnTapped() => Game.Current.Post(() => RaiseEvent(AdFormat.Banner, AdEvent.Clicked, MultipleAdUnitConfig.Banner));

    void StartAd(AdFormat format, string unit, string placement)
    {
        var game = Game.Current;
        if (SimulatedViewer is not null) EndAd(SimulatedViewer());
        else ShowScreen(ChooseNextAd(format), game, EndAd);
        RaiseEvent(format, AdEvent.Displayed, unit, placement);
        RaiseEvent(format, AdEvent.RevenuePaid, unit, placement);

        void EndAd(bool isCompleted)
        {
            if (isCompleted && format == AdFormat.Rewarded) game.Post(() => RaiseEvent(format, AdEvent.RewardReceived, unit, placement));
            game.Post(() =>
            {
                isShowingAd = false;
                PreloadNext(format);
                RaiseEvent(format, AdEvent.Hidden, unit, placement);
            });
        }
    }

    /// <summary>Returns a function that creates the next ad's screen, to be called in the ad's own game instance.</summary>
    Func<Action<bool>, AdScreen> ChooseNextAd(AdFormat format)
    {
        if (format == AdFormat.Rewarded)
        {
            var createFilm = NextFilmFactory;
            shownFilmCount++;
            return onEnded => new FilmScreen(createFilm(), onEnded);
        }
        var (postcardIndex, place) = (NextPostcardIndex, Places.I.Visible);
        shownPostcardCount++;
        return onEnded => new PostcardScreen(new(postcardIndex), place, onEnded);
    }

    /// <summary>Function that creates the next film.</summary>
    Func<Film> NextFilmFactory => Places.I.Home.IsSnowy ? () => new SeedFilm("snow") : filmFactories[shownFilmCount % filmFactories.Length];

    int NextPostcardIndex => (firstPostcardIndex + shownPostcardCount) % Postcard.AvailableCount;

    /// <summary>Loads the pictures of the next ad in advance, so that it can appear at once.</summary>
    void PreloadNext(AdFormat format)
    {
        if (Game.Current.Find<Window>() is not { } window) return;
        if (format == AdFormat.Rewarded) window.Preload(NextFilmFactory());
        else window.Preload(new Postcard(NextPostcardIndex), Postcard.ViewScale);
    }

    /// <summary>Pauses the game and shows an ad in a game instance of its own.</summary>
    static void ShowScreen(Func<Action<bool>, AdScreen> createScreen, Game game, Action<bool> onEnded)
    {
        var sounds = Sounds.I.CreateIndependent();
        var adGame = game.Suspend();
        adGame.Register(sounds);
        adGame.Post(() =>
        {
            adGame.Persistent.Add(sounds);
            adGame.Root.Add(createScreen(isCompleted =>
            {
                game.Resume();
                onEnded(isCompleted);
            }));
        });
    }

    void RaiseEvent(AdFormat format, AdEvent adEvent, string unit, string placement = "") =>
        AdEventRaised?.Invoke(format, adEvent, new(unit) { Network = "garden", Placement = placement });
}
