using System.Text.Json;
using Trillium.Engine;
using Trillium.Ports;

namespace Trillium.Tests;

public sealed class LocalAnalyticsTests : IDisposable
{
    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("trillium-notes-");

    readonly Game game = new();

    public void Dispose() => folder.Delete(recursive: true);

    string GetPath(string name) => Path.Combine(folder.FullName, name);

    [Fact]
    public void Each_event_is_one_line_of_valid_JSON_whatever_its_values_are()
    {
        var path = GetPath("new/events");
        new LocalAnalytics(path).Log("first", ("share", float.NaN), ("size", double.PositiveInfinity), ("name", "two\nlines"), ("nothing", null));
        game.RaisePaused(true);
        new LocalAnalytics(path).Log("second", ("level", 3));
        game.RaisePaused(true);
        var events = System.IO.File.ReadAllLines(path).Select(line => JsonDocument.Parse(line).RootElement).ToList();
        Assert.Equal(["first", "second"], events.Select(each => each.GetProperty("event").GetString()));
        Assert.Equal(("two\nlines", 3), (events[0].GetProperty("name").GetString(), events[1].GetProperty("level").GetInt32()));
    }

    [Fact]
    public void File_above_the_maximum_size_is_replaced()
    {
        foreach (var (size, isKept) in new[] { (4 << 20, true), ((4 << 20) + 1, false) })
        {
            var path = GetPath($"{size}");
            using (var file = System.IO.File.Create(path)) file.SetLength(size);
            var analytics = new LocalAnalytics(path);
            analytics.Log("first");
            analytics.Flush();
            Assert.Equal(isKept, new FileInfo(path).Length > size);
        }
    }

    [Fact]
    public void Deleted_events_are_gone_and_later_ones_start_a_new_file()
    {
        var analytics = new LocalAnalytics(GetPath("events"));
        analytics.Log("first");
        analytics.Flush();
        analytics.Log("second");
        analytics.DeleteAll();
        Assert.False(System.IO.File.Exists(GetPath("events")));
        analytics.Log("third");
        game.RaisePaused(true);
        Assert.Contains("third", Assert.Single(System.IO.File.ReadAllLines(GetPath("events"))));
    }

    [Fact]
    public void Failed_write_is_logged_once_and_throws_no_exception()
    {
        List<string> lines = [];
        using var logSubscription = Log.Capture(lines.Add);
        System.IO.File.WriteAllText(GetPath("full"), "");
        var analytics = new LocalAnalytics(GetPath("full/events"));
        analytics.Log("first");
        analytics.Log("second");
        analytics.Flush();
        game.Step(0);
        Assert.Single(lines);
    }
}
