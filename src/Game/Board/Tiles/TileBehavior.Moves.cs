using System.Numerics;
using Trillium.Engine;
using static Trillium.Board.LevelScaler;

namespace Trillium.Board;

/// <summary>How a tile flies. A new move always ends the one before it, and only a move that comes to its end is told of.</summary>
public sealed partial class TileBehavior
{
    const float SecondsPerUnit = 0.06f;

    /// <summary>A tile dips this far below its place, then hops this far above it, before it lies still.</summary>
    const float Dip = 0.15f * WorldUnit, Hop = 0.1f * WorldUnit, HopSeconds = 0.075f;

    static readonly Template<Particles> trail = new("TileTrail", () => new Particles(
        new Emitter("effects/sparkle")
        {
            PerSecond = 110, Seconds = 0.4f, Life = (0.25f, 0.6f), Distance = (0, 50), Speed = (0, 50), Pull = new(0, 160),
            Size = (20, 52), GrowTo = 0, Spin = (-200, 200), Tints = ["#FFF6C8", "#FFE08A", "#FFFFFF"],
        }));

    Action? heldFlight;

    /// <summary>It is on its way back to its cell.</summary>
    public bool IsReturning { get; private set; }

    /// <summary>While held it does not leave for the dock: a chain that breaks has to let go of it first.</summary>
    public bool IsHeld
    {
        get;
        set
        {
            field = value;
            if (value || heldFlight is not { } fly) return;
            heldFlight = null;
            fly();
        }
    }

    /// <summary>Flies to a place of the dock: in an arc from the board, straight when it is already on its way to another place.</summary>
    /// <param name="onTouch">Called when it touches the place.</param>
    /// <param name="onLanded">Called when the flight is over; what comes then is only a hop.</param>
    public void SubmitMove(Vector2 to, float width, bool isOnItsWay, Action onTouch, Action onLanded)
    {
        if (IsHeld)
        {
            heldFlight = () => SubmitMove(to, width, isOnItsWay: false, onTouch, onLanded);
            return;
        }
        var level = Above<LevelController>()!;
        this.KillTweens();
        SetSortingOrder(DrawOrder.Flying);
        this.LightTo(Color.White, 0.15f);

        var touch = to + new Vector2(0, Dip);
        var distance = Vector2.Distance(Position, touch);
        var seconds = distance / WorldUnit * SecondsPerUnit;
        var zoom = width / FullSize.X;
        var flight = this.Sequence();
        if (isOnItsWay)
        {
            // It goes on without a halt: its new way begins as fast as the old one was.
            seconds = Math.Clamp(seconds, 0.1f, 0.3f);
            flight.Append(this.MoveTo(touch, seconds).With(Ease.OutSine)).Join(this.ScaleTo(zoom, 0.15f));
        }
        else
        {
            seconds = Math.Clamp(seconds, 0.2f, 0.4f);
            var top = Vector2.Lerp(Position, touch, 2 / 3f) - new Vector2(0, level.Scaler.FlightLift * MathF.Abs(Position.Y - to.Y));
            flight.Append(this.FlyAlong(seconds, top, touch).With(Ease.InOutSine))
                .Join(this.ScaleTo(zoom * 1.5f, 0.05f)).Insert(0.05f, this.ScaleTo(zoom, seconds / 2));
            level.Particles.Trail(trail, on: this);
        }
        shade.FadeTo(0, seconds).With(Ease.InQuad);
        flight.CallAt(distance > Dip ? seconds * (1 - Dip / distance) : 0, onTouch)
            .Insert(seconds, this.MoveTo(to - new Vector2(0, Hop), HopSeconds).With(Ease.OutQuad))
            .Insert(seconds + HopSeconds, this.MoveTo(to, HopSeconds).With(Ease.InQuad))
            .CallAt(seconds, () =>
            {
                SetSortingOrder(DrawOrder.Dock);
                onLanded();
            });
    }

    /// <summary>Lies in the dock or beside it, without having flown there.</summary>
    public void Lie(Vector2 place, float width)
    {
        Position = place;
        SetScale(width);
        SetSortingOrder(DrawOrder.Dock);
        shade.Alpha = 0;
    }

    /// <summary>Slides from one place of the dock to another.</summary>
    public void DockShuffleMove(Vector2 to, float width, Action onEnded)
    {
        this.KillTweens();
        this.ScaleTo(width / FullSize.X, 0.15f);
        this.MoveTo(to, 0.15f).With(Ease.OutSine).Then(onEnded);
    }

    /// <summary>Flies back to its cell and grows to the board's size with a pop.</summary>
    public void SubmitMoveTileReturn(Vector2 to, float width, float delay, Action onLanded)
    {
        heldFlight = null;
        this.KillTweens();
        IsReturning = true;
        shade.FadeTo(1, 0.3f).After(delay);
        var zoom = width / FullSize.X;
        this.Sequence()
            .Append(this.ScaleTo(1.5f * zoom, 0.15f).With(Ease.OutBack))
            .Insert(0.125f, this.ScaleTo(zoom, 0.175f).With(Ease.InBack))
            .CallAt(0.04f, () => SetSortingOrder(DrawOrder.Flying))
            .Insert(0.05f, this.MoveTo(to, 0.3f).With(Ease.OutSine))
            .After(delay + 0.05f)
            .Then(() =>
            {
                IsReturning = false;
                SetSortingOrder(OrderOnBoard);
                onLanded();
            });
    }
}
