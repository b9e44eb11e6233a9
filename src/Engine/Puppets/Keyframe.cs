using System.Numerics;

namespace Trillium.Engine;

/// <summary>Where a part has got to at a time of a <see cref="Act"/>, and how it goes there from the moment before.
/// Written as (time, value), (time, x, y), or either with an ease at its end.</summary>
public readonly record struct Moment(float Time, Vector2 Value, Ease Ease)
{
    public static implicit operator Moment((float Time, float Value) moment) => (moment.Time, moment.Value, Ease.InOutSine);
    public static implicit operator Moment((float Time, float X, float Y) moment) => (moment.Time, moment.X, moment.Y, Ease.InOutSine);
    public static implicit operator Moment((float Time, float Value, Ease Ease) moment) => (moment.Time, moment.Value, moment.Value, moment.Ease);
    public static implicit operator Moment((float Time, float X, float Y, Ease Ease) moment) =>
        new(moment.Time, new(moment.X, moment.Y), moment.Ease);
}
