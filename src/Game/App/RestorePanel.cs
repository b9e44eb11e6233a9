using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.App;

/// <summary>Covers the screen while the game waits for a purchase, an ad or a server. Closes after a timeout, except with
/// <see cref="AdBreakText"/>.</summary>
public sealed class RestorePanel : Canvas
{
    /// <summary>Texts for which <see cref="Show"/> uses a special layout.</summary>
    public const string AdBreakText = "AD BREAK...", AdLoadingText = "Loading...";

    const float Timeout = 29.2f;
    const float ResultTime = 2;
    const float FadeTime = 0.15f;

    readonly BlurredBackground background;
    readonly Box statusCard, adLoadingCard, adBreakCard;
    readonly Label status;
    readonly LetterWave textWave;
    readonly ProgressBar adBreakBar;
    Tween? scheduledChange;
    IDisposable? inputShield;

    public RestorePanel() : base("Loading")
    {
        Layer = Layers.Loading;
        Visible = false;
        Children =
        [
            background = new(),
            statusCard = new Card
            {
                Y = 940, Size = new(760, 560),
                Children =
                [
                    new Box { Y = 195, Size = new(250, 250), Children = [new LoadingFlower()] },
                    status = new("", Look.Text with { Size = 46 }) { Y = 375, Size = new(640, 150), Wraps = true, Children = [textWave = new()] },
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
                            new Label($"+{Constant.InterstitialAdCoins}", Look.Title(Look.Honey, 64)) { AutoSize = true },
                        ],
                    },
                ],
            },
            adBreakCard = new Card
            {
                Y = 940, Size = new(760, 320),
                Children = [new Label(AdBreakText, Look.Text with { Size = 48 }) { Y = 95 }, adBreakBar = new() { Y = 190, Size = new(480, 72) }],
            },
        ];
    }

    public static RestorePanel I => Game.Current.Get(() => Game.Current.Persistent.Add(new RestorePanel()));

    /// <summary>Whether the game is still waiting. False as soon as the result is shown.</summary>
    public bool IsStarted { get; private set; }

    /// <param name="timeout">In seconds. Infinite if an answer is certain to come.</param>
    public void Show(string text, float timeout = Timeout)
    {
        ShowText(text, timeout);
        ShowCard(text == AdLoadingText ? adLoadingCard : text == AdBreakText ? adBreakCard : statusCard);
        if (text is "LOADING" or AdLoadingText) GameEventLog.MayShowAdOnReturn = false;
        if (text != AdBreakText) return;
        scheduledChange?.Kill();
        scheduledChange = Scope.Change(0, 1, 0.9f, progress => adBreakBar.Progress = progress).After(0.3f).With(Ease.Linear).InRealTime();
    }

    /// <summary>Shows a text while the game waits. After <paramref name="timeout"/> seconds, the text changes to "TIME OUT".</summary>
    public void ShowText(string text, float timeout)
    {
        scheduledChange?.Kill();
        inputShield ??= Game.Find<StateManager>()?.EnableShield();
        if (!Visible)
        {
            Alpha = 0;
            background.UpdatePlace();
        }
        this.FadeTo(1, FadeTime).InRealTime();
        (Visible, IsStarted) = (true, true);
        ShowCard(statusCard);
        status.Text = text;
        scheduledChange = Scope.AfterReal(timeout, () => Hide("TIME OUT"));
    }

    /// <summary>Shows a result, and closes the panel after some seconds.</summary>
    public void Hide(string text, float seconds = ResultTime)
    {
        if (!IsStarted) return;
        scheduledChange?.Kill();
        IsStarted = false;
        ShowCard(statusCard);
        status.Text = text;
        scheduledChange = Scope.AfterReal(seconds, InstantHide);
    }

    public void InstantHide()
    {
        scheduledChange?.Kill();
        inputShield?.Dispose();
        inputShield = null;
        (Visible, IsStarted) = (false, false);
    }

    void ShowCard(Box card)
    {
        foreach (var each in new[] { statusCard, adLoadingCard, adBreakCard }) each.Active = each == card;
        adBreakBar.Progress = 0;
        // Only the waiting text is animated, not the result.
        textWave.Active = IsStarted;
    }
}
