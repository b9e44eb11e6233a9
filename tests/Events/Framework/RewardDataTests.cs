using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;

namespace Trillium.Tests;

public sealed class RewardDataTests
{
    [Fact]
    public void Rewards_of_a_kind_are_added_up_and_invalid_ones_are_logged()
    {
        _ = new Game();
        List<string> warnings = [];
        using var logSubscription = Log.Capture(warnings.Add);
        Rewards.I.AddFirst(new() { Code = "DCOt", Picture = "icons/weekly", FormatAmount = minutes => $"{minutes}m", Grant = (_, _) => { } });
        var rewards = RewardData.ToRewards([new("DCOt", 15), new("C", 20), new("H", 1), new("c", 1), new(null!, 1), new("C", 30), new("C", 0),
            new("C", -5)]);
        Assert.Equal([("DCOt", "15m"), ("C", "+50")], rewards.Select(reward => (reward.Kind.Code, reward.Amount)));
        Assert.Equal(5, warnings.Count);
        Assert.Equal(int.MaxValue, RewardData.ToRewards([new("C", int.MaxValue), new("C", 1)]).Single().Quantity);
    }

    [Theory]
    [InlineData("6.04:00:00", "6 Days")]
    [InlineData("2.00:00:00", "2 Days")]
    [InlineData("1.23:59:59", "1 Day")]
    [InlineData("1.00:00:00", "1 Day")]
    [InlineData("23:04:05", "23:04:05")]
    [InlineData("00:00:00.5", "00:00:00")]
    [InlineData("00:00:00", "Finished")]
    public void Time_left_in_a_season_is_shown_in_days_and_on_the_last_day_in_hours(string timeLeft, string expected) =>
        Assert.Equal(expected, TimeLeftText.Format(TimeSpan.Parse(timeLeft)));

    [Theory]
    [InlineData("00:04:05", "04:05")]
    [InlineData("01:00:00", "1:00:00")]
    [InlineData("1.02:03:04", "26:03:04")]
    public void Countdown_omits_zero_hours(string timeLeft, string expected) =>
        Assert.Equal(expected, TimeLeftText.FormatCountdown(TimeSpan.Parse(timeLeft)));
}
