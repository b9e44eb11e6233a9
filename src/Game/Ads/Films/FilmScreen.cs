using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Ads;

/// <summary>Shows a film: a ring tells how much of it is left, a cross is there for players in a hurry, and those who stay are thanked.</summary>
sealed class FilmScreen : AdScreen
{
    const float ThanksTime = 1.3f;

    readonly Film film;
    readonly Countdown countdown;
    readonly Control cross;
    Voice? tune;
    bool isOver;

    /// <param name="ended">Told once whether it was watched to its end.</param>
    public FilmScreen(Film film, Action<bool> ended) : base("Film", ended)
    {
        this.film = film;
        Alpha = 0;
        Children =
        [
            film,
            countdown = new() { Position = new(-457, 84) },
            cross = new CloseButton { Position = new(457, 84), OnClick = Go },
        ];
    }

    protected override bool IsSeen => isOver;

    protected override IEnumerator<Wait> Show()
    {
        this.FadeTo(1, FadeTime);
        film.Play("film");
        tune = Sounds.I.Play(FilmTune.Name);
        for (var left = Film.Length; left > 0; left -= Game.Clock.Delta)
        {
            countdown.Left = left;
            yield return Wait.Frame;
        }
        isOver = true;
        countdown.Active = cross.Active = false;
        Add(new Box { Y = 760, Children = [Petals.Burst()] });
        Add(new Ribbon("Thank You!") { Y = 300 }).Appear();
        yield return Wait.Seconds(ThanksTime);
        Go();
    }

    protected override Tween Depart()
    {
        tune?.Stop(FadeTime);
        return base.Depart();
    }

    protected override void OnPaused(bool isAside)
    {
        base.OnPaused(isAside);
        tune?.Paused = isAside;
    }
}
