using System.Globalization;
using Trillium.Events;

namespace Trillium.Tests;

public sealed class SeasonListTests
{
    static readonly DateTime first = new(2024, 5, 1);

    static SampleConfig Seasons(int days) => new() { Key = "event", Enable = true, StartDate = first, Loop = new(EventLoopType.Day, days, 0) };

    static DateTime Date(string text) => DateTime.Parse(text, CultureInfo.InvariantCulture);

    static SeasonList<SampleConfig, SampleProgress> List(params Season<SampleConfig, SampleProgress>[] seasons) => new(
        seasons.ToDictionary(season => season.Name), GoOn: (progress, _) => progress, Adapt: (_, _, _) => null,
        IsOwing: season => season.Progress is { IsPaid: false });

    /// <summary>The week from the eighth to the fifteenth runs. The player has left a season that was to last from one date to another.</summary>
    [Theory]
    [InlineData("event", "2024-05-01", "2024-05-08", true)]
    [InlineData("event", "2024-05-08", "2024-05-15", false)]
    [InlineData("other", "2024-05-08", "2024-05-15", true)]
    [InlineData("event", "2024-05-08", "2024-05-09", true)]
    [InlineData("event", "2024-05-09", "2024-05-10", true)]
    [InlineData("event", "2024-05-09", "2024-05-16", false)]
    // It was switched off.
    [InlineData("event", "2024-05-08", "9999-12-31", false)]
    // The device's clock ran ahead once.
    [InlineData("event", "2025-05-07", "2025-05-14", true)]
    public void What_was_left_begins_again_only_if_it_lasts_longer(string key, string start, string until, bool begins)
    {
        var whole = new Season<SampleConfig, SampleProgress>(key, Date(start), 1, Seasons(7), new() { IsPaid = true })
        {
            IsLeft = true, LeftFor = Date(until),
        };
        foreach (var left in new[] { whole, whole with { Config = null, Progress = null } })
            Assert.Equal(begins ? Date("2024-05-08") : null, List(left).Next([Seasons(7)], Date("2024-05-10"))?.Start);
    }

    [Fact]
    public void Of_old_seasons_little_is_kept_but_for_those_that_still_owe_something()
    {
        var list = List();
        for (var now = first; now < first.AddDays(7 * 30); now = now.AddDays(7))
        {
            var season = list.Next([Seasons(7)], now)!;
            list = list.Leave(season with { Progress = new() { IsPaid = season.Number != 5 } }, season.End);
        }
        Assert.Equal([5, 28, 29, 30], list.All.Values.Where(season => season.Progress is not null).Select(season => season.Number).Order());
        Assert.Equal(16, list.All.Count);
        Assert.Null(list.Next([Seasons(7)], first.AddDays(7 * 20)));
    }

    [Fact]
    public void What_was_switched_off_does_not_come_back_when_only_its_dates_are_still_known()
    {
        var (month, days) = (Seasons(31), Seasons(1) with { Key = "other" });
        var list = List();
        for (var day = 0; day < 5; day++)
        {
            var season = list.Next([day == 0 ? month : days], first.AddDays(day))!;
            list = list.Leave(season with { Progress = new() { IsPaid = true } }, day == 0 ? DateTime.MaxValue : season.End);
        }
        Assert.Equal((5, 3), (list.All.Count, list.All.Values.Count(season => season.Config is not null)));
        Assert.Null(list.Next([month], first.AddDays(5)));
    }

    /// <summary>The player is in the week from the first to the eighth.</summary>
    [Theory]
    [InlineData("2024-05-01", 14, true, "2024-05-10", "2024-05-15")]
    [InlineData("2024-04-17", 14, true, "2024-05-02", "2024-05-15")]
    // Over, however long it was.
    [InlineData("2024-05-01", 14, true, "2024-05-15", null)]
    [InlineData("2024-05-01", 14, false, "2024-05-02", null)]
    [InlineData("2024-05-01", 7, true, "2024-05-02", null)]
    [InlineData("2024-05-01", 5, true, "2024-05-02", null)]
    // Another season, which began before.
    [InlineData("2024-04-24", 21, true, "2024-05-02", null)]
    public void A_running_season_only_becomes_longer(string start, int days, bool isOn, string now, string? end)
    {
        var season = List().Next([Seasons(7)], first)!;
        var newer = Seasons(days) with { StartDate = Date(start), Enable = isOn };
        Assert.Equal(end is null ? null : Date(end), List(season).Renew(season, newer, Date(now))?.End);
    }

    /// <summary>Else what it still owes is never paid.</summary>
    [Fact]
    public void Of_seasons_that_were_joined_on_two_devices_the_older_one_ends_first()
    {
        var seasons = new[] { 7, 0 }.Select(day => List().Next([Seasons(7)], first.AddDays(day))!).ToArray();
        Assert.Equal(first, List(seasons).Joined!.Start);
    }

    /// <summary>It wrote the last of all dates once it had forgotten a season's settings.</summary>
    [Fact]
    public void What_an_earlier_version_had_forgotten_keeps_no_longer_season_away()
    {
        var old = new Season<SampleConfig, SampleProgress>("event", first, 1, null, null) { IsLeft = true, LeftFor = DateTime.MaxValue };
        Assert.NotNull(List(old).Next([Seasons(60)], first.AddDays(35)));
    }
}
