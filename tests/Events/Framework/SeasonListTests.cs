using System.Globalization;
using Trillium.Events;

namespace Trillium.Tests;

public sealed class SeasonListTests
{
    static readonly DateTime dayOne = new(2024, 5, 1);

    static SampleConfig CreateConfig(int days) => new() { Key = "event", Enable = true, StartDate = dayOne, Loop = new(EventLoopType.Day, days, 0) };

    static DateTime ParseDate(string text) => DateTime.Parse(text, CultureInfo.InvariantCulture);

    static SeasonList<SampleConfig, SampleProgress> CreateList(params Season<SampleConfig, SampleProgress>[] seasons) => new(
        seasons.ToDictionary(season => season.Name), ExtendProgress: (progress, _) => progress, ApplyChanges: (_, _, _) => null,
        HasPendingBox: season => season.Progress is { IsPaid: false }, HasChanged: _ => true, IsProgressKept: false);

    /// <summary>The current season lasts from 8 to 15 May. The player has left a season with the given dates.</summary>
    [Theory]
    [InlineData("event", "2024-05-01", "2024-05-08", true)]
    [InlineData("event", "2024-05-08", "2024-05-15", false)]
    [InlineData("other", "2024-05-08", "2024-05-15", true)]
    [InlineData("event", "2024-05-08", "2024-05-09", true)]
    [InlineData("event", "2024-05-09", "2024-05-10", true)]
    [InlineData("event", "2024-05-09", "2024-05-16", false)]
    // The event was disabled during the season.
    [InlineData("event", "2024-05-08", "9999-12-31T23:59:59.9999999", true)]
    // The player joined this season while the device's clock was a year ahead.
    [InlineData("event", "2025-05-07", "2025-05-14", true)]
    public void Season_is_not_repeated_unless_it_was_extended_disabled_or_begun_by_a_wrong_clock(string key, string start, string end, bool canBegin)
    {
        var fullSeason = new Season<SampleConfig, SampleProgress>(key, ParseDate(start), 1, CreateConfig(7), new() { IsPaid = true })
        {
            IsLeft = true, LeftFor = ParseDate(end),
        };
        foreach (var season in new[] { fullSeason, fullSeason with { Config = null, Progress = null } })
            Assert.Equal(canBegin ? ParseDate("2024-05-08") : null,
                CreateList(season).FindJoinable([CreateConfig(7)], ParseDate("2024-05-10"))?.Start);
    }

    [Fact]
    public void Old_seasons_are_removed_or_trimmed_unless_they_still_owe_a_reward()
    {
        var list = CreateList();
        for (var now = dayOne; now < dayOne.AddDays(7 * 30); now = now.AddDays(7))
        {
            var season = list.FindJoinable([CreateConfig(7)], now)!;
            list = list.Leave(season with { Progress = new() { IsPaid = season.Number != 5 } }, season.End);
        }
        Assert.Equal([5, 28, 29, 30], list.All.Values.Where(season => season.Progress is not null).Select(season => season.Number).Order());
        Assert.Equal(16, list.All.Count);
        Assert.Null(list.FindJoinable([CreateConfig(7)], dayOne.AddDays(7 * 20)));
    }

    [Fact]
    public void Disabled_season_returns_though_others_have_ended_since()
    {
        var (monthConfig, dayConfig) = (CreateConfig(31), CreateConfig(1) with { Key = "other" });
        var list = CreateList();
        for (var day = 0; day < 5; day++)
        {
            var season = list.FindJoinable([day == 0 ? monthConfig : dayConfig], dayOne.AddDays(day))!;
            list = list.Leave(season with { Progress = new() { IsPaid = true } }, day == 0 ? DateTime.MaxValue : season.End);
        }
        Assert.Equal((5, 3), (list.All.Count, list.All.Values.Count(season => season.Config is not null)));
        var next = list.FindJoinable([monthConfig], dayOne.AddDays(5))!;
        Assert.Equal(dayOne, next.Start);
        // The season that ended early stays in the list beside its restart, because another device may still have progress in it.
        Assert.Equal(6, list.With(next).All.Count);
    }

    /// <summary>The player takes part in the season from 1 to 8 May.</summary>
    [Theory]
    [InlineData("2024-05-01", 14, true, "2024-05-10", "2024-05-15")]
    [InlineData("2024-04-17", 14, true, "2024-05-02", "2024-05-15")]
    // Nothing changes if the new season is over or disabled, or does not last longer than the current one.
    [InlineData("2024-05-01", 14, true, "2024-05-15", null)]
    [InlineData("2024-05-01", 14, false, "2024-05-02", null)]
    [InlineData("2024-05-01", 7, true, "2024-05-02", null)]
    [InlineData("2024-05-01", 5, true, "2024-05-02", null)]
    // This configuration has no season that starts on the same day as the player's.
    [InlineData("2024-04-24", 21, true, "2024-05-02", null)]
    public void Joined_season_can_be_extended_but_not_shortened(string start, int days, bool isEnabled, string now, string? expectedEnd)
    {
        var season = CreateList().FindJoinable([CreateConfig(7)], dayOne)!;
        var newConfig = CreateConfig(days) with { StartDate = ParseDate(start), Enable = isEnabled };
        Assert.Equal(expectedEnd is null ? null : ParseDate(expectedEnd), CreateList(season).WithConfig(season, newConfig, ParseDate(now))?.End);
    }

    /// <summary>The older season comes first, so that its rewards are paid.</summary>
    [Fact]
    public void Older_of_two_seasons_joined_on_different_devices_is_the_current_one()
    {
        var seasons = new[] { 7, 0 }.Select(day => CreateList().FindJoinable([CreateConfig(7)], dayOne.AddDays(day))!).ToArray();
        Assert.Equal(dayOne, CreateList(seasons).Joined!.Start);
    }

    /// <summary>When an earlier version deleted the settings of a past season, it stored <see cref="DateTime.MaxValue"/> as its planned
    /// end.</summary>
    [Fact]
    public void Season_trimmed_by_an_earlier_version_does_not_block_a_longer_one()
    {
        var trimmed = new Season<SampleConfig, SampleProgress>("event", dayOne, 1, null, null) { IsLeft = true, LeftFor = DateTime.MaxValue };
        Assert.NotNull(CreateList(trimmed).FindJoinable([CreateConfig(60)], dayOne.AddDays(35)));
    }
}
