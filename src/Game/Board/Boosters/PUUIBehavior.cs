using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>The button of one booster: how many there are, from which level on, and whether it would do anything now.</summary>
public sealed class PUUIBehavior : Control
{
    const float Depth = 14, ColorTime = 0.2f;

    readonly Image glow;
    readonly Box body, print;
    readonly Skin depth, face;
    readonly Label level;
    readonly Number amount;
    readonly Image count, plus, free;
    /// <summary>How it was lit last, and how much of its print was seen: every tap in a level asks for it anew.</summary>
    (Color Light, float Print) look = (Color.White, 1);

    public PUUIBehavior(BoosterType booster, string icon) : base(booster.Title)
    {
        Booster = booster;
        Size = new(200, 200);
        var opensAt = booster.RequiredLevel;
        PressFeel feel;
        Children =
        [
            glow = new("level/booster-glow") { Anchor = Anchor.Center, Alpha = 0.5f },
            body = new()
            {
                Anchor = Anchor.Fill,
                Children =
                [
                    new Box { Anchor = Anchor.Fill, Size = new(-24, -16), Y = 4, Children = [new SoftShadow()] },
                    depth = new($"{booster.Button}#depth"),
                    face = new($"{booster.Button}#block")
                    {
                        Children =
                        [
                            print = new() { Y = 91, Children = [Icon = new(icon) { Anchor = Anchor.Center, Size = new(147, 147) }] },
                            level = new($"LV {opensAt}", Look.Title(Look.Sky, 34)) { Y = 145 },
                        ],
                    },
                    count = new("level/booster-count")
                    {
                        Position = new(82, 26),
                        Children = [amount = new(Look.Tag with { Size = 34 }) { Anchor = Anchor.Center, Y = -1, Size = new(44, 44), Shrinks = true }],
                    },
                ],
            },
            plus = new("level/booster-plus") { Position = new(82, 26), Active = false },
            free = new("level/booster-free")
            {
                Y = 178,
                Children = [new Label("FREE", Look.Tag with { Size = 25 }) { Anchor = Anchor.Center, Y = -1 }],
            },
            feel = new(face, Depth),
        ];
        feel.Refused += () => Bubble.Show(this, $"Opens at level {opensAt}");
    }

    public BoosterType Booster { get; }

    /// <summary>The player has not come to its level yet.</summary>
    public bool IsLocked { get; set; }

    /// <summary>A lesson is given: on this booster (true), which then costs nothing, or on something else (false).</summary>
    public bool? IsTaught { get; set; }

    /// <summary>Leaves the button while the booster is on its way.</summary>
    public Image Icon { get; }

    /// <summary>Shows how things stand.</summary>
    public void Redraw(int total, bool isUseful)
    {
        // One that has run out is not idle: a tap opens its shop.
        var isIdle = !IsLocked && IsTaught != true && !isUseful && total > 0;
        var dress = IsLocked ? "level/booster-locked" : isIdle ? "level/booster-idle" : Booster.Button;
        depth.Picture = Picture.Find($"{dress}#depth");
        face.Picture = Picture.Find($"{dress}#block");
        level.Active = IsLocked;
        Icon.Active = !IsLocked;

        var hasRisen = total > amount.Value && (amount.Value > 0 || plus.Active);
        free.Active = glow.Active = !IsLocked && IsTaught == true;
        count.Active = !IsLocked && !free.Active && total > 0;
        plus.Active = !IsLocked && !free.Active && total == 0;
        if (hasRisen) Rise(total);
        else amount.Value = total;

        Interactable = !IsLocked;
        CatchesPointer = IsTaught != false;
        var wanted = (Light: IsTaught == false ? TileBehavior.Dimmed : Color.White, Print: isIdle ? 0.6f : 1);
        if (wanted == look) return;
        look = wanted;
        body.LightTo(look.Light, ColorTime);
        print.FadeTo(look.Print, ColorTime);
        plus.LightTo(look.Light, ColorTime);
    }

    /// <summary>"Not now."</summary>
    public void Refuse()
    {
        Sounds.I.Play("ui_decline");
        Gestures.Refuse(body);
    }

    protected override void OnCreate() => glow.FadeTo(1, 0.6f).With(Ease.InOutSine).Forever().ToAndFro();

    void Rise(int total)
    {
        amount.CountTo(total);
        count.Punch(0.4f, 0.5f);
    }
}
