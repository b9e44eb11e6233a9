using Trillium.Engine;
using Trillium.Events;
using Trillium.Ports;

namespace Trillium.Tests;

/// <summary>The settings of a road, and the way along it.</summary>
public sealed class PassPlanTests : IDisposable
{
    readonly List<string> warnings = [];
    readonly IDisposable listening;

    public PassPlanTests()
    {
        _ = new Game();
        listening = Log.Listen(warnings.Add);
    }

    public void Dispose() => listening.Dispose();

    /// <param name="points">The members of each check point.</param>
    static MissionPassEventConfig? Read(params string[] points) => ConfigLoader.Parse<MissionPassEventConfig>($$"""
        { "enable": true, "startDate": "2024-05-01", "loop": { "type": "month", "value": 1, "delay": 0 }, "levelRequired": 10,
          "checkpoints": [ {{string.Join(", ", points.Select(point => $"{{ \"checkpoint\": {{ {point} }} }}"))}} ] }
        """, "pass", EventsJson.Default);

    [Theory]
    [InlineData(0, 1, 0, 5)]
    [InlineData(4, 1, 4, 5)]
    // Both of its missions have to be done, and the one after it asks for nothing.
    [InlineData(5, 3, 0, 4)]
    [InlineData(8, 3, 3, 4)]
    [InlineData(9, 4, 0, 0)]
    [InlineData(30, 4, 0, 0)]
    public void Steps_lead_along_the_road(int steps, int index, int current, int target)
    {
        var plan = Read(
            """ "missions": ["L,0"] """, """ "missions": ["L,2", "L,3"] """, """ "missions": ["L,0"] """, """ "missions": ["L,4"] """)!.Plan;
        Assert.Equal((null, 9, new RoadPosition(index, current, target)), (plan.Fault, plan.Length, plan.PositionAfter(steps)));
    }

    /// <summary>Stars only count while they are asked for; steps wait for their turn.</summary>
    [Fact]
    public void A_mission_may_ask_for_stars()
    {
        var plan = Read(""" "missions": ["L,2"] """, """ "missions": ["C,5,star", "L,2"] """, """ "missions": ["L,4"] """)!.Plan;
        var standing = new PassStanding(plan, new() { HasPass = true });
        List<(int, bool?)> way = [];
        foreach (var (steps, stars) in new[] { (1, 9), (1, 3), (2, 1), (2, 4), (4, 0) })
        {
            standing = standing with { Progress = standing.Walk(steps, stars) };
            way.Add((standing.Progress.Steps, standing.Mission?.AsksForStars));
        }
        Assert.Equal([(1, false), (5, true), (6, true), (11, false), (13, null)], way);
        Assert.Equal((0, 2), (standing.Progress.WaitingSteps, standing.Progress.BonusBankLevel));
    }

    [Fact]
    public void Settings_may_change_the_bank_and_the_words()
    {
        var usual = Read(""" "missions": ["L,5"] """)!.Plan;
        Assert.Equal("200 coins for every 30 steps", usual.Write(usual.Data.TextBonusBankMission));
        var data = ConfigLoader.Parse<MissionPassEventConfig>("""
            { "enable": true, "startDate": "2024-05-01", "loop": { "type": "month", "value": 1, "delay": 0 }, "levelRequired": 10,
              "checkpoints": [{ "checkpoint": { "missions": ["L,0"] } }, { "checkpoint": { "missions": ["L,5"] } }],
              "data": { "RewardPassName": "Spring Road", "BonusBankValueNeededPerClaim": 7, "BonusBankRewards": ["C,90"],
                  "TextBonusBankBenefit": "Pass all X1 points of {0}!" } }
            """, "pass", EventsJson.Default)!.Plan;
        Assert.Equal((null, 7, "Activate Spring Road to claim this reward!"), (data.Fault, data.Bank.Steps, data.Write(data.Data.TextActivePass)));
        Assert.Equal(90, data.Bank.Content.Single().Quantity);
        Assert.Equal("Pass all 1 points of Spring Road!", data.Write(data.Data.TextBonusBankBenefit));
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
    public void What_cannot_be_walked_is_no_road(string point) => Assert.False(Read(point) is { IsValid: true });

    [Fact]
    public void Rewards_that_nobody_knows_yet_are_left_out()
    {
        var plan = Read(""" "missions": ["L,5"], "free": ["gold,3"], "vip": ["C,20", "gold,3", "C,30"] """)!.Plan;
        Assert.Null(plan.Fault);
        Assert.Empty(plan.CheckPoints[0].Free);
        Assert.Equal(["+50"], plan.CheckPoints[0].Vip.Select(reward => reward.Amount));
        Assert.Equal(2, warnings.Count);
    }
}
