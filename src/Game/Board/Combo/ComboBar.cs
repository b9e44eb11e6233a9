using System.Numerics;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>Shows the current combo, the time left for the next match, and the stars earned.</summary>
public sealed class ComboBar : Box
{
    /// <summary>In bar lengths per second.</summary>
    const float FillSpeed = 10;

    /// <summary>Matches in a row at which the glow behind the flower is strongest.</summary>
    const float FullGlowMatches = 9;

    /// <summary>The glow fades out in the last ninth of the time allowed for the next match.</summary>
    const float GlowFadeRate = 9;

    /// <summary>Seconds before the timer continues after an ad or a minimized window, so that players find their way again.</summary>
    const float DelayAfterPause = 3;

    readonly ProgressBar bar;
    readonly Image glow, flower;
    readonly Label comboLabel;
    readonly StarCounter starCounter;

    ComboChain chain = new();
    StateManager? stateManager;
    bool isPaused;
    float resumeDelay;

    public ComboBar() : base("Combo")
    {
        Size = new(720, 64);
        Children =
        [
            new SoftShadow(),
            bar = new() { Anchor = Anchor.Fill, Size = default },
            glow = new("effects/combo-glow") { Anchor = Anchor.Left, Position = new(-60, -8), Size = new(330, 330) },
            flower = new("level/combo-flower")
            {
                Anchor = Anchor.Left, Position = new(-60, -16), Size = new(164, 164),
                Children =
                [
                    new PicturePart(46, 57, 68, 60)
                    {
                        Children = [comboLabel = new("", Look.Title(Look.Honey, 44)) { Anchor = Anchor.Fill, ShrinksToFit = true }],
                    },
                ],
            },
            starCounter = new() { Anchor = Anchor.Right, Position = new(6, -4) },
        ];
        UpdateComboLabel();
    }

    /// <summary>Number of matches in the current combo, plus 1. Shown on the bar.</summary>
    public int ComboMultiplier => chain.ComboMultiplier;

    /// <summary>Pitch of the sound for the current match, as the number of notes above that of the first match.</summary>
    public int Step => chain.Step;

    /// <summary>The stars earned in this level.</summary>
    public int StarCount => starCounter.StarCount;

    /// <summary>Returns the number of stars that this level would have after this many more matches in a row.</summary>
    public int GetStarCountAfter(int matchCount) => StarCount + (Active ? Enumerable.Range(chain.ComboMultiplier, matchCount).Sum() : 0);

    /// <summary>Restores the stars of a saved level.</summary>
    public void RestoreStars(int starCount) => starCounter.SetStars(starCount);

    /// <summary>Resets the bar for a new level, whose number is counted from 1.</summary>
    public void ResetNewGame(int levelNumber)
    {
        Active = levelNumber >= Constant.LvUnlockCombo;
        chain = new();
        bar.Progress = 0;
        starCounter.ResetStar();
        isPaused = false;
        UpdateComboLabel();
    }

    /// <summary>Counts a match at once. Its stars appear at a position on the canvas, after a delay in seconds.</summary>
    public void OnMatchCombined(Vector2 position, float delay = 0)
    {
        if (!Active) return;
        chain.AddMatch();
        starCounter.IncreaseStar(chain.ComboMultiplier - 1, position, delay);
        UpdateComboLabel();
        flower.Punch(0.3f, 0.4f);
    }

    /// <summary>Stops the timer for the next match.</summary>
    public void PauseComboBar() => isPaused = true;

    public void ResumeCombo() => isPaused = false;

    protected override void OnCreate()
    {
        glow.TurnBy(360, 12).With(Ease.Linear).Forever().Accumulating();
        Game.Paused += OnPaused;
    }

    protected override void OnDestroy() => Game.Paused -= OnPaused;

    protected override void OnFrame()
    {
        if (AdvanceResumeDelay() && chain.Advance(Game.Clock.Delta)) UpdateComboLabel();
        bar.Progress = MathF.Min(chain.RemainingTimeShare, bar.Progress + FillSpeed * Game.Clock.Delta);
        var glowStrength = MathF.Min(1, (chain.ComboMultiplier - 1) / FullGlowMatches) * MathF.Min(1, chain.RemainingTimeShare * GlowFadeRate);
        glow.Alpha = glowStrength;
        glow.Zoom = 0.7f + 0.4f * glowStrength;
    }

    /// <summary>Counts down <see cref="DelayAfterPause"/>. Returns whether the timer for the next match is running.</summary>
    bool AdvanceResumeDelay()
    {
        stateManager ??= Game.Find<StateManager>();
        if (isPaused || Game.FrameInput.IsInBackground || stateManager is { IsPopUpShowing: true } or { IsInputBlocked: true }) return false;
        resumeDelay -= Game.Clock.RealDelta;
        return resumeDelay <= 0;
    }

    void OnPaused(bool isGamePaused) => resumeDelay = isGamePaused ? float.PositiveInfinity : DelayAfterPause;

    void UpdateComboLabel() => comboLabel.Text = $"x{chain.ComboMultiplier}";
}
