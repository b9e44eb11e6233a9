using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Ads;

/// <summary>Shows a film as a rewarded video, with a countdown and a close button. It slides in and out: if it faded, the screen behind it would
/// shine through.</summary>
sealed class FilmScreen : AdScreen
{
    const float ThanksTime = 1.3f;

    readonly Film film;
    readonly Box page;
    readonly Countdown countdown;
    readonly Control closeButton;
    Voice? music;
    bool isOver;

    /// <param name="onEnded">Called once, with whether the film was watched to its end.</param>
    public FilmScreen(Film film, Action<bool> onEnded) : base("Film", onEnded)
    {
        this.film = film;
        Children =
        [
            page = new("Page")
            {
                Anchor = Anchor.Fill, Y = DesignSize.Y, ClipsChildren = true,
                Children =
                [
                    film,
                    countdown = new() { Position = new(-457, 84) },
                    closeButton = new CloseButton { Position = new(457, 84), OnClick = Close },
                ],
            },
        ];
    }

    protected override bool IsCompleted => isOver;

    protected override IEnumerator<Wait> Show()
    {
        yield return LoadPictures(film);
        page.MoveYTo(0, FadeTime).With(Ease.OutQuad);
        film.Play("film");
        music = Sounds.I.Play(FilmTune.Name);
        for (var secondsLeft = Film.Length; secondsLeft > 0; secondsLeft -= Game.Clock.Delta)
        {
            countdown.SecondsLeft = secondsLeft;
            yield return Wait.Frame;
        }
        isOver = true;
        countdown.Active = closeButton.Active = false;
        page.Add(new Box { Y = 760, ExceedsCanvas = true, Children = [Confetti.Burst()] });
        page.Add(new Ribbon("Thank You!") { Y = 300 }).Appear();
        yield return Wait.Seconds(ThanksTime);
        Close();
    }

    protected override Tween AnimateOut()
    {
        music?.Stop(FadeTime);
        return page.MoveYTo(-DesignSize.Y, FadeTime).With(Ease.InQuad);
    }

    protected override void OnPaused(bool isPaused)
    {
        base.OnPaused(isPaused);
        music?.Paused = isPaused;
    }
}
