using System.Numerics;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>Popup in which the coins of a won level drop into the piggy bank, or roll over it if it was already full.</summary>
public sealed class StatePiggyBankAnimation : PopUp
{
    public const string Id = "StatePiggyBankAnimation";

    const int CoinCount = 10;
    const float CoinInterval = 0.07f, FlightTime = 0.55f, LandingDelay = 0.45f, EndDelay = 0.65f;

    static readonly Vector2 startPosition = new(1160, 900), endPosition = new(-80, 1180);

    readonly PiggyBank bank;
    readonly Box rollingCoins, amountRow;
    readonly NumberLabel amountLabel;
    readonly Label fullLabel;
    Routine? pouring;

    public StatePiggyBankAnimation() => Children =
    [
        new Control { Anchor = Anchor.Fill, OnClick = Continue },
        new Rays { Y = 880 },
        bank = new() { Y = 1130, Zoom = 1.6f },
        rollingCoins = new("coins") { Anchor = Anchor.Fill },
        amountRow = new Row
        {
            Y = 1300, Gap = 20,
            Children =
            [
                new Image("kit/coin") { Size = new(120, 120) },
                amountLabel = new(Look.Title(Look.Honey, 110)) { AutoSize = true },
                fullLabel = new("FULL", Look.Title(Look.Honey, 110)) { AutoSize = true },
            ],
        },
        new Label("Click to continue", Look.OutlinedText with { Size = 48 }) { Y = 1526 },
    ];

    public override void OnEnter(bool isAnimated)
    {
        base.OnEnter(isAnimated);
        var wasFull = Features.I.Get<PiggyBankFeature>().WasFull;
        (fullLabel.Active, amountLabel.Active) = (wasFull, !wasFull);
        amountLabel.Value = PiggyBankController.GetPiggybankProgress() - PiggyBankController.CoinsPerLevel;
        pouring = Run(Pour(wasFull));
    }

    public override void OnKeyBack() => Continue();

    IEnumerator<Wait> Pour(bool wasFull)
    {
        // Coins that roll over a full bank are larger. Show only half as many, so that they do not overlap.
        var step = wasFull ? 2 : 1;
        for (var i = 0; i < CoinCount; i += step)
        {
            if (wasFull) RollOver();
            else DropIn(i + 1);
            yield return Wait.RealSeconds(CoinInterval * step);
        }
        yield return Wait.RealSeconds(EndDelay);
        Continue();
    }

    void DropIn(int coinNumber)
    {
        var coin = CreateCoin(bank.Inside, size: 75);
        Fly(coin, bank.Inside.CanvasPosition + new Vector2(0, 130), 0.6f).With(Ease.OutSine).Then(() => coin.Destroy());
        coin.Scope.AfterReal(LandingDelay, () =>
        {
            amountLabel.Value = PiggyBankController.GetPiggybankProgress() - (CoinCount - coinNumber) * PiggyBankController.CoinsPerLevel / CoinCount;
            PlayImpact("Pick Coin 3", "swallow");
        });
    }

    void RollOver()
    {
        var coin = CreateCoin(rollingCoins, size: 120);
        Fly(coin, bank.Inside.CanvasPosition - new Vector2(0, 50), 0.45f).With(Ease.InSine).Then(() =>
        {
            PlayImpact("Button Click", "full");
            Fly(coin, endPosition, 0.3f).With(Ease.Linear).Then(() => coin.Destroy());
        });
    }

    static Image CreateCoin(Box parent, float size)
    {
        var coin = parent.Add(new Image("kit/coin") { Size = new(size, size) });
        coin.CanvasPosition = startPosition;
        return coin;
    }

    /// <summary>Moves a coin along an arc. The flight always takes <see cref="FlightTime"/>.</summary>
    static Tween Fly(Image coin, Vector2 to, float steepness)
    {
        var from = coin.CanvasPosition;
        return coin.FlyAlong(FlightTime, Vector2.Lerp(from, to, 0.6f) - new Vector2(0, steepness * MathF.Abs(from.X - to.X)), to);
    }

    void PlayImpact(string sound, string clip)
    {
        Sounds.I.Play(sound);
        bank.Play(clip);
        amountRow.Punch(0.06f, 0.15f, 1);
    }

    void Continue()
    {
        if (pouring is not { IsRunning: true }) return;
        pouring.Cancel();
        bank.Inside.DestroyChildren();
        rollingCoins.DestroyChildren();
        Close();
        LevelFlow.I.Continue(StateStarMultiple.Id);
    }
}
