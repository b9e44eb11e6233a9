using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>How many of the level's guests are found. Each flies here from its tile, and counts when it lands.</summary>
public sealed class GuestCounter : Box
{
    const float FlightTime = 1.25f;
    const int Sparks = 6;

    readonly Box sign, air;
    readonly Label number;
    readonly Image ladybird, thing;
    TileGuest guest = TileGuest.Ladybird;
    int landed;

    public GuestCounter() : base("Guests")
    {
        Size = new(187, 72);
        Active = false;
        Children =
        [
            sign = new()
            {
                Anchor = Anchor.Fill,
                Children =
                [
                    new SoftShadow(),
                    new Image("weekly/counter#sign")
                    {
                        Anchor = Anchor.Fill, Size = default,
                        Children =
                        [
                            ladybird = new("weekly/counter#ladybird") { Anchor = Anchor.Fill, Size = default },
                            thing = new("kit/star") { Anchor = Anchor.TopLeft, Position = new(36, 36), Size = new(76, 76) },
                            new PicturePart(76, 11, 120, 55)
                            {
                                Children =
                                [
                                    number = new("", Look.Text with { Weight = FontWeight.ExtraBold }) { Anchor = Anchor.Fill, Shrinks = true },
                                ],
                            },
                        ],
                    },
                ],
            },
            air = new() { Anchor = Anchor.TopLeft },
        ];
    }

    /// <summary>How many are found, those in the air included.</summary>
    public int Found { get; private set; }

    /// <summary>How many there were to be found.</summary>
    public int All { get; private set; }

    /// <summary>A level with guests begins, or goes on with some of them found.</summary>
    public void Begin(TileCovers covers, int found = 0)
    {
        Rest();
        landed = Found = found;
        All = covers.Count;
        guest = covers.Guest;
        (ladybird.Active, thing.Active) = (guest.Hidden is not null, guest.Hidden is null);
        thing.Picture = Picture.Find(guest.Picture);
        Active = All > 0;
        Count();
        covers.Found += Welcome;
    }

    /// <summary>There is nobody to be found.</summary>
    public void Rest()
    {
        Active = false;
        landed = Found = All = 0;
        sign.CompleteTweens();
        sign.Alpha = 1;
        air.DestroyChildren();
    }

    /// <summary>The level is won: those who are still in the air may land.</summary>
    public void FadeAway() => sign.FadeTo(0, 0.3f).After(air.Children.Any() ? FlightTime + 0.2f : 0.1f);

    void Welcome(Vector2 from)
    {
        Found++;
        var wings = new Image(guest.Picture) { Anchor = Anchor.Center, Size = guest.Hidden is null ? new(150, 150) : new(204, 170) };
        var flying = air.Add(new Box { Children = [wings] });
        flying.CanvasPosition = from;
        var target = sign.CanvasArea.Position + new Vector2(36, 36);
        var middle = Vector2.Lerp(from, target, 0.5f) + new Vector2(MathF.Sign(540 - from.X) * 120, 60);
        wings.ScaleTo(new Vector2(0.86f, 1.04f), 0.07f).Forever().ToAndFro();
        flying.TurnTo(-16, 0.3f);
        flying.ScaleTo(0.4f, FlightTime).With(Ease.InQuad);
        flying.Scope.Every(FlightTime / (Sparks + 1), () => Sparkles.ThrowFew(wings));
        flying.FlyAlong(FlightTime, middle, target).With(Ease.InOutSine).Then(() =>
        {
            flying.Destroy();
            landed++;
            Count();
            Sounds.I.Play("Sparkle Pop");
            sign.Zoom = 1;
            sign.ScaleTo(1.15f, 0.075f).Times(2).ToAndFro();
        });
    }

    void Count() => number.Text = $"{landed}/{All}";
}
