using Trillium.DailyReward;
using Trillium.Engine;
using Trillium.Kit;

namespace Trillium.Tests;

public sealed class DailyRewardConfigTests
{
    public DailyRewardConfigTests() => _ = new Game();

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
        var validConfig = DailyRewardConfig.Load(CreateJson("C,1", "C,2", "C,3", "C,4", "C,5", "C,6", "C,7"));
        Assert.Equal([new(Rewards.I.Coins, 7)], validConfig!.GetRewards(14).All);
        Assert.Equal([new(Rewards.I.Coins, 7)], DailyRewardConfig.Load()!.GetRewards(14).All);
        foreach (var invalidJson in new[] { CreateJson(rewards), "null", "{", "[]", """{"DailyReward":null}""" })
            Assert.Equal([new(Rewards.I.Coins, 7)], DailyRewardConfig.Load(invalidJson)!.GetRewards(14).All);
        Assert.Null(DailyRewardConfig.Load(""));
        Assert.Null(DailyRewardConfig.LastValid);
    }

    [Fact]
    public void New_player_with_an_invalid_calendar_gets_the_one_that_it_overrides()
    {
        var shippedJson = CreateJson("C,1", "C,2", "C,3", "C,4", "C,5", "C,6", "C,7");
        Assert.Equal([new(Rewards.I.Coins, 7)], DailyRewardConfig.Load("""{"DailyReward":[]}""", shippedJson)!.GetRewards(7).All);
    }

    [Fact]
    public void Reward_lists_of_a_day_alternate_weekly()
    {
        var json = CreateJson("C,1", "C,2", "C,3", "C,4", "C,5", "C,6", "C,7");
        var config = DailyRewardConfig.Load(json.Replace("\"C,7\"]", "\"C,7\"]},{\"Rewards\":[\"C,70\"]"))!;
        Assert.Equal([7, 70, 7], new[] { 7, 14, 21 }.Select(day => config.GetRewards(day).All[0].Quantity));
    }

    static string CreateJson(params string?[] rewards) => $$"""{"DailyReward":[{{string.Join(',', rewards.Select(reward =>
        $$"""{"Note":"","RewardLists":[{"Rewards":[{{(reward is null ? "null" : $"\"{reward}\"")}}],"HasReward":false}]}"""))}}]}""";
}
