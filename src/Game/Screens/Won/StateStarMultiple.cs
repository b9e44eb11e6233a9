using Trillium.Engine;
using Trillium.Kit;
using Trillium.Tracking;

namespace Trillium.Screens;

/// <summary>Popup that multiplies the stars of the won level for a video, by the factor at which the pointer stops.</summary>
public sealed class StateStarMultiple : PopUp
{
    public const string Id = "StarMultiple";

    static readonly Stored<int> tripleClaimCount = new("starVideo3Count", 0, StorageScope.Account);

    readonly NumberLabel starsLabel;
    readonly Image starImage, pointer;
    readonly VideoButton multiplyButton;
    Tween? pointerSwing;

    public StateStarMultiple() => Children =
    [
        new Rays { Y = 500 },
        Panel = new Panel("Your Stars", Look.Honey)
        {
            Y = 1125, Size = new(900, 1090), Hero = starImage = new("kit/star-large") { Size = new(440, 440) },
            Children =
            [
                starsLabel = new(Look.Title(Look.Honey, 124)) { Y = 311 },
                new MultiplierBar { Y = 552 },
                pointer = new("kit/multiplier-pointer") { Position = new(-StarMultipliers.TurningPoint, 472) },
                multiplyButton = new("") { Y = 743, IsHiddenUntilReady = true, OnClick = Multiply },
                new PushButton("Claim", Look.Leaf) { Y = 941, Size = new(340, 125), OnClick = Continue },
            ],
        },
    ];

    static StarChest Chest => Features.I.Get<StarChest>();

    int Multiplier => StarMultipliers.GetMultiplier(pointer.X);

    public override void OnEnter(bool isAnimated)
    {
        pointerSwing = pointer.MoveXTo(StarMultipliers.TurningPoint, 1).With(Ease.InOutSine).Forever().PingPong();
        Sounds.I.Play("Sound -008", 0.6f);
        starsLabel.Value = Chest.Gain.FromLastLevel;
        base.OnEnter(isAnimated);
    }

    public override void OnKeyBack() => Continue();

    protected override void OnStart() => OnFrame();

    protected override void OnFrame()
    {
        if (Visible) multiplyButton.Text = $"Claim x{Multiplier}";
    }

    void Multiply()
    {
        pointerSwing?.Pause();
        RewardedVideo.Watch("StarMultiple", wasWatched =>
        {
            if (wasWatched) GrantExtraStars(Multiplier);
            else pointerSwing?.Resume();
        });
    }

    void GrantExtraStars(int multiplier)
    {
        Chest.MultiplyLastGain(multiplier);
        if (multiplier > 2) TrackingManager.I.TrackEvent($"ua_claim_star_video_{multiplier}");
        if (multiplier == 3 && ++tripleClaimCount.Value is (>= 3 and <= 6 or 10) and var claimCount)
            TrackingManager.I.TrackEvent($"StarVideo3_{claimCount}");
        Run(ShowExtraStars());
    }

    IEnumerator<Wait> ShowExtraStars()
    {
        using var shield = StateManager.I.EnableShield();
        yield return FlyingIcons.Burst("kit/star", 10, pointer.CanvasPosition, starImage);
        Sounds.I.Play("Sound -009");
        starsLabel.CountTo(Chest.Gain.FromLastLevel);
        yield return Wait.RealSeconds(0.9f);
        Continue();
    }

    void Continue()
    {
        Close();
        LevelFlow.I.DecideWhereToGo();
    }
}
