using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Ads;

/// <summary>Built-in ad network, which advertises nothing: postcards between screens, flowers as a banner, and short films for rewards.</summary>
public sealed class LocalAdNetwork : IAdNetwork
{
    const float LoadTime = 1;

    static readonly Func<Film>[] films = [() => new SeedFilm(), () => new FireflyFilm(), () => new ShowerFilm()];

    /// <summary>Ad units that have loaded. They stay ready, because these ads do not expire.</summary>
    readonly HashSet<string> loaded = [];
    readonly int firstPostcard = Game.Current.Random.Next(Postcard.Names.Count);
    FlowerBanner? banner;
    bool isShowing;
    int filmsShown, postcardsShown;

    public event Action<AdFormat, AdEvent, AdInfo>? AdEventRaised;

    /// <summary>For simulated players, to whom nothing is shown: returns whether they watch an ad to its end.</summary>
    public Func<bool>? SimulatedViewer { get; set; }

    public string Country => "";

    public void Initialise(string key, Action initialised) => Game.Current.Post(initialised);

    public void SetUser(string id) { }
    public void SetParameter(string key, string value, string? unit = null) { }

    public void Load(AdFormat format, string unit)
    {
        if (format == AdFormat.Rewarded) Sounds.I.Prepare(FilmTune.Name);
        PreloadNext(format);
        Game.Current.Scope.AfterReal(SimulatedViewer is null ? LoadTime : 0, () =>
        {
            loaded.Add(unit);
            RaiseEvent(format, AdEvent.Loaded, unit);
        });
    }

    public bool IsReady(AdFormat format, string unit) => loaded.Contains(unit);

    public void Show(AdFormat format, string unit, string placement)
    {
        var canShow = IsReady(format, unit) && !isShowing;
        isShowing |= canShow;
        Game.Current.Post(() =>
        {
            if (canShow) Begin(format, unit, placement);
            else RaiseEvent(format, AdEvent.DisplayFailed, unit, placement);
        });
    }

    /// <summary>Simulates a failure of the network, which loses a loaded ad.</summary>
    public void Fail(AdFormat format, string unit)
    {
        loaded.Remove(unit);
        Game.Current.Post(() => RaiseEvent(format, AdEvent.LoadFailed, unit));
    }

    public void ShowBanner(bool isShown)
    {
        if (isShown) banner ??= Game.Current.Persistent.Add(new FlowerBanner(OnTapped));
        banner?.IsGrown = isShown;
    }

    void OnTapped() => Game.Current.Post(() => RaiseEvent(AdFormat.Banner, AdEvent.Clicked, MultipleAdUnitConfig.Banner));

    void Begin(AdFormat format, string unit, string placement)
    {
        var game = Game.Current;
        if (SimulatedViewer is not null) End(SimulatedViewer());
        else ShowScreen(CreateNext(format), game, End);
        RaiseEvent(format, AdEvent.Displayed, unit, placement);
        RaiseEvent(format, AdEvent.RevenuePaid, unit, placement);

        void End(bool isSeen)
        {
            if (isSeen && format == AdFormat.Rewarded) game.Post(() => RaiseEvent(format, AdEvent.RewardReceived, unit, placement));
            game.Post(() =>
            {
                isShowing = false;
                PreloadNext(format);
                RaiseEvent(format, AdEvent.Hidden, unit, placement);
            });
        }
    }

    /// <summary>Returns a function that creates the screen of the next ad. It is called later, in the ad's own game instance.</summary>
    Func<Action<bool>, AdScreen> CreateNext(AdFormat format)
    {
        if (format == AdFormat.Rewarded)
        {
            var film = NextFilm;
            filmsShown++;
            return onEnded => new FilmScreen(film(), onEnded);
        }
        var (number, place) = (NextPostcard, Places.I.Visible);
        postcardsShown++;
        return onEnded => new PostcardScreen(new(number), place, onEnded);
    }

    /// <summary>A snowy garden gets a snowy film.</summary>
    Func<Film> NextFilm => Places.I.Home.IsSnowy ? () => new SeedFilm("snow") : films[filmsShown % films.Length];

    int NextPostcard => firstPostcard + postcardsShown;

    /// <summary>Loads the pictures of the next ad during the game, so that it appears complete.</summary>
    void PreloadNext(AdFormat format)
    {
        if (Game.Current.Find<Window>() is not { } window) return;
        if (format == AdFormat.Rewarded) Preload(NextFilm(), 1);
        else Preload(new Postcard(NextPostcard), Postcard.ViewScale);

        void Preload(Node ad, float scale) => window.Preload(ad.FindAll<Image>().Select(image => image.Picture), scale);
    }

    /// <summary>Pauses the game and shows an ad in a game instance of its own.</summary>
    static void ShowScreen(Func<Action<bool>, AdScreen> build, Game game, Action<bool> onEnded)
    {
        var sounds = Sounds.I.CreateIndependent();
        var adGame = game.Suspend();
        adGame.Register(sounds);
        adGame.Post(() =>
        {
            adGame.Persistent.Add(sounds);
            adGame.Root.Add(build(isSeen =>
            {
                game.Resume();
                onEnded(isSeen);
            }));
        });
    }

    void RaiseEvent(AdFormat format, AdEvent adEvent, string unit, string placement = "") =>
        AdEventRaised?.Invoke(format, adEvent, new(unit) { Network = "garden", Placement = placement });
}
