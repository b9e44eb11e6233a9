using Trillium.Kit;

namespace Trillium.Ads;

/// <summary>Each film at its start, in its middle and at its end.</summary>
static class FilmPictures
{
    public static void Register(Gallery gallery)
    {
        Register(gallery, "seed", () => new SeedFilm());
        Register(gallery, "fireflies", () => new FireflyFilm());
        Register(gallery, "shower", () => new ShowerFilm());
    }

    static void Register(Gallery gallery, string name, Func<Film> film)
    {
        foreach (var (moment, seconds) in new[] { ("start", 1.1f), ("middle", 2.2f), ("end", Film.Length + 0.9f) })
            gallery.Add($"film-{name}-{moment}", () => new FilmScreen(film(), _ => { }), seconds);
    }
}
