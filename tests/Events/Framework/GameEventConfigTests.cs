using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Tests;

public sealed class GameEventConfigTests : IDisposable
{
    const string ValidEvent = """
        { "enable": true, "startDate": "2024-05-01 13:30:00", "endDate": "", "loop": { "type": "day", "value": 7, "delay": 0 } }
        """;

    const string ValidList = """{ "events": [ { "key": "a", "type": "sample" } ] }""";

    readonly Game game = new();
    readonly List<string> warnings = [];
    readonly IDisposable logSubscription;

    public GameEventConfigTests() => logSubscription = Log.Capture(warnings.Add);

    public void Dispose() => logSubscription.Dispose();

    [Theory]
    [InlineData("")]
    [InlineData("nonsense")]
    [InlineData("[]")]
    [InlineData("""{ "enable": true, "loop": { "type": "day", "value": 7, "delay": 0 } }""")]
    [InlineData("""{ "enable": true, "startDate": "", "loop": { "type": "day", "value": 7, "delay": 0 } }""")]
    [InlineData("""{ "enable": true, "startDate": "2024-5-1", "loop": { "type": "day", "value": 7, "delay": 0 } }""")]
    [InlineData("""{ "enable": true, "startDate": 20240501, "loop": { "type": "day", "value": 7, "delay": 0 } }""")]
    [InlineData("""{ "enable": true, "startDate": "2024-05-01", "endDate": "soon", "loop": { "type": "day", "value": 7, "delay": 0 } }""")]
    [InlineData("""{ "enable": true, "startDate": "2024-05-01", "endDate": "2024-06-01" }""")]
    [InlineData("""{ "enable": true, "startDate": "2024-05-01", "endDate": "2024-05-01", "loop": { "type": "day", "value": 7, "delay": 0 } }""")]
    [InlineData("""{ "enable": true, "startDate": "2024-05-01", "loop": { "type": "none" } }""")]
    [InlineData("""{ "enable": true, "startDate": "2024-05-01", "loop": { "type": "days", "value": 7, "delay": 0 } }""")]
    [InlineData("""{ "enable": true, "startDate": "2024-05-01", "loop": { "type": "day", "value": 7 } }""")]
    [InlineData("""{ "enable": true, "startDate": "2024-05-01", "loop": { "type": "hour", "value": 2147483647, "delay": 2147483647 } }""")]
    public void Invalid_settings_hide_only_their_own_event(string invalidJson)
    {
        game.Register<IRemoteConfiguration>(new Settings
        {
            ["GameEvent"] = """
                { "events": [
                  { "key": "a", "type": "race" }, { "key": "b", "type": "race" }, { "key": "c", "type": "pass" },
                  { "type": "race" }, null, 7, { "key": 7, "type": "race" }, { "key": "d", "type": "race" } ] }
                """,
            ["a"] = ValidEvent,
            ["b"] = invalidJson,
            ["c"] = ValidEvent,
            ["d"] = ValidEvent,
        });
        var configs = GameEventConfig.FetchEvents<DefaultEventConfig>("race", SampleJson.Default);
        Assert.Equal(["a", "d"], configs.Select(config => config.Key));
        Assert.Equal(new DateTime(2024, 5, 1, 13, 30, 0), configs[0].StartDate);
        Assert.True(configs[0] is { Enable: true, IsLoopForever: true });
        // Three entries of the list are always logged as invalid: the number 7, the one whose key is a number, and the one without a key.
        Assert.Equal(invalidJson.Length > 0 ? 4 : 3, warnings.Count);
    }

    /// <summary>Each mistake is logged once, however often the settings are read.</summary>
    [Theory]
    [InlineData("""{ "event": [] }""", ValidEvent, "it can contain events", "\"events\" is missing")]
    [InlineData("""{ "events": [ { "key": "b", "type": "sample" } ] }""", ValidEvent, "lists \"b\"")]
    [InlineData("""{ "events": [ { "key": "a", "type": "samples" } ] }""", ValidEvent, "no type \"samples\"")]
    [InlineData(ValidList, """{ "startDate": "2024-05-01", "loop": { "type": "day", "value": 7, "delay": 0 } }""", "\"enable\" is missing")]
    [InlineData(ValidList, """{ "enable": true, "startDate": "2024-05-01", "loop": { "type": "day", "value": 0, "delay": 0 } }""", "value must be")]
    [InlineData(ValidList, """{ "enable": true, "startDate": "2024-05-01", "loop": { "type": "day", "value": "x", "delay": 0 } }""", "loop.value")]
    [InlineData(ValidList, """{ "enable": true, "startDate": "2024-05-01", "loop": { "type": "week", "value": 1, "delay": 0 } }""", "day or month, not \"week\"")]
    [InlineData(ValidList, """{ "enable": false, "levls": 3, "prize": [ { "typ": "C" }, { "typ": "C" } ] }""", "\"levls\" in the setting a: it can contain levels, prize, key, enable, startDate, endDate, loop.", "\"typ\" in the setting a.prize:")]
    [InlineData("""{ "events": [ { "key": "a", "type": "sample" }, { "key": "a" } ] }""", ValidEvent, "no prize", "GameEvent.events #2: \"type\" is missing")]
    [InlineData(ValidList, """{ "enable": true, "startDate": "2024-05-01", "endDate": "2024-04-01", "loop": { "type": "none" } }""", "endDate must be after startDate")]
    [InlineData(ValidList, """{ "enable": false, "enable": true, "startDate": "soon" }""", "\"enable\" is more than once", "startDate must be a date such as \"2027-06-01\"")]
    [InlineData(ValidList, """{ "enable": true, "prize": [ { "type": "C", "amount": 5 }, { "type": "C", "amount": "5" } ] }""", "prize #2.amount must be a whole number, not \"5\"")]
    [InlineData(ValidList, """{ "enable": false }""")]
    public void Mistake_in_the_settings_is_logged_once(string list, string content, params string[] expectedLines)
    {
        game.Register<IRemoteConfiguration>(new Settings { ["GameEvent"] = list, ["a"] = content });
        Features.I.Add(new SampleEvent());
        var manager = Features.I.Add(new GameEventManager());
        manager.FetchConfig();
        manager.FetchConfig();
        Assert.Equal(expectedLines.Length, warnings.Count);
        Assert.All(expectedLines.Zip(warnings), pair => Assert.Contains(pair.First, pair.Second));
    }

    [Fact]
    public void Events_of_a_file_that_cannot_be_read_are_not_reported_as_missing()
    {
        var settings = new Settings { ["GameEvent"] = ValidList, ["a"] = ValidEvent };
        game.Register<IRemoteConfiguration>(settings);
        Assert.Single(GameEventConfig.FetchEvents<DefaultEventConfig>("sample", SampleJson.Default));
        settings.Clear();
        Assert.Single(GameEventConfig.FetchEvents<DefaultEventConfig>("sample", SampleJson.Default));
        Assert.Empty(warnings);
    }

    [Theory]
    [InlineData("2024-05-02", "", """{ "type": "day", "value": 7, "delay": 0 }""", true)]
    [InlineData("2024-05-02", "2024-06-01", """{ "type": "none" }""", true)]
    [InlineData("2024-05-02", "", """{ "type": "day", "value": 7, "delay": 1 }""", false)]
    [InlineData("2024-05-02", "2024-05-20", """{ "type": "none" }""", false)]
    [InlineData("2024-05-10", "", """{ "type": "day", "value": 7, "delay": 0 }""", false)]
    [InlineData("2024-05-09", "", """{ "type": "day", "value": 25, "delay": 3 }""", true)]
    [InlineData("2024-05-09", "", """{ "type": "month", "value": 1, "delay": 1 }""", true)]
    public void Event_that_another_one_leaves_no_time_is_logged(string laterStart, string laterEnd, string laterLoop, bool isExpected)
    {
        game.Register<IRemoteConfiguration>(new Settings
        {
            ["GameEvent"] = """{ "events": [ { "key": "a", "type": "race" }, { "key": "b", "type": "race" } ] }""",
            ["a"] = """{ "enable": true, "startDate": "2024-05-10", "endDate": "2024-06-01", "loop": { "type": "none" } }""",
            ["b"] = $$"""{ "enable": true, "startDate": "{{laterStart}}", "endDate": "{{laterEnd}}", "loop": {{laterLoop}} }""",
        });
        Assert.Equal(2, GameEventConfig.FetchEvents<DefaultEventConfig>("race", SampleJson.Default).Length);
        Assert.Equal(isExpected, warnings.Any(warning => warning.StartsWith("The event a does not begin: b ", StringComparison.Ordinal)));
    }

    [Fact]
    public void Shipped_settings_replace_invalid_ones_on_a_new_device()
    {
        using var folder = new TemporaryFolder();
        File.WriteAllText(folder.GetPath("shipped"), $$"""{ "GameEvent": { "events": [ { "key": "a", "type": "race" } ] }, "a": {{ValidEvent}} }""");
        File.WriteAllText(folder.GetPath("own"), """{ "a": { "enable": true } }""");
        game.Register<IRemoteConfiguration>(new ConfigurationFile(folder.GetPath("shipped"), folder.GetPath("own"))).Fetch(_ => { });
        new InputSimulator(game).Wait();
        Assert.True(GameEventConfig.FetchEvents<DefaultEventConfig>("race", SampleJson.Default) is [{ Enable: true, Key: "a" }]);
    }

    [Theory]
    [InlineData(null)]
    [InlineData("null")]
    [InlineData("{}")]
    [InlineData("[ 1 ]")]
    [InlineData("""{ "events": null }""")]
    public void There_are_no_events_without_a_valid_list(string? listJson)
    {
        game.Register<IRemoteConfiguration>(listJson is null ? new Settings() : new Settings { ["GameEvent"] = listJson });
        Assert.Empty(GameEventConfig.FetchEvents<DefaultEventConfig>("race", SampleJson.Default));
    }
}
