using Trillium.DailyReward;
using Trillium.Engine;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Tests;

public sealed class DailyRewardConfigTests
{
    readonly Game game = new();

    /// <summary>Contains the values of the setting: first the one in effect, then those that it overrides.</summary>
    sealed class SettingValues(params string[] values) : IRemoteConfiguration
    {
        public void Fetch(Action<bool> onFetched) => onFetched(true);
        public string? Get(string key) => values.FirstOrDefault();
        public IEnumerable<string> GetAll(string key) => values;
    }

    DailyRewardConfig? Load(params string[] values)
    {
        game.Register<IRemoteConfiguration>(new SettingValues(values));
        return DailyRewardConfig.Current;
    }

    [Theory]
    [InlineData("C,20", "C,20", "C,20", "C,20", "C,20", "C,20")]
    [InlineData("C,20", "C,20", "C,20", "C,20", "C,20", "C,20", "C,20", "C,20")]
    [InlineData("C,20", "C,20", "C,20", "C,20", "C,20", "C,20", "C,0")]
    [InlineData("C,20", "C,20", "C,20", "C,20", "C,20", "C,20", "C, 20")]
    [InlineData("C,20", "C,20", "C,20", "C,20", "C,20", "C,20", "C,20\\n")]
    [InlineData("C,20", "C,20", "C,20", "C,20", "C,20", "C,20", "C,12345678901")]
    [InlineData("C,20", "C,20", "C,20", "C,20", "C,20", "C,20", "H,5")]
    [InlineData("C,20", "C,20", "C,20", "C,20", "C,20", "C,20", null)]
    public void Invalid_calendar_does_not_replace_the_last_valid_one(params string?[] rewards)
    {
        var validConfig = Load(CreateJson("C,1", "C,2", "C,3", "C,4", "C,5", "C,6", "C,7"));
        Assert.Equal([new(Rewards.I.Coins, 7)], validConfig!.GetRewards(14).All);
        Assert.Equal([new(Rewards.I.Coins, 7)], Load()!.GetRewards(14).All);
        foreach (var invalidJson in new[] { CreateJson(rewards), "null", "{", "[]", """{"DailyReward":null}""" })
            Assert.Equal([new(Rewards.I.Coins, 7)], Load(invalidJson)!.GetRewards(14).All);
        Assert.Null(Load(""));
        Assert.Null(DailyRewardConfig.Current);
    }

    [Fact]
    public void New_player_with_an_invalid_calendar_gets_the_one_that_it_overrides()
    {
        var shippedJson = CreateJson("C,1", "C,2", "C,3", "C,4", "C,5", "C,6", "C,7");
        Assert.Equal([new(Rewards.I.Coins, 7)], Load("""{"DailyReward":[]}""", shippedJson)!.GetRewards(7).All);
    }

    [Theory]
    [InlineData("not 6", "C,20", "C,20", "C,20", "C,20", "C,20", "C,20")]
    [InlineData("day 6 has the reward \"C;20\", which must be written like \"C,50\"", "C,20", "C,20", "C,20", "C,20", "C,20", "C;20", "C,20")]
    public void Log_tells_which_day_to_correct(string expected, params string?[] rewards)
    {
        List<string> warnings = [];
        using var _ = Log.Capture(warnings.Add);
        for (var i = 0; i < 2; i++) Assert.Null(Load(CreateJson(rewards)));
        Assert.Contains(expected, warnings.Single());
    }

    [Fact]
    public void Reward_lists_of_a_day_alternate_weekly()
    {
        var json = CreateJson("C,1", "C,2", "C,3", "C,4", "C,5", "C,6", "C,7");
        var config = Load(json.Replace("\"C,7\"]", "\"C,7\"]},{\"Rewards\":[\"C,70\"]"))!;
        Assert.Equal([7, 70, 7], new[] { 7, 14, 21 }.Select(day => config.GetRewards(day).All[0].Quantity));
    }

    static string CreateJson(params string?[] rewards) => $$"""{"DailyReward":[{{string.Join(',', rewards.Select(reward =>
        $$"""{"RewardLists":[{"Rewards":[{{(reward is null ? "null" : $"\"{reward}\"")}}],"HasReward":false}]}"""))}}]}""";
}
