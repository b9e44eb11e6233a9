using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tests;

public sealed class StockTests
{
    public StockTests() => _ = new Game();

    [Theory]
    [InlineData(45, "45m")]
    [InlineData(60, "1h")]
    [InlineData(90, "1h30m")]
    [InlineData(1440, "1d")]
    public void Minutes_read_as_people_say_them(int minutes, string text) => Assert.Equal(text, TimedReward.Write(minutes));

    [Fact]
    public void Nobody_spends_what_they_do_not_have_and_every_change_is_booked()
    {
        List<Booking> booked = [];
        Bookings.I.Booked += booked.Add;
        Assert.False(Stock.Coins.TryTake(1001, "too much"));
        Assert.False(Stock.Coins.TryTake(-5, "a gift"));
        Assert.True(Stock.Coins.TryTake(900, "a continue"));
        Assert.Equal(100, Stock.Coins.Count);
        Stock.Coins.Change(int.MaxValue, "a treasure");
        Assert.Equal(int.MaxValue, Stock.Coins.Count);
        Assert.Equal(["coins -900 a continue", $"coins {int.MaxValue} a treasure"],
            booked.Select(booking => $"{booking.What} {booking.Change} {booking.Reason}"));
    }
}
