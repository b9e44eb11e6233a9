using Trillium.Engine;
using Trillium.Events;
using Trillium.Kit;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>Tests the settings of the mission pass, and the player's progress along its road of checkpoints.</summary>
public sealed class PassPlanTests : IDisposable
{
    readonly List<string> warnings = [];
    readonly IDisposable logSubscription;

    public PassPlanTests()
    {
        _ = new Game();
        logSubscription = Log.Capture(warnings.Add);
    }

    public void Dispose() => logSubscription.Dispose();

    /// <param name="checkpoints">The JSON members of each checkpoint.</param>
    static MissionPassEventConfig? ParseConfig(params string[] checkpoints) => ConfigLoader.Parse<MissionPassEventConfig>($$"""
        { "enable": true, "startDate": "2024-05-01", "loop": { "type": "month", "value": 1, "delay": 0 }, "levelRequired": 10,
          "checkpoints": [ {{string.Join(", ", checkpoints.Select(point => $"{{ \"checkpoint\": {{ {point} }} }}"))}} ] }
        """, "pass", EventsJson.Default);

    [Theory]
    [InlineData(0, 1, 0, 5)]
    [InlineData(4, 1, 4, 5)]
    // After five steps, both missions of the second checkpoint are complete. The third checkpoint requires nothing.
    [InlineData(5, 3, 0, 4)]
    [InlineData(8, 3, 3, 4)]
    [InlineData(9, 4, 0, 0)]
    [InlineData(30, 4, 0, 0)]
    public void Steps_determine_the_position_on_the_road(int steps, int index, int current, int target)
    {
        var plan = ParseConfig(
            """ "missions": ["L,0"] """, """ "missions": ["L,2", "L,3"] """, """ "missions": ["L,0"] """, """ "missions": ["L,4"] """)!.Plan;
        Assert.Equal((null, 9, new RoadPosition(index, current, target)), (plan.ValidationError, plan.Length, plan.GetPosition(steps)));
    }

    /// <summary>Stars count only for a mission that requires them. Steps made meanwhile count towards the next mission.</summary>
    [Fact]
    public void Mission_can_require_stars()
    {
        var plan = ParseConfig(""" "missions": ["L,2"] """, """ "missions": ["C,5,star", "L,2"] """, """ "missions": ["L,4"] """)!.Plan;
        var state = new PassState(plan, new() { HasPass = true });
        List<(int, bool?)> history = [];
        foreach (var (steps, stars) in new[] { (1, 9), (1, 3), (2, 1), (2, 4), (4, 0) })
        {
            state = state with { Progress = state.Advance(steps, stars) };
            history.Add((state.Progress.Steps, state.Mission?.RequiresStars));
        }
        Assert.Equal([(1, false), (5, true), (6, true), (11, false), (13, null)], history);
        Assert.Equal((0, 2), (state.Progress.WaitingSteps, state.Progress.BonusBankLevel));
    }

    [Fact]
    public void Settings_can_change_the_bonus_bank_and_the_texts()
    {
        var standard = ParseConfig(""" "missions": ["L,5"] """)!.Plan;
        Assert.Equal("Claim 200 coins every 30 steps", standard.Format(standard.Data.TextBonusBankMission));
        var custom = ConfigLoader.Parse<MissionPassEventConfig>("""
            { "enable": true, "startDate": "2024-05-01", "loop": { "type": "month", "value": 1, "delay": 0 }, "levelRequired": 10,
              "checkpoints": [{ "checkpoint": { "missions": ["L,0"] } }, { "checkpoint": { "missions": ["L,5"] } }],
              "data": { "RewardPassName": "Spring Road", "BonusBankValueNeededPerClaim": 7, "BonusBankRewards": ["C,90"],
                  "TextBonusBankBenefit": "Pass all X1 points of {0}!" } }
            """, "pass", EventsJson.Default)!.Plan;
        Assert.Equal((null, 7, "Activate Spring Road to claim this reward!"),
            (custom.ValidationError, custom.Bank.RequiredSteps, custom.Format(custom.Data.TextActivePass)));
        Assert.Equal(90, custom.Bank.Content.Single().Quantity);
        Assert.Equal("Pass all 1 points of Spring Road!", custom.Format(custom.Data.TextBonusBankBenefit));
    }

    [Theory]
    [InlineData("Claim 1,300 coins every 30 steps", "C,1300", "Shell,61")]
    [InlineData("Claim gifts every 30 steps", "Shell,61")]
    public void Text_about_the_bonus_bank_promises_only_its_coins(string text, params string[] rewards)
    {
        Rewards.I.Add(RewardKind.FromStock(new("Shells", "shells", initialCount: 0), "Shell", "kit/star", "kit/star"));
        var plan = new PassPlan(null, new() { BonusBankRewards = rewards });
        Assert.Equal(text, plan.Format(plan.Data.TextBonusBankMission));
    }

    [Theory]
    [InlineData("")]
    [InlineData(""" "missions": [] """)]
    [InlineData(""" "missions": [null] """)]
    [InlineData(""" "missions": ["L,0"] """)]
    [InlineData(""" "missions": ["X,5"] """)]
    [InlineData(""" "missions": ["L,-5"] """)]
    [InlineData(""" "missions": ["L,5,apple"] """)]
    [InlineData(""" "missions": ["C,5,apple"] """)]
    [InlineData(""" "missions": ["L,99999999999"] """)]
    [InlineData(""" "missions": ["L,99999", "L,99999"] """)]
    [InlineData(""" "missions": ["L,5"], "free": [] """)]
    [InlineData(""" "missions": ["L,5"], "free": ["C"] """)]
    [InlineData(""" "missions": ["L,5"], "free": [null] """)]
    [InlineData(""" "missions": ["L,5"], "vip": ["C, 5"] """)]
    [InlineData(""" "missions": ["L,5"], "vip": "C,5" """)]
    public void Invalid_check_point_invalidates_the_road(string point) => Assert.False(ParseConfig(point) is { IsValid: true });

    [Fact]
    public void Error_names_the_check_point()
    {
        var plan = ParseConfig(""" "missions": ["L,5"] """, """ "missions": ["L,5"], "vip": ["C,5", "C;5"] """)!.Plan;
        Assert.StartsWith("in checkpoints #2, the reward \"C;5\"", plan.ValidationError);
    }

    [Fact]
    public void Unknown_rewards_are_omitted_and_logged()
    {
        var plan = ParseConfig(""" "missions": ["L,5"], "free": ["gold,3"], "vip": ["C,20", "gold,3", "C,30"] """)!.Plan;
        Assert.Null(plan.ValidationError);
        Assert.Empty(plan.CheckPoints[0].Free);
        Assert.Equal(["+50"], plan.CheckPoints[0].Vip.Select(reward => reward.Amount));
        Assert.Contains("unknown reward \"gold\"", warnings.Single());
    }
}
