using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>The button of a booster, with the player's stock.</summary>
public sealed class PUUIBehavior : Control
{
    const float PressDepth = 14, ColorTime = 0.2f;

    readonly Image glow;
    readonly Box body, iconBox;
    readonly Skin buttonSide, buttonFace;
    readonly Label levelLabel;
    readonly NumberLabel countLabel;
    readonly Image countBadge, plusBadge, freeBadge;
    /// <summary>Current brightness of the button and opacity of its icon. Only changes are animated.</summary>
    (Color Light, float IconAlpha) currentLook = (Color.White, 1);

    public PUUIBehavior(BoosterType booster, bool isOnTable) : base(booster.Title)
    {
        Booster = booster;
        var look = booster.GetLook(isOnTable);
        LargePicture = look.LargePicture;
        Size = new(200, 200);
        var requiredLevel = booster.RequiredLevel;
        PressEffect pressEffect;
        Children =
        [
            glow = new("level/booster-glow") { Anchor = Anchor.Center, Alpha = 0.5f },
            body = new()
            {
                Anchor = Anchor.Fill,
                Children =
                [
                    new Box { Anchor = Anchor.Fill, Size = new(-24, -16), Y = 4, Children = [new SoftShadow()] },
                    buttonSide = new($"{booster.ButtonPicture}#depth"),
                    buttonFace = new($"{booster.ButtonPicture}#block")
                    {
                        Children =
                        [
                            iconBox = new() { Y = 91, Children = [Icon = new(look.Icon) { Anchor = Anchor.Center, Size = new(147, 147) }] },
                            levelLabel = new($"LV {requiredLevel}", Look.Title(Look.Sky, 34)) { Y = 145 },
                        ],
                    },
                    countBadge = new("level/booster-count")
                    {
                        Position = new(82, 26),
                        Children =
                        [
                            countLabel = new(Look.SmallText with { Size = 34 })
                            {
                                Anchor = Anchor.Center, Y = -1, Size = new(44, 44), ShrinksToFit = true,
                            },
                            // On the table, a booster can look different: show which of the player's boosters the number counts.
                            new Image(booster.Icon) { Anchor = Anchor.Center, X = -160, Size = new(72, 72), Active = look.Icon != booster.Icon },
                        ],
                    },
                ],
            },
            plusBadge = new("level/booster-plus") { Position = new(82, 26), Active = false },
            freeBadge = new("level/booster-free")
            {
                Y = 178,
                Children = [new Label("FREE", Look.SmallText with { Size = 25 }) { Anchor = Anchor.Center, Y = -1 }],
            },
            pressEffect = new(buttonFace, PressDepth),
        ];
        pressEffect.PressedWhileDisabled += () => Tooltip.Show(this, $"Opens at level {requiredLevel}");
    }

    public BoosterType Booster { get; }

    /// <summary>Whether the player's level is too low for this booster.</summary>
    public bool IsLocked { get; set; }

    /// <summary>True while a lesson asks for this booster, which is then free. False at other times during lessons, null outside them.</summary>
    public bool? IsTaught { get; set; }

    /// <summary>Whether the button was drawn for a booster that would have an effect.</summary>
    public bool HasEffect { get; private set; }

    /// <summary>Hidden while the booster is locked or being used.</summary>
    public Image Icon { get; }

    /// <summary>Shown while the booster is being used.</summary>
    public string LargePicture { get; }

    public void Redraw(int stockCount, bool hasEffect)
    {
        HasEffect = hasEffect;
        // The button of a booster that is out of stock keeps its normal look: a tap opens its shop.
        var isForSale = stockCount == 0 && Booster.IsForSale(hasEffect);
        var looksIdle = !IsLocked && IsTaught != true && !hasEffect && !isForSale;
        var picture = IsLocked ? "level/booster-locked" : looksIdle ? "level/booster-idle" : Booster.ButtonPicture;
        buttonSide.Picture = Picture.Find($"{picture}#depth");
        buttonFace.Picture = Picture.Find($"{picture}#block");
        levelLabel.Active = IsLocked;
        Icon.Active = !IsLocked;

        var hasIncreased = stockCount > countLabel.Value && (countLabel.Value > 0 || plusBadge.Active);
        freeBadge.Active = glow.Active = !IsLocked && IsTaught == true;
        countBadge.Active = !IsLocked && !freeBadge.Active && stockCount > 0;
        plusBadge.Active = !IsLocked && !freeBadge.Active && isForSale;
        if (hasIncreased) CountUp(stockCount);
        else countLabel.Value = stockCount;

        Interactable = !IsLocked;
        CatchesPointer = IsTaught != false;
        var newLook = (Light: IsTaught == false ? TileBehavior.DimmedTint : Color.White, IconAlpha: looksIdle ? 0.6f : 1);
        if (newLook == currentLook) return;
        currentLook = newLook;
        body.LightTo(currentLook.Light, ColorTime);
        iconBox.FadeTo(currentLook.IconAlpha, ColorTime);
        plusBadge.LightTo(currentLook.Light, ColorTime);
    }

    /// <summary>Shakes the button, because the booster cannot be used now.</summary>
    public void ShowRejected()
    {
        Sounds.I.Play("ui_decline");
        FeedbackAnimations.Wiggle(body);
    }

    protected override void OnCreate() => glow.FadeTo(1, 0.6f).With(Ease.InOutSine).Forever().PingPong();

    void CountUp(int stockCount)
    {
        countLabel.CountTo(stockCount);
        countBadge.Punch(0.4f, 0.5f);
    }
}
