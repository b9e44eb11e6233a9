using System.Numerics;
using Trillium.Engine;
using static Trillium.Board.LevelScaler;

namespace Trillium.Board;

/// <summary>Methods that move the tile. A new animation cancels the previous one, whose callbacks are then not called.</summary>
public sealed partial class TileBehavior
{
    const float SecondsPerWorldUnit = 0.06f;

    /// <summary>A landing tile moves a little below its slot, then hops above it and falls back.</summary>
    const float DipDistance = 0.15f * WorldUnit, HopDistance = 0.1f * WorldUnit, HopSeconds = 0.075f;

    static readonly Template<Particles> trail = new("TileTrail", () => new Particles(
        new Emitter("effects/sparkle")
        {
            PerSecond = 110, Seconds = 0.4f, Lifetime = (0.25f, 0.6f), Offset = (0, 50), Speed = (0, 50), Acceleration = new(0, 160),
            Size = (20, 52), EndScale = 0, Spin = (-200, 200), Tints = ["#FFF6C8", "#FFE08A", "#FFFFFF"],
        }));

    Action? waitingFlight;

    /// <summary>Whether the tile is flying back to its cell.</summary>
    public bool IsReturning { get; private set; }

    /// <summary>Whether the flight to the dock has to wait until the tile's chain has broken.</summary>
    public bool IsFlightHeld
    {
        get;
        set
        {
            field = value;
            if (value || waitingFlight is not { } fly) return;
            waitingFlight = null;
            fly();
        }
    }

    /// <summary>Flies to a place in the dock or beside it.</summary>
    /// <param name="onTouch">Called when the tile touches the slot.</param>
    /// <param name="onLanded">Called when the flight is over, before a final bounce.</param>
    public void SubmitMove(Vector2 to, float width, bool isAlreadyFlying, Action onTouch, Action onLanded)
    {
        if (IsFlightHeld)
        {
            waitingFlight = () => SubmitMove(to, width, isAlreadyFlying: false, onTouch, onLanded);
            return;
        }
        var level = FindParent<LevelController>()!;
        this.KillTweens();
        SetSortingOrder(DrawOrder.Flying);
        this.LightTo(Color.White, 0.15f);

        var touchPoint = to + new Vector2(0, DipDistance);
        var distance = Vector2.Distance(Position, touchPoint);
        var seconds = distance / WorldUnit * SecondsPerWorldUnit;
        var zoom = width / FullSize.X;
        var flight = this.Sequence();
        if (isAlreadyFlying)
        {
            // Start at full speed, because the tile is already moving.
            seconds = Math.Clamp(seconds, 0.1f, 0.3f);
            flight.Append(this.MoveTo(touchPoint, seconds).With(Ease.OutSine)).Join(this.ScaleTo(zoom, 0.15f));
        }
        else
        {
            seconds = Math.Clamp(seconds, 0.2f, 0.4f);
            var waypoint = Vector2.Lerp(Position, touchPoint, 2 / 3f) - new Vector2(0, level.Scaler.FlightLift * MathF.Abs(Position.Y - to.Y));
            flight.Append(this.FlyAlong(seconds, waypoint, touchPoint).With(Ease.InOutSine))
                .Join(this.ScaleTo(zoom * 1.5f, 0.05f)).Insert(0.05f, this.ScaleTo(zoom, seconds / 2));
            level.Particles.AddTrail(trail, target: this);
        }
        Shadow.FadeTo(0, seconds).With(Ease.InQuad);
        flight.CallAt(distance > DipDistance ? seconds * (1 - DipDistance / distance) : 0, onTouch)
            .Insert(seconds, this.MoveTo(to - new Vector2(0, HopDistance), HopSeconds).With(Ease.OutQuad))
            .Insert(seconds + HopSeconds, this.MoveTo(to, HopSeconds).With(Ease.InQuad))
            .CallAt(seconds, () =>
            {
                SetSortingOrder(DrawOrder.Dock);
                onLanded();
            });
    }

    /// <summary>Puts the tile in the dock or beside it, without an animation.</summary>
    public void PlaceAtDock(Vector2 position, float width)
    {
        Position = position;
        SetScale(width);
        SetSortingOrder(DrawOrder.Dock);
        Shadow.Alpha = 0;
    }

    /// <summary>Moves from one slot of the dock to another.</summary>
    public void DockShuffleMove(Vector2 to, float width, Action onEnded)
    {
        this.KillTweens();
        this.ScaleTo(width / FullSize.X, 0.15f);
        this.MoveTo(to, 0.15f).With(Ease.OutSine).Then(onEnded);
    }

    /// <summary>Flies from the dock back to the tile's cell.</summary>
    public void SubmitMoveTileReturn(Vector2 to, float width, float delay, Action onLanded)
    {
        waitingFlight = null;
        this.KillTweens();
        IsReturning = true;
        Shadow.FadeTo(1, 0.3f).After(delay);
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
