using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Ads;

/// <summary>The ad network of a garden that advertises nothing: for a reward one watches a short film of its own.
/// Between two screens it has nothing to show.</summary>
public sealed class GardenFilms : IAdNetwork
{
    const float LoadTime = 1;

    static readonly Func<Film>[] films = [() => new SeedFilm(), () => new FireflyFilm(), () => new ShowerFilm()];

    /// <summary>Films do not run out: what has loaded once stays ready.</summary>
    readonly HashSet<string> loaded = [];
    bool isShowing;
    int shown;

    public event Action<AdFormat, AdEvent, AdInfo>? Happened;

    /// <summary>Whether they are over as soon as they begin: for simulated players, who have seen them all.</summary>
    public bool AreInstant { get; set; }

    public bool IsInitialised { get; private set; }
    public string Country => "";

    public void Initialise(string key, Action initialised) => Game.Current.Post(() =>
    {
        IsInitialised = true;
        initialised();
    });

    public void SetUser(string id) { }
    public void SetParameter(string key, string value, string? unit = null) { }

    public void Load(AdFormat format, string unit)
    {
        var game = Game.Current;
        if (format == AdFormat.Interstitial)
        {
            game.Post(() => Tell(format, AdEvent.LoadFailed, unit));
            return;
        }
        Sounds.I.Prepare(FilmTune.Name);
        game.Scope.AfterReal(AreInstant ? 0 : LoadTime, () =>
        {
            loaded.Add(unit);
            Tell(format, AdEvent.Loaded, unit);
        });
    }

    public bool IsReady(AdFormat format, string unit) => format == AdFormat.Rewarded && loaded.Contains(unit);

    public void Show(AdFormat format, string unit, string placement)
    {
        var begins = IsReady(format, unit) && !isShowing;
        isShowing |= begins;
        Game.Current.Post(() =>
        {
            if (begins) Begin(unit, placement);
            else Tell(format, AdEvent.DisplayFailed, unit, placement);
        });
    }

    public void CreateBanner(string unit) { }
    public void ShowBanner(bool isShown) { }

    void Begin(string unit, string placement)
    {
        var game = Game.Current;
        if (AreInstant) End(wasWatched: true);
        else Project(films[shown++ % films.Length], game, End);
        Tell(AdFormat.Rewarded, AdEvent.Displayed, unit, placement);
        Tell(AdFormat.Rewarded, AdEvent.RevenuePaid, unit, placement);

        void End(bool wasWatched)
        {
            if (wasWatched) game.Post(() => Tell(AdFormat.Rewarded, AdEvent.RewardReceived, unit, placement));
            game.Post(() =>
            {
                isShowing = false;
                Tell(AdFormat.Rewarded, AdEvent.Hidden, unit, placement);
            });
        }
    }

    /// <summary>Shows a film while the game stands still behind it.</summary>
    static void Project(Func<Film> film, Game game, Action<bool> ended)
    {
        var sounds = Sounds.I.ForGuest();
        var cinema = game.Suspend();
        cinema.Register(sounds);
        cinema.Post(() =>
        {
            cinema.Lasting.Add(sounds);
            cinema.Root.Add(new FilmScreen(film(), wasWatched =>
            {
                game.Resume();
                ended(wasWatched);
            }));
        });
    }

    void Tell(AdFormat format, AdEvent what, string unit, string placement = "") =>
        Happened?.Invoke(format, what, new(unit) { Network = "garden", Placement = placement });
}
