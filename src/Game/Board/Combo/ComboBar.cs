using System.Numerics;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>Shows the current combo, the time left for the next match, and the stars earned.</summary>
public sealed class ComboBar : Box
{
    /// <summary>An empty bar fills in a tenth of a second.</summary>
    const float FillSpeed = 10;

    /// <summary>Matches in a row at which the glow behind the flower is strongest.</summary>
    const float FullGlowMatches = 9;

    /// <summary>The glow fades out in the last ninth of the time.</summary>
    const float GlowFadeRate = 9;

    /// <summary>In seconds. Players who return to the game need a moment to find their way on the board.</summary>
    const float DelayAfterPause = 3;

    readonly ProgressBar bar;
    readonly Image glow, flower;
    readonly Label number;
    readonly StarCounter stars;

    ComboChain chain = new();
    StateManager? screens;
    bool isPaused;
    float delay;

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
                        Children = [number = new("", Look.Title(Look.Honey, 44)) { Anchor = Anchor.Fill, ShrinksToFit = true }],
                    },
                ],
            },
            stars = new() { Anchor = Anchor.Right, Position = new(6, -4) },
        ];
        Show();
    }

    /// <summary>1 without a combo, plus 1 for every match in time.</summary>
    public int ComboIndex => chain.ComboIndex;

    /// <summary>Pitch of the current match, in steps above the first match.</summary>
    public int Step => chain.Step;

    /// <summary>The stars earned in this level.</summary>
    public int StarCount => stars.StarCount;

    /// <summary>Returns the stars of this level after this many more matches in a row.</summary>
    public int StarsAfter(int matches) => StarCount + (Active ? Enumerable.Range(chain.ComboIndex, matches).Sum() : 0);

    /// <summary>Restores the stars of a saved level.</summary>
    public void Resume(int starCount) => stars.SetStars(starCount);

    /// <summary>Resets the bar for a new level, counted from 1.</summary>
    public void ResetNewGame(int level)
    {
        Active = level >= Constant.LvUnlockCombo;
        chain = new();
        bar.Progress = 0;
        stars.ResetStar();
        isPaused = false;
        Show();
    }

    /// <summary>Counts a match at once. Its tiles meet at a point on the canvas after this many seconds.</summary>
    public void OnMatchCombined(Vector2 at, float after = 0)
    {
        if (!Active) return;
        chain.AddMatch();
        stars.IncreaseStar(chain.ComboIndex - 1, at, after);
        Show();
        flower.Punch(0.3f, 0.4f);
    }

    /// <summary>Stops the timer. It also stops while a popup is open.</summary>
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
        if (IsRunning() && chain.Advance(Game.Clock.Delta)) Show();
        bar.Progress = MathF.Min(chain.Share, bar.Progress + FillSpeed * Game.Clock.Delta);
        var strength = MathF.Min(1, (chain.ComboIndex - 1) / FullGlowMatches) * MathF.Min(1, chain.Share * GlowFadeRate);
        glow.Alpha = strength;
        glow.Zoom = 0.7f + 0.4f * strength;
    }

    /// <summary>Counts down the delay after a pause. Returns whether the timer for the next match is running.</summary>
    bool IsRunning()
    {
        screens ??= Game.Find<StateManager>();
        if (isPaused || screens is { IsPopUpShowing: true }) return false;
        delay -= Game.Clock.RealDelta;
        return delay <= 0;
    }

    void OnPaused(bool isGamePaused) => delay = isGamePaused ? float.PositiveInfinity : DelayAfterPause;

    void Show() => number.Text = $"x{chain.ComboIndex}";
}
