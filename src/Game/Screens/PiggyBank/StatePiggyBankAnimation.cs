using System.Numerics;
using Trillium.App;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Screens;

/// <summary>The coins of a won level drop into the piggy bank, or roll over it when it is full. They are booked already; a tap skips them.</summary>
public sealed class StatePiggyBankAnimation : PopUp
{
    public const string Id = "StatePiggyBankAnimation";

    const int Coins = 10;
    const float Gap = 0.07f, FlightTime = 0.55f, LandsAfter = 0.45f, EndsAfter = 0.65f;

    static readonly Vector2 start = new(1160, 900), end = new(-80, 1180);

    readonly PiggyBank bank;
    readonly Box sky, sign;
    readonly Number amount;
    readonly Label full;
    Routine? pouring;

    public StatePiggyBankAnimation() => Children =
    [
        new Control { Anchor = Anchor.Fill, OnClick = GoOn },
        new Rays { Y = 880 },
        bank = new() { Y = 1130, Zoom = 1.6f },
        sky = new("coins") { Anchor = Anchor.Fill },
        sign = new Row
        {
            Y = 1300, Gap = 20,
            Children =
            [
                new Image("kit/coin") { Size = new(120, 120) },
                amount = new(Look.Title(Look.Honey, 110)) { Hugs = true },
                full = new("FULL", Look.Title(Look.Honey, 110)) { Hugs = true },
            ],
        },
        new Label("Tap to go on", Look.Mark with { Size = 48 }) { Y = 1526 },
    ];

    public override void OnEnter(bool isAnimated)
    {
        base.OnEnter(isAnimated);
        var isFull = Features.I.Get<PiggyBankFeature>().WasFull;
        (full.Active, amount.Active) = (isFull, !isFull);
        amount.Value = PiggyBankController.GetPiggybankProgress() - PiggyBankController.CoinsPerLevel;
        pouring = Run(Pour(isFull));
    }

    public override void OnKeyBack() => GoOn();

    IEnumerator<Wait> Pour(bool isFull)
    {
        // Those that roll over are larger: half as many leave room for each other.
        var step = isFull ? 2 : 1;
        for (var i = 0; i < Coins; i += step)
        {
            if (isFull) RollOver();
            else DropIn(i + 1);
            yield return Wait.RealSeconds(Gap * step);
        }
        yield return Wait.RealSeconds(EndsAfter);
        GoOn();
    }

    void DropIn(int number)
    {
        var coin = Throw(bank.Inside, size: 75);
        Fly(coin, bank.Inside.CanvasPosition + new Vector2(0, 130), 0.6f).With(Ease.OutSine).Then(() => coin.Destroy());
        coin.Scope.AfterReal(LandsAfter, () =>
        {
            amount.Value = PiggyBankController.GetPiggybankProgress() - (Coins - number) * PiggyBankController.CoinsPerLevel / Coins;
            Knock("Pick Coin 3", "swallow");
        });
    }

    void RollOver()
    {
        var coin = Throw(sky, size: 120);
        Fly(coin, bank.Inside.CanvasPosition - new Vector2(0, 50), 0.45f).With(Ease.InSine).Then(() =>
        {
            Knock("Button Click", "full");
            Fly(coin, end, 0.3f).With(Ease.Linear).Then(() => coin.Destroy());
        });
    }

    static Image Throw(Box parent, float size)
    {
        var coin = parent.Add(new Image("kit/coin") { Size = new(size, size) });
        coin.CanvasPosition = start;
        return coin;
    }

    /// <summary>In an arc that is higher the further it leads to the side.</summary>
    static Tween Fly(Image coin, Vector2 to, float rise)
    {
        var from = coin.CanvasPosition;
        return coin.FlyAlong(FlightTime, Vector2.Lerp(from, to, 0.6f) - new Vector2(0, rise * MathF.Abs(from.X - to.X)), to);
    }

    void Knock(string sound, string act)
    {
        Sounds.I.Play(sound);
        bank.Play(act);
        sign.Punch(0.06f, 0.15f, 1);
    }

    void GoOn()
    {
        if (pouring is not { IsRunning: true }) return;
        pouring.Cancel();
        bank.Inside.DestroyChildren();
        sky.DestroyChildren();
        Close();
        LevelRoad.I.GoOn(StateStarMultiple.Id);
    }
}
