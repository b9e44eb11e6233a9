using Trillium.Engine;

namespace Trillium.Kit;

/// <summary>Tells of all that the player gains and spends, in the same step in which it is stored.</summary>
public sealed class Bookings
{
    public static Bookings I => Game.Current.Get(() => new Bookings());

    public event Action<Booking>? Booked;

    public void Book(Booking booking) => Booked?.Invoke(booking);
}
