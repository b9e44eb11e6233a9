using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Ads;

/// <summary>Shows a film: a ring tells how much of it is left, a cross lets go whoever is in a hurry, and who stayed is thanked.</summary>
sealed class FilmScreen : Canvas
{
    const float FadeTime = 0.4f, ThanksTime = 1.3f;

    readonly Film film;
    readonly Action<bool> ended;
    readonly Countdown countdown;
    readonly Control cross;
    Routine? showing;
    Voice? tune;

    /// <param name="ended">Told once whether it was watched to its end.</param>
    public FilmScreen(Film film, Action<bool> ended) : base("Film")
    {
        this.film = film;
        this.ended = ended;
        Alpha = 0;
        Children =
        [
            film,
            countdown = new() { Position = new(-457, 84) },
            cross = new CloseButton { Position = new(457, 84), OnClick = () => Leave(wasWatched: false) },
        ];
    }

    protected override void OnCreate()
    {
        Game.Paused += OnPaused;
        showing = Run(Show());
    }

    protected override void OnDestroy() => Game.Paused -= OnPaused;

    protected override void OnFrame()
    {
        if (Game.IsBackPressed && cross.Active) Leave(wasWatched: false);
    }

    IEnumerator<Wait> Show()
    {
        this.FadeTo(1, FadeTime);
        film.Play("film");
        tune = Sounds.I.Play(FilmTune.Name);
        for (var left = Film.Length; left > 0; left -= Game.Clock.Delta)
        {
            countdown.Left = left;
            yield return Wait.Frame;
        }
        countdown.Active = cross.Active = false;
        Add(new Box { Y = 760, Children = [Petals.Burst()] });
        Add(new Ribbon("Thank you!") { Y = 300 }).Appear();
        yield return Wait.Seconds(ThanksTime);
        Leave(wasWatched: true);
    }

    void Leave(bool wasWatched)
    {
        if (!TakesInput) return;
        TakesInput = false;
        showing?.Cancel();
        tune?.Stop(FadeTime);
        this.FadeTo(0, FadeTime).Then(() => ended(wasWatched));
    }

    /// <summary>Nobody watches a window that is put aside.</summary>
    void OnPaused(bool isAside)
    {
        Game.Clock.Scale = isAside ? 0 : 1;
        tune?.Paused = isAside;
    }
}
