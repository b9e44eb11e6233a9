using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.App;

/// <summary>Covers the screen while the game waits for a purchase, an ad or a server. Closes after a timeout.</summary>
public sealed class RestorePanel : Canvas
{
    /// <summary>Texts with their own layout. All others are shown below a rotating flower.</summary>
    public const string AdBreak = "AD BREAK...", AdLoading = "Loading...";

    const float Timeout = 29.2f;
    const float ResultTime = 2;
    const float FadeTime = 0.15f;

    readonly BlurredBackground background;
    readonly Box waitingCard, adLoadingCard, adBreakCard;
    readonly Label status;
    readonly LetterWave wave;
    readonly ProgressBar bar;
    Tween? nextStep;
    IDisposable? shield;

    public RestorePanel() : base("Loading")
    {
        Layer = Layers.Loading;
        Visible = false;
        Children =
        [
            background = new(),
            waitingCard = new Card
            {
                Y = 940, Size = new(760, 560),
                Children =
                [
                    new Box { Y = 195, Size = new(250, 250), Children = [new LoadingFlower()] },
                    status = new("", Look.Text with { Size = 46 }) { Y = 375, Size = new(640, 150), Wraps = true, Children = [wave = new()] },
                ],
            },
            adLoadingCard = new Card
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
                            new Label($"+{Constant.BonusCoinsInterAds}", Look.Title(Look.Honey, 64)) { AutoSize = true },
                        ],
                    },
                ],
            },
            adBreakCard = new Card
            {
                Y = 940, Size = new(760, 320),
                Children = [new Label(AdBreak, Look.Text with { Size = 48 }) { Y = 95 }, bar = new() { Y = 190, Size = new(480, 72) }],
            },
        ];
    }

    public static RestorePanel I => Game.Current.Get(() => Game.Current.Persistent.Add(new RestorePanel()));

    /// <summary>Whether the game is still waiting. False as soon as the result is shown.</summary>
    public bool IsStarted { get; private set; }

    public void Show(string text)
    {
        ShowText(text, Timeout);
        ShowCard(text == AdLoading ? adLoadingCard : text == AdBreak ? adBreakCard : waitingCard);
        if (text is "LOADING" or AdLoading) GameEventLog.MayShowAdOnReturn = false;
        if (text != AdBreak) return;
        nextStep?.Kill();
        nextStep = Scope.Change(0, 1, 0.9f, share => bar.Progress = share).After(0.3f).With(Ease.Linear).InRealTime();
    }

    /// <summary>Shows a text below a rotating flower, for this many seconds at most.</summary>
    public void ShowText(string text, float timeout)
    {
        nextStep?.Kill();
        shield ??= Game.Find<StateManager>()?.EnableShield();
        if (!Visible)
        {
            Alpha = 0;
            background.UpdatePlace();
        }
        this.FadeTo(1, FadeTime).InRealTime();
        (Visible, IsStarted) = (true, true);
        ShowCard(waitingCard);
        status.Text = text;
        nextStep = Scope.AfterReal(timeout, () => Hide("TIME OUT"));
    }

    /// <summary>Shows the result, and closes after this many seconds.</summary>
    public void Hide(string text, float seconds = ResultTime)
    {
        if (!IsStarted) return;
        nextStep?.Kill();
        IsStarted = false;
        ShowCard(waitingCard);
        status.Text = text;
        nextStep = Scope.AfterReal(seconds, InstantHide);
    }

    public void InstantHide()
    {
        nextStep?.Kill();
        shield?.Dispose();
        shield = null;
        (Visible, IsStarted) = (false, false);
    }

    void ShowCard(Box card)
    {
        foreach (var each in new[] { waitingCard, adLoadingCard, adBreakCard }) each.Active = each == card;
        bar.Progress = 0;
        // Only the waiting text is animated, not the result.
        wave.Active = IsStarted;
    }
}
