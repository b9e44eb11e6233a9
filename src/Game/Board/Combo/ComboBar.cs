using System.Numerics;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>Shows how many matches follow each other, how long the next one may take, and the stars they earn.</summary>
public sealed class ComboBar : Box
{
    /// <summary>An empty bar fills in a tenth of a second.</summary>
    const float FillSpeed = 10;

    /// <summary>From this many matches in a row on, the fire behind the flower burns its highest.</summary>
    const float Hottest = 9;

    /// <summary>In the last ninth of the time the fire goes down.</summary>
    const float Ending = 9;

    /// <summary>Whoever comes back to the game has to find the board again.</summary>
    const float RestAfterReturn = 3;

    readonly ProgressBar bar;
    readonly Image fire, flower;
    readonly Label number;
    readonly StarCounter stars;

    ComboChain chain = new();
    StateManager? screens;
    bool isPaused;
    float rest;

    public ComboBar() : base("Combo")
    {
        Size = new(720, 64);
        Children =
        [
            new SoftShadow(),
            bar = new() { Anchor = Anchor.Fill, Size = default },
            fire = new("effects/combo-glow") { Anchor = Anchor.Left, Position = new(-60, -8), Size = new(330, 330) },
            flower = new("level/combo-flower")
            {
                Anchor = Anchor.Left, Position = new(-60, -16), Size = new(164, 164),
                Children =
                [
                    new PicturePart(46, 57, 68, 60)
                    {
                        Children = [number = new("", Look.Title(Look.Honey, 44)) { Anchor = Anchor.Fill, Shrinks = true }],
                    },
                ],
            },
            stars = new() { Anchor = Anchor.Right, Position = new(6, -4) },
        ];
        Show();
    }

    /// <summary>1 at rest, and one more with every match in time.</summary>
    public int ComboIndex => chain.ComboIndex;

    /// <summary>How many steps higher than the first match the present one sounds.</summary>
    public int Step => chain.Step;

    /// <summary>The stars earned in this level.</summary>
    public int StarCount => stars.StarCount;

    /// <summary>The stars there will be once so many more matches have come, one straight after the other.</summary>
    public int StarsAfter(int matches) => StarCount + (Active ? Enumerable.Range(chain.ComboIndex, matches).Sum() : 0);

    /// <summary>Goes on with the stars of a level that was begun before.</summary>
    public void Resume(int starCount) => stars.Put(starCount);

    /// <summary>Begins a level, told as the player sees it, with nothing of the last one.</summary>
    public void ResetNewGame(int level)
    {
        Active = level >= Constant.LvUnlockCombo;
        chain = new();
        bar.Share = 0;
        stars.ResetStar();
        isPaused = false;
        Show();
    }

    /// <summary>Three tiles match. They count at once, and meet at a point of the canvas after this many seconds.</summary>
    public void OnMatchCombined(Vector2 at, float after = 0)
    {
        if (!Active) return;
        chain.Match();
        stars.IncreaseStar(chain.ComboIndex - 1, at, after);
        Show();
        flower.Punch(0.3f, 0.4f);
    }

    /// <summary>Stops the time. While a popup is open it stands still by itself.</summary>
    public void PauseComboBar() => isPaused = true;

    public void ResumeCombo() => isPaused = false;

    protected override void OnCreate()
    {
        fire.TurnBy(360, 12).With(Ease.Linear).Forever().Adding();
        Game.Paused += OnPaused;
    }

    protected override void OnDestroy() => Game.Paused -= OnPaused;

    protected override void OnFrame()
    {
        if (IsRunning() && chain.Pass(Game.Clock.Delta)) Show();
        bar.Share = MathF.Min(chain.Share, bar.Share + FillSpeed * Game.Clock.Delta);
        var heat = MathF.Min(1, (chain.ComboIndex - 1) / Hottest) * MathF.Min(1, chain.Share * Ending);
        fire.Alpha = heat;
        fire.Zoom = 0.7f + 0.4f * heat;
    }

    bool IsRunning()
    {
        screens ??= Game.Find<StateManager>();
        if (isPaused || screens is { IsPopUpShowing: true }) return false;
        rest -= Game.Clock.RealDelta;
        return rest <= 0;
    }

    void OnPaused(bool isAside) => rest = isAside ? float.PositiveInfinity : RestAfterReturn;

    void Show() => number.Text = $"x{chain.ComboIndex}";
}
