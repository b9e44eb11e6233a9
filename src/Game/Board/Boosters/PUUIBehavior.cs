using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>The button of a booster. Shows the player's stock, the level that unlocks it, and whether it would have an effect now.</summary>
public sealed class PUUIBehavior : Control
{
    const float Depth = 14, ColorTime = 0.2f;

    readonly Image glow;
    readonly Box body, iconBox;
    readonly Skin depth, face;
    readonly Label level;
    readonly NumberLabel amount;
    readonly Image count, plus, free;
    /// <summary>Current light and opacity of the icon. Every tap in a level redraws the button, but only changes are animated.</summary>
    (Color Light, float Print) currentLook = (Color.White, 1);

    public PUUIBehavior(BoosterType booster, string icon) : base(booster.Title)
    {
        Booster = booster;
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
                    depth = new($"{booster.ButtonPicture}#depth"),
                    face = new($"{booster.ButtonPicture}#block")
                    {
                        Children =
                        [
                            iconBox = new() { Y = 91, Children = [Icon = new(icon) { Anchor = Anchor.Center, Size = new(147, 147) }] },
                            level = new($"LV {requiredLevel}", Look.Title(Look.Sky, 34)) { Y = 145 },
                        ],
                    },
                    count = new("level/booster-count")
                    {
                        Position = new(82, 26),
                        Children =
                        [
                            amount = new(Look.SmallText with { Size = 34 })
                            {
                                Anchor = Anchor.Center, Y = -1, Size = new(44, 44), ShrinksToFit = true,
                            },
                        ],
                    },
                ],
            },
            plus = new("level/booster-plus") { Position = new(82, 26), Active = false },
            free = new("level/booster-free")
            {
                Y = 178,
                Children = [new Label("FREE", Look.SmallText with { Size = 25 }) { Anchor = Anchor.Center, Y = -1 }],
            },
            pressEffect = new(face, Depth),
        ];
        pressEffect.PressedWhileDisabled += () => Tooltip.Show(this, $"Opens at level {requiredLevel}");
    }

    public BoosterType Booster { get; }

    /// <summary>Whether the player's level is too low for it.</summary>
    public bool IsLocked { get; set; }

    /// <summary>True while a lesson teaches this booster, which is then free. False during other lessons, else null.</summary>
    public bool? IsTaught { get; set; }

    /// <summary>Hidden while the booster flies to where it acts.</summary>
    public Image Icon { get; }

    public void Redraw(int total, bool hasEffect)
    {
        // One that is out of stock is not idle: a tap opens its shop.
        var isIdle = !IsLocked && IsTaught != true && !hasEffect && total > 0;
        var picture = IsLocked ? "level/booster-locked" : isIdle ? "level/booster-idle" : Booster.ButtonPicture;
        depth.Picture = Picture.Find($"{picture}#depth");
        face.Picture = Picture.Find($"{picture}#block");
        level.Active = IsLocked;
        Icon.Active = !IsLocked;

        var hasIncreased = total > amount.Value && (amount.Value > 0 || plus.Active);
        free.Active = glow.Active = !IsLocked && IsTaught == true;
        count.Active = !IsLocked && !free.Active && total > 0;
        plus.Active = !IsLocked && !free.Active && total == 0;
        if (hasIncreased) CountUp(total);
        else amount.Value = total;

        Interactable = !IsLocked;
        CatchesPointer = IsTaught != false;
        var newLook = (Light: IsTaught == false ? TileBehavior.Dimmed : Color.White, Print: isIdle ? 0.6f : 1);
        if (newLook == currentLook) return;
        currentLook = newLook;
        body.LightTo(currentLook.Light, ColorTime);
        iconBox.FadeTo(currentLook.Print, ColorTime);
        plus.LightTo(currentLook.Light, ColorTime);
    }

    /// <summary>Shows that it cannot be used now.</summary>
    public void ShowRejected()
    {
        Sounds.I.Play("ui_decline");
        FeedbackAnimations.Wiggle(body);
    }

    protected override void OnCreate() => glow.FadeTo(1, 0.6f).With(Ease.InOutSine).Forever().PingPong();

    void CountUp(int total)
    {
        amount.CountTo(total);
        count.Punch(0.4f, 0.5f);
    }
}
