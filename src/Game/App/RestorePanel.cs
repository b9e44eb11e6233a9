using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.App;

/// <summary>Covers everything while the game waits for somebody outside: for a purchase, an ad, a server. It never stays for ever.</summary>
public sealed class RestorePanel : Canvas
{
    /// <summary>The texts with a look of their own; all others stand below a turning flower.</summary>
    public const string AdBreak = "AD BREAK...", AdLoading = "Loading...";

    const float LongestWait = 29.2f;
    const float StatusTime = 2;
    const float FadeTime = 0.15f;

    readonly Veil veil;
    readonly Box waiting, adLoading, adBreak;
    readonly Label status;
    readonly LetterWave wave;
    readonly ProgressBar bar;
    Tween? next;
    IDisposable? shield;

    public RestorePanel() : base("Loading")
    {
        Layer = Layers.Loading;
        Visible = false;
        Children =
        [
            veil = new(),
            waiting = new Card
            {
                Y = 940, Size = new(760, 560),
                Children =
                [
                    new Box { Y = 195, Size = new(250, 250), Children = [new LoadingFlower()] },
                    status = new("", Look.Text with { Size = 46 }) { Y = 375, Size = new(640, 150), Wraps = true, Children = [wave = new()] },
                ],
            },
            adLoading = new Card
            {
                Y = 940, Size = new(700, 560),
                Children =
                [
                    new Image("kit/flower") { Y = 200, Size = new(230, 230), Children = [new Wobble()] },
                    new Label("A short break", Look.Text with { Size = 44 }) { Y = 365 },
                    new Row
                    {
                        Y = 455, Gap = 14,
                        Children =
                        [
                            new Image("kit/coin") { Size = new(84, 84) },
                            new Label($"+{Constant.BonusCoinsInterAds}", Look.Title(Look.Honey, 64)) { Hugs = true },
                        ],
                    },
                ],
            },
            adBreak = new Card
            {
                Y = 940, Size = new(760, 320),
                Children = [new Label(AdBreak, Look.Text with { Size = 48 }) { Y = 95 }, bar = new() { Y = 190, Size = new(480, 72) }],
            },
        ];
    }

    public static RestorePanel I => Game.Current.Get(() => Game.Current.Lasting.Add(new RestorePanel()));

    /// <summary>Something is being waited for; false again as soon as it is known how it ended.</summary>
    public bool IsStarted { get; private set; }

    public void Show(string text)
    {
        Wait(text, LongestWait);
        Wear(text == AdLoading ? adLoading : text == AdBreak ? adBreak : waiting);
        if (text is "LOADING" or AdLoading) GameEventLog.SessionFlag = false;
        if (text != AdBreak) return;
        next?.Kill();
        next = Scope.Change(0, 1, 0.9f, share => bar.Share = share).After(0.3f).With(Ease.Linear).InRealTime();
    }

    /// <summary>Shows any text below a turning flower, for this many seconds at most.</summary>
    public void Wait(string text, float longest)
    {
        next?.Kill();
        shield ??= Game.Find<StateManager>()?.EnableShield();
        if (!Visible)
        {
            Alpha = 0;
            veil.Follow();
        }
        this.FadeTo(1, FadeTime).InRealTime();
        (Visible, IsStarted) = (true, true);
        Wear(waiting);
        status.Text = text;
        next = Scope.AfterReal(longest, () => Hide("TIME OUT"));
    }

    /// <summary>Tells how it ended, and goes this many seconds later.</summary>
    public void Hide(string text, float seconds = StatusTime)
    {
        if (!IsStarted) return;
        next?.Kill();
        IsStarted = false;
        Wear(waiting);
        status.Text = text;
        next = Scope.AfterReal(seconds, InstantHide);
    }

    public void InstantHide()
    {
        next?.Kill();
        shield?.Dispose();
        shield = null;
        (Visible, IsStarted) = (false, false);
    }

    void Wear(Box look)
    {
        foreach (var each in new[] { waiting, adLoading, adBreak }) each.Active = each == look;
        bar.Share = 0;
        // How it ended is read at rest.
        wave.Active = IsStarted;
    }
}
