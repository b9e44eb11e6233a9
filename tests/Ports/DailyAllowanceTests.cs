using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tests;

public sealed class DailyAllowanceTests
{
    [Fact]
    public void Allowance_runs_out_and_is_restored_the_next_day()
    {
        var clock = new ManualClock { UtcNow = new(2025, 3, 5, 22, 0, 0) };
        _ = new Game { Time = clock };
        var allowance = new DailyAllowance("videos", "day", () => 2);
        foreach (var left in new[] { 1, 0, 0 })
        {
            allowance.Use();
            Assert.Equal(left, allowance.Left);
        }
        clock.Advance(TimeSpan.FromHours(3));
        Assert.Equal(2, allowance.Left);
        allowance.Use();
        Assert.Equal(1, allowance.Left);
    }
}
