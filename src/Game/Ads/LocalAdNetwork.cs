using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Ads;

/// <summary>The ad network of a garden that advertises nothing: it sends a postcard between two screens, and plants its banner with flowers.
/// For a reward one watches a short film of its own.</summary>
public sealed class LocalAdNetwork : IAdNetwork
{
    const float LoadTime = 1;

    static readonly Func<Film>[] films = [() => new SeedFilm(), () => new FireflyFilm(), () => new ShowerFilm()];

    /// <summary>Nothing here runs out: what has loaded once stays ready.</summary>
    readonly HashSet<string> loaded = [];
    readonly int firstPostcard = Game.Current.Random.Next(Postcard.Names.Count);
    FlowerBanner? banner;
    bool isShowing;
    int filmsShown, postcardsShown;

    public event Action<AdFormat, AdEvent, AdInfo>? Happened;

    /// <summary>Stands in for whoever would look at the ads, and tells whether they stayed to the end: for simulated players, to whom
    /// nothing is shown.</summary>
    public Func<bool>? Viewer { get; set; }

    public string Country => "";

    public void Initialise(string key, Action initialised) => Game.Current.Post(initialised);

    public void SetUser(string id) { }
    public void SetParameter(string key, string value, string? unit = null) { }

    public void Load(AdFormat format, string unit)
    {
        if (format == AdFormat.Rewarded) Sounds.I.Prepare(FilmTune.Name);
        PaintNext(format);
        Game.Current.Scope.AfterReal(Viewer is null ? LoadTime : 0, () =>
        {
            loaded.Add(unit);
            Tell(format, AdEvent.Loaded, unit);
        });
    }

    public bool IsReady(AdFormat format, string unit) => loaded.Contains(unit);

    public void Show(AdFormat format, string unit, string placement)
    {
        var begins = IsReady(format, unit) && !isShowing;
        isShowing |= begins;
        Game.Current.Post(() =>
        {
            if (begins) Begin(format, unit, placement);
            else Tell(format, AdEvent.DisplayFailed, unit, placement);
        });
    }

    /// <summary>Loses what was loaded, as a network does when it has a bad day.</summary>
    public void Fail(AdFormat format, string unit)
    {
        loaded.Remove(unit);
        Game.Current.Post(() => Tell(format, AdEvent.LoadFailed, unit));
    }

    public void ShowBanner(bool isShown)
    {
        if (isShown) banner ??= Game.Current.Lasting.Add(new FlowerBanner(OnTapped));
        banner?.IsOut = isShown;
    }

    void OnTapped() => Game.Current.Post(() => Tell(AdFormat.Banner, AdEvent.Clicked, MultipleAdUnitConfig.Banner));

    void Begin(AdFormat format, string unit, string placement)
    {
        var game = Game.Current;
        if (Viewer is not null) End(Viewer());
        else Project(Next(format), game, End);
        Tell(format, AdEvent.Displayed, unit, placement);
        Tell(format, AdEvent.RevenuePaid, unit, placement);

        void End(bool isSeen)
        {
            if (isSeen && format == AdFormat.Rewarded) game.Post(() => Tell(format, AdEvent.RewardReceived, unit, placement));
            game.Post(() =>
            {
                isShowing = false;
                PaintNext(format);
                Tell(format, AdEvent.Hidden, unit, placement);
            });
        }
    }

    Func<Action<bool>, AdScreen> Next(AdFormat format)
    {
        if (format == AdFormat.Rewarded)
        {
            var film = NextFilm;
            filmsShown++;
            return ended => new FilmScreen(film(), ended);
        }
        var (number, place) = (NextPostcard, Places.I.Seen);
        postcardsShown++;
        return ended => new PostcardScreen(new(number), place, ended);
    }

    /// <summary>From a snowy garden one does not look at summer.</summary>
    Func<Film> NextFilm => Places.I.Home.IsSnowy ? () => new SeedFilm("snow") : films[filmsShown % films.Length];

    int NextPostcard => firstPostcard + postcardsShown;

    /// <summary>While the game goes on, so that it is whole when it comes.</summary>
    void PaintNext(AdFormat format)
    {
        if (Game.Current.Find<Window>() is not { } window) return;
        if (format == AdFormat.Rewarded) Paint(NextFilm(), 1);
        else Paint(new Postcard(NextPostcard), Postcard.ViewScale);

        void Paint(Node ad, float scale) => window.Prepare(ad.FindAll<Image>().Select(image => image.Picture), scale);
    }

    /// <summary>Shows an ad while the game stands still behind it.</summary>
    static void Project(Func<Action<bool>, AdScreen> build, Game game, Action<bool> ended)
    {
        var sounds = Sounds.I.ForGuest();
        var cinema = game.Suspend();
        cinema.Register(sounds);
        cinema.Post(() =>
        {
            cinema.Lasting.Add(sounds);
            cinema.Root.Add(build(isSeen =>
            {
                game.Resume();
                ended(isSeen);
            }));
        });
    }

    void Tell(AdFormat format, AdEvent what, string unit, string placement = "") =>
        Happened?.Invoke(format, what, new(unit) { Network = "garden", Placement = placement });
}
