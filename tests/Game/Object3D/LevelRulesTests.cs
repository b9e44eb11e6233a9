using Trillium.Engine;
using Trillium.Object3D;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>Tests the rules for the size, time and obstacles of games on the 3D table.</summary>
public sealed class LevelRulesTests : IDisposable
{
    readonly Game game = new();
    readonly TemporaryFolder folder = new();

    public LevelRulesTests()
    {
        Directory.CreateDirectory(folder.GetPath("levels"));
        Content.Folder = folder.Path;
    }

    public void Dispose()
    {
        Content.Folder = Path.Combine(AppContext.BaseDirectory, "assets");
        folder.Dispose();
    }

    [Theory]
    [InlineData("odd", 9, 4, 10)]
    [InlineData("even", 10, 4, 9)]
    [InlineData("hard", 20, 1, 21)]
    [InlineData("7", 7, 0, 8)]
    [InlineData("%3", 9, 2, 10)]
    [InlineData("From20", 22, 2, 19)]
    [InlineData("to5", 5, 4, 6)]
    [InlineData("level", 9, 9, null)]
    [InlineData("%0", null, 0, 9)]
    [InlineData("Odd", null, 0, 9)]
    [InlineData("from5to9", null, 0, 7)]
    public void Key_of_a_rule_determines_its_levels(string key, int? matchingLevel, int valueIndex, int? otherLevel)
    {
        var condition = CustomLevelCondition.CreateFrom(key);
        if (matchingLevel is { } one) Assert.Equal((true, valueIndex), (condition.IsCorrectCondition(one), condition.GetIndexByLevel(one)));
        if (otherLevel is { } other) Assert.False(condition.IsCorrectCondition(other));
    }

    /// <param name="level">Number of the level, counted from 1.</param>
    [Theory]
    [InlineData("", 6, 48, 600)]
    [InlineData("{", 6, 48, 600)]
    [InlineData("[]", 6, 48, 600)]
    [InlineData("""{ "level": { "count": [30], "time": [300] } }""", 6, 30, 300)]
    [InlineData("""{ "level": { "count": [10, 20, 30], "time": "100;200" } }""", 4, 20, 100)]
    [InlineData("""{ "level": { "count": ["12", 13.5], "time": 60 } }""", 3, 14, 60)]
    [InlineData("""{ "level": { "hard": { "count": [90, 120], "time": [900] }, "count": 30 } }""", 20, 120, 900)]
    [InlineData("""{ "level": { "hard": { "count": [90, 120], "time": [900] }, "count": 30 } }""", 30, 90, 900)]
    [InlineData("""{ "level": { "even": { "count": 8, "time": 80, "from10": { "count": 9, "time": 90 } } } }""", 12, 9, 90)]
    // The rule for even levels is ignored, because it contains no time.
    [InlineData("""{ "level": { "even": { "count": 8 }, "count": 5, "time": 50 } }""", 12, 5, 50)]
    [InlineData("""{ "level": { "even": { "count": 0, "time": 70 }, "count": 5, "time": 50 } }""", 12, 48, 70)]
    [InlineData("""{ "level": { "count": ["many"] } }""", 6, 48, 600)]
    public void Rules_define_the_number_of_triples_and_the_time_of_a_level(string rules, int level, int tripleCount, int seconds)
    {
        File.WriteAllText(folder.GetPath("levels/DefaultLevelData.json"), rules);
        Assert.Equal((tripleCount, seconds), (LevelManager.GetObjectCountByLevel(level - 1), LevelManager.GetTimeByLevel(level - 1)));
        Assert.Equal((6, 10000), (LevelManager.GetObjectCountByLevel(0), LevelManager.GetTimeByLevel(0)));
    }

    [Theory]
    [InlineData("""["Hidden-20", "hidden - 15", "Linked-50", "Linked", "Frozen-5", "Hidden--5"]""", "HiddenObject 35, LinkedObject 40")]
    [InlineData("""[["Hidden-30"], ["LinkedObject-10;1-5"]]""", "HiddenObject 5, LinkedObject 10")]
    [InlineData("\"Linked-2.5\"", "LinkedObject 2.5")]
    [InlineData("[]", "")]
    public void Rules_define_the_shares_of_hidden_and_linked_pieces(string percent, string expected)
    {
        File.WriteAllText(
            folder.GetPath("levels/DefaultLevelData.json"), $$"""{ "extraObject": { "even": { "extraObjectPercent": {{percent}} } } }""");
        var shares = LevelManager.GetExtraObjectTypeByLevel(3);
        Assert.Equal(expected, string.Join(", ", shares.Select(share => FormattableString.Invariant($"{share.Kind} {share.Percent}"))));
        Assert.Empty(LevelManager.GetExtraObjectTypeByLevel(4));
    }

    [Fact]
    public void Fetched_setting_overrides_only_the_rules_that_it_contains()
    {
        File.WriteAllText(folder.GetPath("levels/DefaultLevelData.json"),
            """{ "level": { "count": 30, "time": 300 }, "extraObject": { "extraObjectPercent": "Hidden-10" } }""");
        game.Register<IRemoteConfiguration>(new Settings { ["CustomLevel"] = """{ "level": { "time": 200 }, "extraObject": {} }""" });
        Assert.Equal((30, 300), (LevelManager.GetObjectCountByLevel(5), LevelManager.GetTimeByLevel(5)));
        Assert.Single(LevelManager.GetExtraObjectTypeByLevel(5));

        FirebaseRemoteConfigMgr.Fetch();
        new InputSimulator(game).Wait();
        Assert.Equal((30, 200), (LevelManager.GetObjectCountByLevel(5), LevelManager.GetTimeByLevel(5)));
        Assert.Empty(LevelManager.GetExtraObjectTypeByLevel(5));
    }

    [Fact]
    public void First_games_are_small_and_later_ones_grow_to_144_pieces()
    {
        Content.Folder = Path.Combine(AppContext.BaseDirectory, "assets");
        var tripleCounts = Enumerable.Range(0, 40).Where(level => level % 10 != 9).Select(LevelManager.GetObjectCountByLevel).ToArray();
        Assert.Equal(tripleCounts.Order(), tripleCounts);
        Assert.Equal((6, 8, 48), (tripleCounts[0], tripleCounts[1], tripleCounts[^1]));
        // Players have at least three seconds for each piece.
        Assert.All(Enumerable.Range(0, 40), level =>
            Assert.InRange(LevelManager.GetTimeByLevel(level) / LevelManager.GetObjectCountByLevel(level) / 3, 3, 10000));
    }
}
