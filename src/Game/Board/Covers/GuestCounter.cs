using System.Numerics;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Board;

/// <summary>Shows how many of the guests hidden on a level's tiles the player has found.</summary>
public sealed class GuestCounter : Box
{
    const float FlightTime = 1.25f;
    const int SparkleCount = 6;

    readonly Box sign, flyingGuests;
    readonly Label label;
    readonly Image ladybird, otherGuest;
    HiddenGuests? guests;
    int landedCount;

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
                            otherGuest = new("kit/star") { Anchor = Anchor.TopLeft, Position = new(36, 36), Size = new(76, 76) },
                            new PicturePart(76, 11, 120, 55)
                            {
                                Children =
                                [
                                    label = new("", Look.Text with { Weight = FontWeight.ExtraBold }) { Anchor = Anchor.Fill, ShrinksToFit = true },
                                ],
                            },
                        ],
                    },
                ],
            },
            flyingGuests = new() { Anchor = Anchor.TopLeft },
        ];
    }

    /// <summary>The <see cref="ITileGuests.Id"/> of the guests; null if the level has none.</summary>
    public string? Id => guests?.Id;

    /// <summary>Number of guests found, including those still flying to the counter.</summary>
    public int FoundCount => guests?.FoundCount ?? 0;

    /// <summary>What the found guests count for, see <see cref="ITileGuests.Points"/>.</summary>
    public int Points => guests?.Points ?? 0;

    /// <summary>Number of guests in the level at its start.</summary>
    public int TotalCount => guests?.Count ?? 0;

    /// <summary>Prepares the counter for a new or restored level.</summary>
    public void Start(HiddenGuests guests)
    {
        Reset();
        this.guests = guests;
        landedCount = FoundCount;
        (ladybird.Active, otherGuest.Active) = (guests.Guest.TilePictures is not null, guests.Guest.TilePictures is null);
        otherGuest.Picture = Picture.Find(guests.Guest.Picture);
        Active = TotalCount > 0;
        UpdateNumber();
        guests.Found += from => FlyIn(guests.Guest, from);
    }

    /// <summary>Hides the counter until a level with guests begins.</summary>
    public void Reset()
    {
        Active = false;
        guests = null;
        sign.CompleteTweens();
        sign.Alpha = 1;
        flyingGuests.DestroyChildren();
    }

    /// <summary>Fades out after a win, once the last guest has landed.</summary>
    public void FadeOut() => sign.FadeTo(0, 0.3f).After(flyingGuests.Children.Any() ? FlightTime + 0.2f : 0.1f);

    void FlyIn(TileGuest guest, Vector2 from)
    {
        var image = new Image(guest.Picture) { Anchor = Anchor.Center, Size = guest.TilePictures is null ? new(150, 150) : new(204, 170) };
        var flyingGuest = flyingGuests.Add(new Box { Children = [image] });
        flyingGuest.CanvasPosition = from;
        var target = sign.CanvasArea.Position + new Vector2(36, 36);
        var waypoint = Vector2.Lerp(from, target, 0.5f) + new Vector2(MathF.Sign(540 - from.X) * 120, 60);
        image.ScaleTo(new Vector2(0.86f, 1.04f), 0.07f).Forever().PingPong();
        flyingGuest.TurnTo(-16, 0.3f);
        flyingGuest.ScaleTo(0.4f, FlightTime).With(Ease.InQuad);
        flyingGuest.Scope.Every(FlightTime / (SparkleCount + 1), () => Sparkles.EmitFew(image));
        flyingGuest.FlyAlong(FlightTime, waypoint, target).With(Ease.InOutSine).Then(() =>
        {
            flyingGuest.Destroy();
            landedCount++;
            UpdateNumber();
            Sounds.I.Play("Sparkle Pop");
            sign.Zoom = 1;
            sign.ScaleTo(1.15f, 0.075f).Times(2).PingPong();
        });
    }

    void UpdateNumber() => label.Text = $"{landedCount}/{TotalCount}";
}
